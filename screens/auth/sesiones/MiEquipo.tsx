/*
 * Shows an owner the open sessions of each person on the team and offers to close one of them or
 * all of a person's. No button closes anything directly: it hands a key, the texts and a closing
 * function to the shared `cierres`, and reads its own state back from there under the same key.
 * The sessions arrive as props and are only drawn here.
 */
import { StyleSheet, View } from 'react-native';
import { Aviso, Bajada, Boton, Estado, EtqPlan, Fila, Grupo } from '@/ui';
import { cerrarDelEquipo, cerrarTodasDe } from './servidor';
import { TarjetaDeSesion } from './TarjetaDeSesion';
import type { Cierres } from './useCierres';
import type { VistaDeMiembro } from './vistas';

interface Props {
  equipo: readonly VistaDeMiembro[];
  cierres: Cierres;
}

/** Where the accounts of the owner's staff are open. */
export function MiEquipo({ equipo, cierres }: Props) {
  return (
    <>
      <Bajada style={e.entrada}>
        Dónde está abierta la cuenta de cada persona de tu equipo. Si ves un aparato que no es suyo,
        o alguien que ya no trabaja contigo, ciérralo: sale al instante.
      </Bajada>
      {equipo.map((miembro) => (
        <Persona key={miembro.empleado} miembro={miembro} cierres={cierres} />
      ))}
      <Aviso titulo="Cerrar una sesión es inmediato" style={e.bloque}>
        Si era suya, sólo tiene que volver a entrar con un código.
      </Aviso>
    </>
  );
}

/**
 * The word changes with the count: 0 reads "sin sesiones abiertas", 1 reads "1 aparato" and 3
 * reads "3 aparatos".
 */
const aparatos = (n: number) =>
  n === 0 ? 'sin sesiones abiertas' : n === 1 ? '1 aparato' : `${n} aparatos`;

/**
 * One person's block. With no sessions the tag reads "Fuera" even for somebody inactive, so "De
 * baja" appears just while an inactive person still has a session open. The alert does not depend
 * on the count, and turns from a warning into an error once the person is inactive.
 */
function Persona({ miembro, cierres }: { miembro: VistaDeMiembro; cierres: Cierres }) {
  const { empleado, nombre, rol, activo, sesiones, alerta } = miembro;
  const n = sesiones.length;
  // Single sessions use their bare id as key in the same `cierres`. The prefix keeps the button
  // for the whole person apart from them, so that one does not show the other's state.
  const clave = `persona:${empleado}`;
  // The state's props are spread before onPress, so the handler written here wins if both carry
  // one.
  return (
    <View style={e.bloque}>
      <Grupo>
        <Fila
          avatar={nombre}
          titulo={nombre}
          detalle={`${rol} · ${aparatos(n)}`}
          derecha={
            n === 0 ? <EtqPlan>Fuera</EtqPlan> : !activo && <Estado tono="mal">De baja</Estado>
          }
        />
        {sesiones.map((sesion) => (
          <TarjetaDeSesion
            key={sesion.id}
            sesion={sesion}
            cierres={cierres}
            alCerrar={() =>
              cierres.preguntar({
                clave: sesion.id,
                titulo: `¿Cerrar la sesión de ${nombre} en ${sesion.titulo}?`,
                mensaje:
                  'Sale de Quintavela en ese aparato al instante: no puede facturar ni ver los datos del negocio. Si era suya, sólo tiene que volver a entrar con un código.',
                boton: 'Cerrar sesión',
                // Handed over as a function, so building the question closes nothing by itself.
                cerrar: () => cerrarDelEquipo(sesion.id),
              })
            }
          />
        ))}
      </Grupo>
      {alerta && <Aviso tono={activo ? 'warn' : 'error'} titulo={alerta} style={e.debajo} />}
      {n > 0 && (
        <Boton
          variante="peligro"
          tamano="m"
          style={e.debajo}
          accessibilityLabel={`Cerrar todas las sesiones de ${nombre}`}
          {...cierres.estadoDe(clave)}
          onPress={() =>
            cierres.preguntar({
              clave,
              titulo:
                n === 1
                  ? `¿Sacar a ${nombre} de Quintavela?`
                  : `¿Cerrar las ${n} sesiones de ${nombre}?`,
              mensaje: `Sale de Quintavela en todos sus aparatos al instante. Para volver a entrar necesita un código nuevo ${
                activo
                  ? '(sigue en tu equipo).'
                  : 'y, como está de baja, ya no puede entrar a tu negocio.'
              }`,
              boton: n === 1 ? 'Cerrar sesión' : 'Cerrar todas',
              // Goes by the person and not by the ids drawn above, so the list on screen does not
              // decide what is asked for. The texts still use its count: one session reads "Sacar
              // a…", several read "Cerrar las 3 sesiones de…".
              cerrar: () => cerrarTodasDe(empleado),
            })
          }
        >
          {n === 1 ? `Sacar a ${nombre} de Quintavela` : `Cerrar las ${n} sesiones de ${nombre}`}
        </Boton>
      )}
    </View>
  );
}

const e = StyleSheet.create({
  entrada: { marginTop: 12 },
  bloque: { marginTop: 22 },
  debajo: { marginTop: 10 },
});
