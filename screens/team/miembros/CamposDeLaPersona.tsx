/*
 * Renders the part of the member form that covers identity, role, permission to cancel documents
 * and assigned place. It keeps no state: each field shows its value from `f` and sends its change
 * through `cambiar` as a partial form, which the parent has to merge and pass back. The place
 * section appears only when there are places to choose from.
 */
import { StyleSheet } from 'react-native';
import { formatDUI } from '@/lib/utils/texto/mascaras';
import { Ayuda, Campo, Campos, Fila, FilaRadio, Interruptor, Lista, Sec, Segmento } from '@/ui';
import type { PropsDeCampos } from './CamposDelSueldo';
import type { Lugares } from './servidor';

/**
 * `as const` keeps each `valor` a literal instead of a plain string, so it can be matched against
 * the role in the form.
 */
const ROLES = [
  { valor: 'employee', etiqueta: 'Empleado' },
  { valor: 'supervisor', etiqueta: 'Supervisor' },
] as const;

/** Who the member is, what they may do and where. */
export function CamposDeLaPersona({ f, cambiar, lugares }: PropsDeCampos & { lugares: Lugares }) {
  // Every edit of the DUI also overwrites `afp_id` with the same formatted text, so a pension
  // number typed by hand is lost if the DUI is changed afterwards. The length limits count the
  // hyphen: 9 for "7000-0000" and 10 for "00000000-0". Changing the role leaves `can_cancel_dtes`
  // as it was. The list of places starts with a row whose id is the empty string, so choosing it
  // stores '' as "no place" and it shows as active while the form holds ''.
  return (
    <>
      <Campos>
        <Campo
          etiqueta="Nombre completo"
          obligatorio
          placeholder="María José López"
          autoCapitalize="words"
          value={f.full_name}
          onChangeText={(full_name) => cambiar({ full_name })}
        />
        <Campo
          etiqueta="Correo Electrónico *"
          placeholder="maria@ejemplo.com"
          keyboardType="email-address"
          autoCapitalize="none"
          autoCorrect={false}
          value={f.email}
          onChangeText={(email) => cambiar({ email })}
        />
      </Campos>
      <Ayuda>Ahí le llega su código para entrar a Quintavela.</Ayuda>
      <Campos style={e.bloque}>
        <Campo
          etiqueta="Teléfono (opcional)"
          prefijo="+503"
          placeholder="7000-0000"
          keyboardType="phone-pad"
          maxLength={9}
          value={f.phone}
          onChangeText={(phone) => cambiar({ phone })}
        />
        <Campo
          etiqueta="DUI"
          placeholder="00000000-0"
          keyboardType="numeric"
          maxLength={10}
          value={f.dui}
          onChangeText={(texto) => cambiar({ dui: formatDUI(texto), afp_id: formatDUI(texto) })}
        />
      </Campos>
      <Ayuda>El teléfono es para la planilla y para contactarlo. Ya no sirve para entrar.</Ayuda>

      <Sec titulo="En tu negocio" chica />
      <Segmento
        etiqueta="Rol"
        opciones={ROLES}
        valor={f.role}
        alCambiar={(role) => cambiar({ role })}
      />
      <Ayuda>
        {f.role === 'supervisor'
          ? 'Acceso total al negocio. Los sueldos, el equipo y los datos del negocio siguen siendo sólo tuyos.'
          : 'Acceso básico: vende y ve su historial.'}
      </Ayuda>
      <Lista>
        <Fila
          titulo="Puede anular documentos"
          detalle="Sólo personal de confianza"
          derecha={
            <Interruptor
              etiqueta="Puede anular documentos"
              valor={f.can_cancel_dtes}
              alCambiar={(can_cancel_dtes) => cambiar({ can_cancel_dtes })}
            />
          }
        />
      </Lista>

      {lugares.length > 0 && (
        <>
          <Sec titulo="Lugar" chica />
          <Campos>
            {[{ id: '', name: 'Sin asignar' }, ...lugares].map(({ id, name }) => (
              <FilaRadio
                key={id}
                titulo={name}
                activa={id === f.assigned_location_id}
                onPress={() => cambiar({ assigned_location_id: id })}
              />
            ))}
          </Campos>
        </>
      )}
    </>
  );
}

const e = StyleSheet.create({ bloque: { marginTop: 16 } });
