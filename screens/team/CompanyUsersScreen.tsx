import { useState } from 'react';
import { Animated, StyleSheet } from 'react-native';
import type { Empresa } from '@/lib/api/filas';
import { useCarga } from '@/lib/hooks/useCarga';
import { useProfileStore } from '@/stores/useProfileStore';
import { useStaffStore } from '@/stores/useStaffStore';
import {
  Boton,
  Cab,
  Cargando,
  Chico,
  Cuerpo,
  Fila,
  Grupo,
  H1,
  Lista,
  NoCargo,
  Pantalla,
  Pastilla,
  Redondo,
  Sec,
  Vacio,
} from '@/ui';
import { useFadeIn } from '@/ui/movimiento/animaciones';
import { FilaDeAltaYBaja } from './miembros/FilaDeAltaYBaja';
import { Retrato } from './miembros/Foto';
import { HojaDeMiembro } from './miembros/HojaDeMiembro';
import type { MiembroEditable } from './miembros/reglas/miembroEditable';
import { type Lugares, leerEquipo } from './miembros/servidor';
import { SoloElDueno } from './SoloElDueno';

function FilaDeMiembro({
  miembro,
  lugares,
  onPress,
}: {
  miembro: MiembroEditable;
  lugares: Lugares;
  onPress: () => void;
}) {
  const { full_name, is_active, user_id } = miembro;
  const rol = miembro.role === 'supervisor' ? 'Supervisor · acceso total' : 'Empleado';
  const lugar = lugares.find(({ id }) => id === miembro.assigned_locations[0])?.name;
  return (
    <Fila
      izquierda={<Retrato foto={miembro.avatar_url} nombre={full_name} deBaja={!is_active} />}
      titulo={full_name}
      detalle={[rol, miembro.department, lugar].filter(Boolean).join(' · ')}
      detalleLibre
      estado={
        is_active
          ? { tono: 'ok', texto: user_id ? 'Activo' : 'Sin entrar todavía' }
          : { tono: 'nulo', texto: 'De baja' }
      }
      accessibilityLabel={`${full_name}, ${is_active ? 'activo' : 'de baja'}`}
      onPress={onPress}
    />
  );
}

function Equipo({ empresa }: { empresa: Empresa }) {
  const perfil = useProfileStore((s) => s.profile);
  const { datos, error, recargar } = useCarga(() => leerEquipo(empresa.id), [empresa.id]);
  const [hoja, setHoja] = useState<{ miembro: MiembroEditable | null } | null>(null);
  const { animatedStyle } = useFadeIn(500);
  const agregar = () => setHoja({ miembro: null });
  const alCambiar = () =>
    Promise.all([useStaffStore.getState().loadEmployees(empresa.id), recargar()]);
  const dueno = perfil?.full_name || empresa.legal_name;

  return (
    <Pantalla>
      <Cuerpo>
        <Cab
          titulo="Equipo"
          derecha={datos && <Redondo icono="mas" etiqueta="Agregar a alguien" onPress={agregar} />}
        />
        {error && (
          <NoCargo
            titulo="No se pudieron cargar los datos."
            alReintentar={recargar}
            style={e.bloque}
          >
            {error}
          </NoCargo>
        )}
        {!datos && !error && <Cargando />}
        {datos && (
          <Animated.View style={animatedStyle}>
            <H1 style={e.bloque}>Tu equipo</H1>
            <Sec titulo="Personas" chica />
            <Lista>
              <Fila
                izquierda={<Retrato foto={perfil?.avatar_url} nombre={dueno} />}
                titulo={dueno}
                detalle="Propietario · acceso total"
                derecha={<Pastilla>Tú</Pastilla>}
              />
              {datos.miembros.map((miembro) => (
                <FilaDeMiembro
                  key={miembro.id}
                  miembro={miembro}
                  lugares={datos.lugares}
                  onPress={() => setHoja({ miembro })}
                />
              ))}
            </Lista>
            {datos.miembros.length === 0 ? (
              <Vacio
                style={e.bloque}
                titulo="Todavía no hay nadie en tu equipo"
                texto="Agrega a quien vende contigo: emite facturas con su propio acceso."
              />
            ) : (
              <>
                <Sec titulo="Altas y bajas" chica />
                <Grupo sangria={16}>
                  {datos.miembros.map((miembro) => (
                    <FilaDeAltaYBaja key={miembro.id} miembro={miembro} alCambiar={alCambiar} />
                  ))}
                </Grupo>
              </>
            )}
            <Boton variante="contorno" icono="persona" onPress={agregar} style={e.bloque}>
              Agregar a alguien
            </Boton>
            <Chico style={e.nota}>
              A cada persona le llega un código a su correo para entrar. No necesita contraseña.
            </Chico>
          </Animated.View>
        )}
      </Cuerpo>
      {hoja && datos && (
        <HojaDeMiembro
          empresaId={empresa.id}
          miembro={hoja.miembro}
          lugares={datos.lugares}
          alGuardar={alCambiar}
          alCerrar={() => setHoja(null)}
        />
      )}
    </Pantalla>
  );
}

/** The team: who is in it, what each may do and earns. */
export function CompanyUsersScreen() {
  return <SoloElDueno titulo="Equipo">{(empresa) => <Equipo empresa={empresa} />}</SoloElDueno>;
}

const e = StyleSheet.create({
  bloque: { marginTop: 22 },
  nota: { marginTop: 14, textAlign: 'center' },
});
