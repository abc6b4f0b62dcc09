import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { FAMILIA } from '../familia';
import { TextoONodo } from '../marco/TextoONodo';
import { app, letra, tabular } from '../tokens';

interface PropsDeDato {
  etiqueta: string;
  /** The value: text, number or node. */
  children?: ReactNode;
  /** Label and value side by side. */
  enLinea?: boolean;
  /** The first of its group: without a rule above. */
  primero?: boolean;
  copiable?: boolean;
  style?: StyleProp<ViewStyle>;
}

/** A labelled value of a detail screen. */
export function Dato({ etiqueta, children, enLinea, primero, copiable, style }: PropsDeDato) {
  return (
    <View style={[e.dato, enLinea && e.datoEnLinea, !primero && e.conRaya, style]}>
      <TextoONodo style={[letra.etiqueta, e.etiqueta]}>{etiqueta}</TextoONodo>
      <TextoONodo selectable={copiable} style={[e.valor, enLinea && e.valorEnLinea]}>
        {children}
      </TextoONodo>
    </View>
  );
}

interface PropsDeRenglon {
  concepto: ReactNode;
  monto?: ReactNode;
  total?: boolean;
  /** The concept may take any number of lines. */
  entero?: boolean;
  /** Of a plain line; a total keeps its own. */
  color?: string;
  style?: StyleProp<ViewStyle>;
}

/** A concept and its amount. */
export function Renglon({ concepto, monto, total, entero, color, style }: PropsDeRenglon) {
  const letras = total ? e.total : [e.comun, !!color && { color }];
  return (
    <View style={[e.renglon, style]}>
      <TextoONodo numberOfLines={entero ? undefined : 2} style={[letras, e.concepto]}>
        {concepto}
      </TextoONodo>
      <TextoONodo style={[letras, total && e.montoTotal]}>{monto}</TextoONodo>
    </View>
  );
}

const e = StyleSheet.create({
  dato: { paddingVertical: 13, gap: 3 },
  datoEnLinea: {
    flexDirection: 'row',
    alignItems: 'baseline',
    justifyContent: 'space-between',
    gap: 16,
  },
  conRaya: { borderTopWidth: 1, borderTopColor: app.linea },
  etiqueta: { fontFamily: FAMILIA.sans },
  valor: {
    fontFamily: FAMILIA.sansMedia,
    fontSize: 14,
    lineHeight: 19,
    color: app.texto,
    ...tabular,
  },
  valorEnLinea: { flexShrink: 1, textAlign: 'right' },
  renglon: {
    flexDirection: 'row',
    alignItems: 'baseline',
    justifyContent: 'space-between',
    gap: 12,
    paddingVertical: 3,
  },
  concepto: { flex: 1 },
  comun: {
    fontFamily: FAMILIA.sans,
    fontSize: 14,
    lineHeight: 20,
    color: app.texto2,
    ...tabular,
  },
  total: {
    fontFamily: FAMILIA.sansFuerte,
    fontSize: 15,
    lineHeight: 20,
    color: app.texto,
    ...tabular,
  },
  montoTotal: { fontSize: 22, lineHeight: 26, letterSpacing: -0.4 },
});
