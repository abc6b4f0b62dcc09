/*
 * Draws two small pieces for contingencies: a round badge with a check or a no-signal icon, and a
 * row of three document counts. Both depend on their props alone and share one style sheet.
 */
import { StyleSheet, View } from 'react-native';
import { Disco, Stats } from '@/ui';
import { ESTADO } from '@/ui/tokens';
import type { Cuenta } from './servidor';

/** The round badge that tells whether documents go out. */
export function Senal({ senal }: { senal: 'ok' | 'espera' }) {
  // The halo takes its background from ESTADO under the prop's own value, so a further value of
  // senal needs an entry there as well as a disc here.
  return (
    <View style={[e.halo, { backgroundColor: ESTADO[senal].fondo }]}>
      {senal === 'ok' ? (
        <Disco tamano="g" icono="check" grosor="grueso" />
      ) : (
        <Disco tamano="g" icono="sinSenal" color="amarillo" />
      )}
    </View>
  );
}

export const Cifras = ({ documentos, transmitidos, sellados }: Cuenta) => (
  <Stats
    style={e.cifras}
    datos={[
      { etiqueta: 'Documentos', valor: `${documentos}` },
      { etiqueta: 'Transmitidos', valor: `${transmitidos}` },
      { etiqueta: 'Sellados', valor: `${sellados}` },
    ]}
  />
);

const e = StyleSheet.create({
  halo: { alignSelf: 'center', padding: 22, borderRadius: 999, marginTop: 28, marginBottom: 16 },
  cifras: { marginTop: 24 },
});
