/*
 * Draws an amount as a currency sign and a figure side by side, both taken from the text pieces
 * that `partirMonto` returns. The sign is a text of its own with its own measures, while the whole
 * part and the cents share a `TextoQueCabe` that shrinks when the row is too narrow. Screen
 * readers get the row as one element with a single label.
 */
import { type StyleProp, StyleSheet, Text, View, type ViewStyle } from 'react-native';
import { FAMILIA } from '../familia';
import { app, letra, partirMonto, tabular } from '../tokens';
import { TextoQueCabe } from './TextoQueCabe';

/**
 * The sign is set smaller than its figure and lowered by `marginTop`, because the row aligns both
 * at the top. The keys are also the accepted values of `tam`.
 */
const TAMANOS = {
  xl: {
    cifra: letra.cifraXL,
    signo: { fontSize: 34, lineHeight: 40, letterSpacing: -1, marginTop: 6, marginRight: 2 },
  },
  l: {
    cifra: letra.cifraL,
    signo: { fontSize: 22, lineHeight: 26, letterSpacing: -0.4, marginTop: 4, marginRight: 1 },
  },
  m: {
    cifra: letra.cifraM,
    signo: { fontSize: 15, lineHeight: 18, letterSpacing: 0, marginTop: 2, marginRight: 1 },
  },
};

interface Props {
  monto: number;
  tam?: keyof typeof TAMANOS;
  color?: string;
  /** Of the sign and the cents. */
  colorSuave?: string;
  /** Drops the cents after the amount is brought to two decimals. */
  sinCentavos?: boolean;
  style?: StyleProp<ViewStyle>;
  /**
   * Replaces the spoken amount, which is otherwise put together from the drawn parts.
   */
  accessibilityLabel?: string;
}

/** The big money figure. */
export function Cifra({
  monto,
  tam = 'xl',
  color = app.texto,
  colorSuave = app.texto2,
  sinCentavos,
  style,
  accessibilityLabel,
}: Props) {
  // The minus is read from the text, not from the number, and moves in front of the currency sign:
  // an `entero` of "-12" is drawn as "-$" and then "12".
  const partes = partirMonto(monto);
  const negativo = partes.entero.startsWith('-');
  const entero = negativo ? partes.entero.slice(1) : partes.entero;
  // Leaves the cents out of both the drawing and the spoken label; the whole part stays as it was
  // split.
  const decimales = sinCentavos ? '' : partes.decimales;
  const { cifra, signo } = TAMANOS[tam];
  return (
    <View
      accessible
      accessibilityRole="text"
      accessibilityLabel={
        accessibilityLabel ?? `${negativo ? 'menos ' : ''}${entero}${decimales} dólares`
      }
      style={[e.fila, style]}
    >
      <Text style={[e.signo, signo, { color: colorSuave }]}>{negativo ? '-$' : '$'}</Text>
      <TextoQueCabe minimo={0.5} style={[cifra, e.cifra, { color }]}>
        {entero}
        {decimales !== '' && <Text style={{ color: colorSuave }}>{decimales}</Text>}
      </TextoQueCabe>
    </View>
  );
}

/**
 * Only the figure may shrink. The sign keeps its width, and the figure is left with a limited one
 * to fit into.
 */
const e = StyleSheet.create({
  fila: { flexDirection: 'row', justifyContent: 'center', alignItems: 'flex-start' },
  cifra: { flexShrink: 1 },
  signo: { flexShrink: 0, fontFamily: FAMILIA.sansFuerte, ...tabular },
});
