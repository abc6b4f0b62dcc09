/*
 * Lays out the fee as short rows followed by the sentence being accepted, taking the percentage
 * and that sentence from the same TARIFA_DE_COBROS so that they cannot disagree.
 */
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { loQueSeAcepta, porcientoEscrito, TARIFA_DE_COBROS } from '@/lib/cobros/tarifa';
import { Chico, Dato, Grupo } from '@/ui';

/** What the owner reads before accepting the fee, wherever it is asked for. */
export function ResumenDeTarifa({ style }: { style?: StyleProp<ViewStyle> }) {
  // The rows on the fixed charge and the way of paying are plain text: they do not follow
  // TARIFA_DE_COBROS and need changing by hand if the terms do.
  return (
    <View style={style}>
      <Grupo sinRayas style={e.datos}>
        <Dato enLinea primero etiqueta="Por cada cobro con tarjeta">
          {porcientoEscrito(TARIFA_DE_COBROS)}
        </Dato>
        <Dato enLinea etiqueta="Cargo fijo">
          Ninguno
        </Dato>
        <Dato enLinea etiqueta="Cómo se paga">
          En tu factura mensual
        </Dato>
      </Grupo>
      <Chico style={e.acepta}>{loQueSeAcepta(TARIFA_DE_COBROS)}</Chico>
    </View>
  );
}

const e = StyleSheet.create({
  datos: { paddingHorizontal: 16, paddingVertical: 2 },
  acepta: { marginTop: 10, marginHorizontal: 4 },
});
