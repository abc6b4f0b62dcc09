/*
 * Offers the two actions left on a document, registering a return and voiding it, and decides
 * which of them appear. A registered return rules voiding out, so a notice takes the place of that
 * button. There is no state here: the caller supplies an opener and a busy flag for each action.
 */
import { StyleSheet, View } from 'react-native';
import { fichaDte } from '@/lib/fiscal/tiposDte';
import { useRol } from '@/stores/useRol';
import { Aviso, Boton, Chico } from '@/ui';

interface Accion {
  abrir: () => void;
  ocupado: boolean;
}

interface Props {
  tipo: string;
  conRetornos: boolean;
  /**
   * Hides only the return button. The notice hangs on conRetornos, so a fully returned document
   * needs both flags.
   */
  retornadoEntero: boolean;
  retorno: Accion;
  anulacion: Accion;
  /** A delivery or a send is running. */
  enEspera: boolean;
}

/** What can still be done about an accepted document. */
export function Cierre({
  tipo,
  conRetornos,
  retornadoEntero,
  retorno,
  anulacion,
  enEspera,
}: Props) {
  // The role governs just the void button and its note; the return button and the notice appear
  // without it.
  const { puedeAnular } = useRol();
  // For a type without an entry this is undefined: no return button, and the neutral wording for
  // voiding.
  const esFactura = fichaDte(tipo)?.esFactura;
  return (
    <View style={e.cierre}>
      {esFactura && !retornadoEntero && (
        <Boton
          variante="suave"
          tamano="m"
          icono="atrasFlecha"
          cargando={retorno.ocupado}
          apagado={anulacion.ocupado}
          onPress={retorno.abrir}
        >
          {conRetornos ? 'Registrar otro retorno' : 'Registrar un retorno'}
        </Boton>
      )}
      {conRetornos && (
        <Aviso tono="neutro" icono="candado" titulo="Ya no se puede anular">
          Tiene un evento de retorno registrado, y Hacienda no permite invalidar un documento
          relacionado con otro evento.
        </Aviso>
      )}
      {!conRetornos && puedeAnular && (
        <>
          <Boton
            variante="peligro"
            tamano="m"
            cargando={anulacion.ocupado}
            apagado={enEspera}
            onPress={anulacion.abrir}
          >
            {esFactura ? 'Anular esta factura' : 'Anular este documento'}
          </Boton>
          <Chico
            style={e.nota}
          >{`Te pedimos quién ${esFactura ? 'la' : 'lo'} solicita y queda informado a Hacienda.`}</Chico>
        </>
      )}
    </View>
  );
}

const e = StyleSheet.create({
  cierre: { gap: 10, marginTop: 28 },
  nota: { textAlign: 'center' },
});
