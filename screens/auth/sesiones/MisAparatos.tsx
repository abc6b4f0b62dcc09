/*
 * Shows a person the sessions of their own account, split into those in use and those never used
 * again, and offers to close one, the unused ones together or all but this device's. The groups
 * are derived from the props on each render and no state is kept. Each button goes through the
 * shared `cierres` under a key of its own, which is the session's id for a row and a fixed word
 * for the two group buttons, and takes its state back with that same key.
 */
import { StyleSheet } from 'react-native';
import { Aviso, Ayuda, Bajada, Boton, Chico, EtqPlan, Grupo, LineaDeAviso, Sec } from '@/ui';
import { cerrarLasDemas, cerrarUna, cerrarVarias } from './servidor';
import { TarjetaDeSesion } from './TarjetaDeSesion';
import type { Cierres } from './useCierres';
import type { VistaDeSesion } from './vistas';

interface Props {
  /** Null until they have been read. */
  sesiones: readonly VistaDeSesion[] | null;
  /**
   * While true, the notice that the account is open only on this device is held back.
   */
  sinLeer: boolean;
  cierres: Cierres;
}

/** Where the person's own account is open. */
export function MisAparatos({ sesiones, sinLeer, cierres }: Props) {
  // Null gives three empty groups, so before the first read no section and no closing button is
  // drawn. `enUso` and `sinUso` split the list between them, while `otras` cuts across both: with
  // this device and one other in use plus two unused, they hold 2, 2 and 3.
  const enUso = sesiones?.filter((s) => !s.sinUso) ?? [];
  const sinUso = sesiones?.filter((s) => s.sinUso) ?? [];
  const otras = sesiones?.filter((s) => !s.esEsta) ?? [];

  // Draws a row for either section. The question names the session by its title, and the id is at
  // once the React key, the key in `cierres` and what gets closed.
  const tarjeta = (sesion: VistaDeSesion) => (
    <TarjetaDeSesion
      key={sesion.id}
      sesion={sesion}
      cierres={cierres}
      alCerrar={() =>
        cierres.preguntar({
          clave: sesion.id,
          titulo: `¿Cerrar la sesión de ${sesion.titulo}?`,
          mensaje:
            'Ese aparato sale de tu cuenta al instante: no puede facturar, ni anular, ni ver tus datos. Si era tuyo, sólo tiene que volver a entrar con un código.',
          boton: 'Cerrar sesión',
          cerrar: () => cerrarUna(sesion.id),
        })
      }
    />
  );
  // An empty `otras` alone does not prove that the account is open only here, because it is also
  // empty while the sessions are null. That is why the green notice asks for all three conditions.
  return (
    <>
      <Bajada style={e.entrada}>
        Cada teléfono o navegador donde entraste. Si ves uno que no reconoces, ciérralo: sale al
        instante, sin poder facturar ni ver tus datos.
      </Bajada>
      {enUso.length > 0 && (
        <>
          <Sec chica titulo="En uso" />
          <Grupo>{enUso.map(tarjeta)}</Grupo>
        </>
      )}
      {sinUso.length > 0 && (
        <>
          <Sec chica titulo="Sin usar" derecha={<EtqPlan>{sinUso.length}</EtqPlan>} />
          <Grupo>{sinUso.map(tarjeta)}</Grupo>
          <Ayuda>
            Se abrieron y nunca se volvieron a usar: suele ser una entrada repetida o la app
            reinstalada. Si son tuyas, cerrarlas no te saca de nada.
          </Ayuda>
          <CerrarSinUso sesiones={sinUso} cierres={cierres} />
        </>
      )}
      {otras.length > 0 && <CerrarLasDemas cuantas={otras.length} cierres={cierres} />}
      {sesiones && otras.length === 0 && !sinLeer && (
        <Aviso tono="ok" titulo="Tu cuenta sólo está abierta en este aparato" style={e.aviso} />
      )}
      <Sec chica titulo="Si un aparato no es tuyo" />
      <Aviso tono="neutro" icono="escudo" titulo="Tres pasos">
        <LineaDeAviso>1. Ciérralo aquí.</LineaDeAviso>
        <LineaDeAviso>
          2. Cambia la contraseña de tu CORREO: con el correo se entra a Quintavela, y quien lo
          tenga puede pedir un código nuevo.
        </LineaDeAviso>
        <LineaDeAviso>
          3. Revisa tu equipo en Quintavela Tesmo: que no haya nadie que no agregaste tú.
        </LineaDeAviso>
      </Aviso>
      <Chico style={e.pie}>
        Tu certificado y tus credenciales de Hacienda siguen a salvo: para cambiarlos hace falta un
        código nuevo enviado a tu correo.
      </Chico>
    </>
  );
}

/**
 * Drawn just when there are unused sessions, so the list is not empty here and the wording needs
 * no case for zero.
 */
function CerrarSinUso({ sesiones, cierres }: { sesiones: VistaDeSesion[]; cierres: Cierres }) {
  // One phrase feeds both the question and the button, so they cannot disagree: one session reads
  // "la sesión sin usar", three read "las 3 sesiones sin usar".
  const cuales =
    sesiones.length === 1 ? 'la sesión sin usar' : `las ${sesiones.length} sesiones sin usar`;
  return (
    <Boton
      variante="suave"
      tamano="m"
      style={e.boton}
      {...cierres.estadoDe('sin-uso')}
      onPress={() =>
        cierres.preguntar({
          clave: 'sin-uso',
          titulo: `¿Cerrar ${cuales}?`,
          mensaje:
            'Nadie las está usando. Este aparato y las demás sesiones en uso quedan abiertas.',
          boton: 'Cerrar',
          // Sends just the ids this button was drawn with, so a session that turns up later is not
          // part of the request.
          cerrar: () => cerrarVarias(sesiones.map(({ id }) => id)),
        })
      }
    >
      {`Cerrar ${cuales}`}
    </Boton>
  );
}

/**
 * The count covers used and unused sessions alike and only chooses the words of the question. The
 * closing function is handed over as it is, without ids, so what it closes does not depend on the
 * list on screen.
 */
function CerrarLasDemas({ cuantas, cierres }: { cuantas: number; cierres: Cierres }) {
  return (
    <>
      <Aviso tono="warn" titulo="¿No reconoces un aparato?" style={e.aviso}>
        Ciérralo: sale de tu cuenta al instante y no puede facturar ni ver tus datos.
      </Aviso>
      <Boton
        variante="peligro"
        tamano="m"
        style={e.boton}
        {...cierres.estadoDe('todas')}
        onPress={() =>
          cierres.preguntar({
            clave: 'todas',
            titulo:
              cuantas === 1 ? '¿Cerrar la otra sesión?' : `¿Cerrar las otras ${cuantas} sesiones?`,
            mensaje: 'Todos los demás aparatos salen de tu cuenta al instante. Éste queda abierto.',
            boton: 'Cerrar todas',
            cerrar: cerrarLasDemas,
          })
        }
      >
        Cerrar sesión en todos los demás aparatos
      </Boton>
    </>
  );
}

const e = StyleSheet.create({
  entrada: { marginTop: 12 },
  aviso: { marginTop: 22 },
  boton: { marginTop: 12 },
  pie: { marginTop: 14, marginHorizontal: 4 },
});
