/*
 * Draws the restaurant's floor and lets one table at a time be acted on. `useSalon` supplies the
 * tables and the actions on them; `Salon` keeps only what was touched, which form is open and the
 * head count being typed. From those it derives the section shown, its tables and the chosen one
 * on each render, so a reload cannot leave a stale choice on screen. `Plano` reports touches and
 * moves, `Franja` acts on the chosen table, and both forms end in a reload.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useAccion } from '@/lib/hooks/useAccion';
import type { NavegacionApp, PropsDe } from '@/lib/navegacion';
import { useProfileStore } from '@/stores/useProfileStore';
import { Aviso, Boton, Cab, Chip, Chips, Cuerpo, NoCargo, Pantalla, Redondo, Vacio } from '@/ui';
import { Esperando } from './Esperando';
import { resumenDelSalon } from './reglas/plano';
import { Franja } from './salon/Franja';
import { NuevaMesa } from './salon/NuevaMesa';
import { NuevaReserva } from './salon/NuevaReserva';
import { Plano } from './salon/Plano';
import { useSalon } from './salon/useSalon';

/** The restaurant's floor: every table where it stands, with its state. */
export function SalonScreen({ navigation }: PropsDe<'Salon'>) {
  const empresaId = useProfileStore((s) => s.company?.id);
  return empresaId ? <Salon empresaId={empresaId} navigation={navigation} /> : <Esperando />;
}

function Salon({ empresaId, navigation }: { empresaId: string; navigation: NavegacionApp }) {
  const { plano, leido, intentado, error, recargar, mover, marcar, liberar } = useSalon(empresaId);
  // The wrapper adds the busy flag that turns the header into 'Actualizando…' during a refresh
  // asked for by hand.
  const refrescar = useAccion(recargar);
  const [seccionTocada, setSeccion] = useState<string | null>(null);
  const [tocada, setTocada] = useState<string | null>(null);
  const [formulario, setFormulario] = useState<'mesa' | 'reserva' | null>(null);
  // Kept here and not in the reservation form, so the typed number outlasts closing and reopening
  // that sheet.
  const [vienen, setVienen] = useState('2');
  // Every hook stands above this return, because React needs the same hooks to run on each render.
  if (!intentado) return <Esperando />;

  // Tables with a null or empty section add nothing. Sections 'Terraza', null, 'Barra', 'Terraza'
  // become 'Barra', 'Terraza'.
  const secciones = [...new Set(plano.flatMap((mesa) => mesa.seccion || []))].sort();
  // Without its chips a choice could not be taken back.
  const seccion = (secciones.length > 1 && secciones.find((una) => una === seccionTocada)) || null;
  // A null section means the whole floor. It is also what remains when the touched section no
  // longer exists after a reload.
  const mesas = seccion ? plano.filter((mesa) => mesa.seccion === seccion) : plano;
  // Falls back to the first table when nothing was touched yet, or when the touched one is gone or
  // lies in another section. As a section in use has at least one table, `elegida` is undefined
  // only when the floor is empty.
  const elegida = mesas.find(({ id }) => id === tocada) ?? mesas[0];
  const resumen = resumenDelSalon(mesas);
  const detalle = elegida
    ? `${resumen.conCuenta} con cuenta · ${resumen.mesas} en total`
    : 'Todavía sin mesas';
  const cerrar = () => setFormulario(null);
  // Calls `recargar` directly, so the reload after saving does not show the header's busy text.
  const guardado = () => {
    cerrar();
    recargar();
  };

  // An unread floor and a failed later action look different: the first gets a retry in place of
  // the tables, the second a banner above them. The new-table form receives the numbers of the
  // whole floor, not just of the section on screen.
  return (
    <Pantalla>
      <Cuerpo fijo style={e.cuerpo}>
        <Cab
          titulo="Salón"
          detalle={refrescar.ocupado ? 'Actualizando…' : leido ? detalle : undefined}
          derecha={
            <View style={e.botones}>
              <Redondo
                icono="refrescar"
                etiqueta="Actualizar el salón"
                onPress={() => refrescar.hacer()}
              />
              <Redondo icono="mas" etiqueta="Agregar mesa" onPress={() => setFormulario('mesa')} />
            </View>
          }
        />
        {!leido && <NoCargo alReintentar={refrescar.hacer}>{error}</NoCargo>}
        {leido && !!error && <Aviso tono="error">{error}</Aviso>}
        {secciones.length > 1 && (
          <Chips etiqueta="Secciones">
            {[null, ...secciones].map((una) => (
              <Chip key={una ?? ''} activo={una === seccion} onPress={() => setSeccion(una)}>
                {una ?? 'Todas'}
              </Chip>
            ))}
          </Chips>
        )}
        {leido && !elegida && (
          <Vacio
            titulo="Arma tu salón"
            texto="Agrega tus mesas con el número que ya usan. Cada mesa puede llevar varias cuentas, y cada cuenta su documento."
            style={e.vacio}
          >
            <Boton ancho="auto" onPress={() => setFormulario('mesa')}>
              Agregar la primera mesa
            </Boton>
          </Vacio>
        )}
        {elegida && (
          <>
            <Plano mesas={mesas} elegida={elegida.id} alElegir={setTocada} alMover={mover} />
            <Franja
              mesa={elegida}
              liberando={liberar.ocupado}
              alMarcar={marcar}
              alReservar={() => setFormulario('reserva')}
              alLiberar={() => liberar.hacer(elegida.id)}
              alAbrir={() =>
                navigation.navigate('Mesa', { tableId: elegida.id, numero: elegida.numero })
              }
            />
          </>
        )}
      </Cuerpo>
      {formulario === 'mesa' && (
        <NuevaMesa
          empresaId={empresaId}
          numeros={plano.map(({ numero }) => numero)}
          seccion={seccion}
          alCerrar={cerrar}
          alCrear={guardado}
        />
      )}
      {formulario === 'reserva' && elegida && (
        <NuevaReserva
          empresaId={empresaId}
          mesa={elegida}
          vienen={vienen}
          alCambiarVienen={setVienen}
          alCerrar={cerrar}
          alReservar={guardado}
        />
      )}
    </Pantalla>
  );
}

const e = StyleSheet.create({
  cuerpo: { gap: 12 },
  botones: { flexDirection: 'row', gap: 8 },
  vacio: { flex: 1, justifyContent: 'center' },
});
