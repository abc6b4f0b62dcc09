/*
 * Stateless boxes for short texts, all drawn from the one style sheet at the end. Each puts the
 * caller's `style` last on its outer box, so it wins over the defaults there but doesn't reach the
 * text inside. The sheet is declared after the components, which works because they read it only
 * when they render.
 */
import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, Text, View, type ViewStyle } from 'react-native';
import { FAMILIA } from '../familia';
import { tabular } from '../tokens';
import { Icono } from './Icono';
import { luz, noche, rgba } from './tokens';
import type { NombreDeIcono } from './trazos';

/**
 * Except in `Tarjeta`, children land inside a `Text`, so they should be text or nested `Text`.
 */
interface Marco {
  children?: ReactNode;
  style?: StyleProp<ViewStyle>;
}

/** A quiet remark with an icon. */
export function Nota({ icono = 'escudo', children, style }: Marco & { icono?: NombreDeIcono }) {
  // The row aligns to the top, so a remark of several lines keeps its icon beside the first. An 18
  // icon in a 21 line leaves 3 over; the margin of 1 brings it near the middle.
  return (
    <View style={[e.nota, style]}>
      <View style={e.baja}>
        <Icono nombre={icono} tamano={18} color={noche.texto3} />
      </View>
      <Text style={e.textoDeNota}>{children}</Text>
    </View>
  );
}

/**
 * Children go straight into a `View`: React Native needs a bare string wrapped in a `Text` first.
 */
export function Tarjeta({ children, style }: Marco) {
  return <View style={[e.tarjeta, style]}>{children}</View>;
}

/** A short marker above a heading: where the person stands. */
export function Etapa({ children, style }: Marco) {
  // `pastilla` gives the shape and `etapa` the colours and padding. It hugs its content instead of
  // filling the row, and long text shrinks and wraps.
  return (
    <View style={[e.pastilla, e.etapa, style]}>
      <View style={e.punto} />
      <Text style={e.textoDeEtapa}>{children}</Text>
    </View>
  );
}

/** Something that the person takes note of. */
export function Reconoce({ titulo, children, style }: Marco & { titulo: string }) {
  // The double negation turns an empty string or 0 into false. Without it, that value itself would
  // land in the `View` as loose text. A child of 0 is therefore not shown.
  return (
    <View accessibilityRole="summary" style={[e.reconoce, style]}>
      <View style={e.baja}>
        <Icono nombre="escudo" color={noche.verde} />
      </View>
      <View style={e.textos}>
        <Text style={e.titulo}>{titulo}</Text>
        {!!children && <Text style={e.textoDeReconoce}>{children}</Text>}
      </View>
    </View>
  );
}

/** A live count: screen readers tell its changes. */
export function Cuenta({ children, style }: Marco) {
  // "polite" lets the reader finish what it is saying before it tells the new count.
  return (
    <View accessibilityLiveRegion="polite" style={[e.pastilla, e.cuenta, style]}>
      <Icono nombre="check" tamano={16} color={MENTA} />
      <Text style={e.textoDeCuenta}>{children}</Text>
    </View>
  );
}

/**
 * Must stay above the style sheet, which reads it while the module loads.
 */
const MENTA = rgba(luz.l1, 1);

const e = StyleSheet.create({
  baja: { marginTop: 1 },
  nota: { flexDirection: 'row', alignItems: 'flex-start', gap: 10, marginTop: 18 },
  textoDeNota: {
    flex: 1,
    fontFamily: FAMILIA.sans,
    fontSize: 14,
    lineHeight: 21,
    color: noche.texto2,
  },
  tarjeta: {
    marginTop: 18,
    paddingVertical: 14,
    paddingHorizontal: 16,
    borderRadius: 16,
    borderWidth: 1,
    borderColor: noche.linea,
    backgroundColor: noche.fondo2,
  },
  pastilla: {
    alignSelf: 'flex-start',
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    borderRadius: 999,
    borderWidth: 1,
  },
  etapa: {
    paddingVertical: 6,
    paddingHorizontal: 12,
    borderColor: noche.linea2,
    backgroundColor: 'rgba(242,246,243,0.05)',
  },
  punto: {
    width: 6,
    height: 6,
    borderRadius: 3,
    backgroundColor: noche.verde,
    boxShadow: `0px 0px 8px ${rgba(luz.l1, 0.9)}`,
  },
  textoDeEtapa: {
    flexShrink: 1,
    fontFamily: FAMILIA.sansMedia,
    fontSize: 13,
    lineHeight: 18,
    color: noche.texto2,
    ...tabular,
  },
  reconoce: {
    flexDirection: 'row',
    alignItems: 'flex-start',
    gap: 12,
    marginTop: 14,
    paddingVertical: 14,
    paddingHorizontal: 16,
    borderRadius: 16,
    borderWidth: 1,
    borderColor: 'rgba(75,227,138,0.28)',
    backgroundColor: 'rgba(75,227,138,0.06)',
  },
  textos: { flex: 1, minWidth: 0 },
  titulo: { fontFamily: FAMILIA.sansFuerte, fontSize: 15, lineHeight: 20, color: noche.texto },
  textoDeReconoce: {
    marginTop: 2,
    fontFamily: FAMILIA.sans,
    fontSize: 14,
    lineHeight: 20,
    color: noche.texto2,
  },
  cuenta: {
    marginTop: 16,
    paddingVertical: 8,
    paddingHorizontal: 14,
    borderColor: 'rgba(75,227,138,0.3)',
    backgroundColor: 'rgba(75,227,138,0.1)',
  },
  textoDeCuenta: {
    flexShrink: 1,
    fontFamily: FAMILIA.sansMedia,
    fontSize: 14,
    lineHeight: 18,
    color: MENTA,
    ...tabular,
  },
});
