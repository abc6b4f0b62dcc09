/*
 * Steps through the months one at a time, with the current one in words between two arrows. The
 * month belongs to the caller, who gets the new one through `alCambiar`.
 */
import { type StyleProp, StyleSheet, Text, View, type ViewStyle } from 'react-native';
import { type Mes, mesEnPalabras, otroMes } from '@/lib/utils/fechas/mes';
import { Redondo, toque } from '@/ui';
import { letra } from '@/ui/tokens';

interface Props {
  mes: Mes;
  alCambiar: (mes: Mes) => void;
  /** The last month that can be shown. */
  hasta?: Mes;
  style?: StyleProp<ViewStyle>;
}

export function SelectorDeMes({ mes, alCambiar, hasta, style }: Props) {
  // Returns the handler, so calling it while drawing changes nothing yet.
  const pasar = (pasos: number) => () => {
    toque();
    alCambiar(otroMes(mes, pasos));
  };
  // Relies on `<` putting months in order of time. At `hasta` the forward arrow fades and loses
  // its handler; going back has no limit.
  const hayOtro = !hasta || mes < hasta;
  return (
    <View style={[e.fila, style]}>
      <Redondo icono="atras" etiqueta="Mes anterior" onPress={pasar(-1)} />
      <Text accessibilityLiveRegion="polite" style={[letra.filaTitulo, e.mes]}>
        {mesEnPalabras(mes)}
      </Text>
      <Redondo
        icono="adelante"
        etiqueta="Mes siguiente"
        onPress={hayOtro ? pasar(1) : undefined}
        style={!hayOtro && e.apagado}
      />
    </View>
  );
}

const e = StyleSheet.create({
  fila: { flexDirection: 'row', alignItems: 'center', gap: 12, marginTop: 18 },
  mes: { flex: 1, textAlign: 'center' },
  apagado: { opacity: 0.35 },
});
