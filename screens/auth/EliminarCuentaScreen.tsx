/*
 * Explains what a deletion takes and leaves, and carries the request through its steps. The button
 * asks for a code, its arrival opens the sheet, and the sheet hands back the date of deletion,
 * which swaps the whole screen for EliminacionPedida. The button stays off until the count of
 * unsent documents is known to be 0, and while documents are pending with the tax authority.
 */
import { useEffect, useState } from 'react';
import { StyleSheet } from 'react-native';
import { showAlert } from '@/lib/device/showAlert';
import { useAccion } from '@/lib/hooks/useAccion';
import type { PropsDe } from '@/lib/navegacion';
import { Aviso, Boton, Cab, Chico, Cuerpo, Em, Pantalla, Pie, Sec, Titular } from '@/ui';
import { Descargar } from './eliminacion/Descargar';
import { EliminacionPedida } from './eliminacion/EliminacionPedida';
import { HojaDelCodigo } from './eliminacion/HojaDelCodigo';
import {
  PendientesConHacienda,
  usePendientesConHacienda,
} from './eliminacion/PendientesConHacienda';
import { Puntos } from './eliminacion/Puntos';
import { pedirCodigoDeEliminacion } from './eliminacion/servidor';
import {
  avisoDelPlazo,
  documentosSinEnviar,
  loQueSeBorra,
  loQueSeQueda,
} from './eliminacion/textos';
import { useCuenta } from './eliminacion/useCuenta';

/** Documents that wait on this phone; null until they have been counted. */
function useSinEnviar() {
  const [cuantos, setCuantos] = useState<number | null>(null);
  useEffect(() => {
    // Cleared on leaving, so a count that arrives late sets no state on a screen that is gone.
    let vivo = true;
    const contar = (n: number) => vivo && setCuantos(n);
    // The local database module is loaded only when this screen opens. The second function of the
    // last then covers a failed import as well as a failed query; both count as 0, since null
    // would leave the button off for good.
    import('@/lib/db/baseLocal')
      .then(({ getUnsyncedDTEs }) => getUnsyncedDTEs())
      .then(
        (filas) => contar(filas.length),
        () => contar(0),
      );
    return () => {
      vivo = false;
    };
  }, []);
  return cuantos;
}

/** Asks for the deletion of the account, confirmed with a code. */
export function EliminarCuentaScreen({ navigation }: PropsDe<'EliminarCuenta'>) {
  const { correo, company, modo } = useCuenta();
  const sinEnviar = useSinEnviar();
  const pendientes = usePendientesConHacienda();
  const [conHoja, setConHoja] = useState(false);
  // Filled by the sheet through alEliminar. Nothing here sets it back to null, so once it has a
  // date the form doesn't return.
  const [seBorraEl, setSeBorraEl] = useState<string | null>(null);
  // Shared by the main button and by the sheet's request for another code. With the sheet already
  // open, opening it again changes nothing.
  const pedirCodigo = useAccion(pedirCodigoDeEliminacion, {
    alTerminar: () => setConHoja(true),
    alFallar: (mensaje) => showAlert('No se pudo mandar el código', mensaje),
  });

  // Stands below all the hooks, because React needs the same hooks in the same order on every
  // render, with or without a date.
  if (seBorraEl)
    return (
      <EliminacionPedida navigation={navigation} seBorraEl={seBorraEl} {...{ correo, modo }} />
    );
  // With sinEnviar at null or 3 the button is off; at 0 it is on unless pendientes lists
  // documents. A null pendientes doesn't block it. Its spinner shows only while the sheet is
  // closed, as the sheet gets the same progress through pidiendo.
  return (
    <Pantalla>
      <Cuerpo>
        <Cab titulo="Tu cuenta" />
        <Titular style={e.titular}>
          Eliminar tu <Em>cuenta</Em>
        </Titular>
        {!!correo && <Chico style={e.correo}>{correo}</Chico>}
        <Sec chica titulo="Lo que se borra" />
        <Puntos lineas={loQueSeBorra(modo, company?.legal_name)} />
        <Sec chica titulo="Lo que no se borra" />
        <Puntos quieto lineas={loQueSeQueda(modo)} />
        {modo === 'dueno' && company && (
          <Descargar titulo="Descarga tus documentos antes" companyId={company.id} conCuentas />
        )}
        <Aviso icono="reloj" titulo="30 días para arrepentirte" style={e.aviso}>
          {avisoDelPlazo(modo)}
        </Aviso>
        <PendientesConHacienda pendientes={pendientes} navigation={navigation} />
        {!!sinEnviar && (
          <Aviso tono="error" titulo="Tienes documentos sin enviar a Hacienda" style={e.aviso}>
            {documentosSinEnviar(sinEnviar)}
          </Aviso>
        )}
      </Cuerpo>
      <Pie enFlujo>
        <Boton
          variante="peligro"
          icono="basura"
          apagado={sinEnviar !== 0 || !!pendientes?.documentos.length}
          cargando={pedirCodigo.ocupado && !conHoja}
          onPress={pedirCodigo.hacer}
        >
          Eliminar mi cuenta
        </Boton>
      </Pie>
      <HojaDelCodigo
        visible={conHoja}
        correo={correo}
        pidiendo={pedirCodigo.ocupado}
        alPedirOtro={pedirCodigo.hacer}
        alCerrar={() => setConHoja(false)}
        alEliminar={setSeBorraEl}
      />
    </Pantalla>
  );
}

const e = StyleSheet.create({
  titular: { marginTop: 22 },
  correo: { marginTop: 6 },
  aviso: { marginTop: 14 },
});
