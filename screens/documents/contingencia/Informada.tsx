import { StyleSheet, View } from 'react-native';
import { Bajada, Boton, Em, Sobre, Titular } from '@/ui';
import { relatoDelInforme } from './enPalabras';
import { Cifras, Senal } from './piezas';
import type { Resultado } from './servidor';

interface Props {
  resultado: Resultado | null;
  alCerrar: () => void;
  alVerFacturas: () => void;
}

/** The moment after the authority took the report. */
export function Informada({ resultado, alCerrar, alVerFacturas }: Props) {
  return (
    <>
      <Sobre style={e.centrado}>Contingencia</Sobre>
      <Senal senal="ok" />
      <Titular style={e.centrado}>
        Contingencia <Em>{resultado?.failed ? 'informada' : 'procesada'}</Em>
      </Titular>
      <Bajada style={e.centrado}>{relatoDelInforme(resultado)}</Bajada>
      {resultado && (
        <Cifras
          documentos={resultado.total}
          transmitidos={resultado.successful + resultado.failed}
          sellados={resultado.successful}
        />
      )}
      <View style={e.botones}>
        <Boton onPress={alCerrar}>Entendido</Boton>
        <Boton variante="texto" onPress={alVerFacturas}>
          Ver mis facturas
        </Boton>
      </View>
    </>
  );
}

const e = StyleSheet.create({
  centrado: { textAlign: 'center', marginTop: 10 },
  botones: { gap: 8, marginTop: 30 },
});
