/*
 * Draws a text field whose label doubles as its placeholder or, when alTocar is given, a selector
 * that shows a chosen value in place of an input. Campo picks one of three looks from error and
 * focus, works out whether the label belongs up, and hands both results down. Etiqueta turns the
 * second into one animated value between 0 and 1 that drives position, size and backing together.
 * Focus comes from useEntrada, whose ref goes to both the box and the TextInput.
 */
import { useEffect } from 'react';
import { Animated, StyleSheet, Text, TextInput, View } from 'react-native';
import { CajaDeCampo, type PropsDeEntrada, useEntrada } from '../controles/CajaDeCampo';
import { ENTRADA_EN_LA_WEB } from '../controles/entrada';
import { FAMILIA } from '../familia';
import { animateTo, useAnimatedValue } from '../movimiento/animaciones';
import { tabular } from '../tokens';
import { medida, noche } from './tokens';

/** The label rests in the box like a placeholder and rises to its edge. */
interface Props extends Omit<PropsDeEntrada, 'placeholder'> {
  error?: boolean;
}

/**
 * With alTocar no TextInput is mounted, so value and accessibilityLabel go unused, and of resto
 * only testID still has an effect.
 */
export function Campo({
  etiqueta = '',
  error = false,
  prefijo,
  fin,
  alTocar,
  valorDeSelector,
  value,
  onFocus,
  onBlur,
  accessibilityLabel = etiqueta,
  style,
  ref,
  ...resto
}: Props) {
  // The caller's ref, onFocus and onBlur are handed over here instead of going straight to the
  // input, which gets entrada and alCambiarElFoco in their place.
  const { enfocado, entrada, alCambiarElFoco } = useEntrada({ ref, onFocus, onBlur });
  // Error wins over focus, so a field in error keeps its colours while it is being edited.
  const estado = error ? ESTADOS.error : enfocado ? ESTADOS.enfocado : ESTADOS.reposo;
  // The label must be up whenever something else fills its resting place: the cursor, a value or a
  // prefix. A selector is judged by valorDeSelector, an input by value.
  const arriba = enfocado || !!(alTocar ? valorDeSelector : value) || prefijo != null;
  return (
    <CajaDeCampo
      etiqueta={etiqueta}
      alTocar={alTocar}
      valorDeSelector={valorDeSelector}
      testID={resto.testID}
      entrada={entrada}
      style={[e.caja, estado.caja, style]}
    >
      {prefijo != null && <Text style={e.prefijo}>{prefijo}</Text>}
      {alTocar ? (
        <Text numberOfLines={1} style={[e.valor, e.valorDeSelector]}>
          {valorDeSelector}
        </Text>
      ) : (
        <TextInput
          {...resto}
          placeholder={undefined}
          placeholderTextColor={noche.texto3}
          selectionColor={noche.verde}
          cursorColor={noche.verde}
          ref={entrada}
          value={value}
          accessibilityLabel={accessibilityLabel}
          {...alCambiarElFoco}
          style={[e.valor, e.entrada, ENTRADA_EN_LA_WEB]}
        />
      )}
      {!!fin && <View style={e.fin}>{fin}</View>}
      {!!etiqueta && <Etiqueta texto={etiqueta} arriba={arriba} color={estado.etiqueta} />}
    </CajaDeCampo>
  );
}

function Etiqueta({ texto, arriba, color }: { texto: string; arriba: boolean; color: string }) {
  // Starting at the current target lets a field that mounts with a value show its label already
  // raised.
  const p = useAnimatedValue(arriba ? 1 : 0);
  useEffect(() => animateTo(p, arriba ? 1 : 0, 180).start(), [arriba, p]);
  // Maps the shared progress to a range. Halfway, entre(28, 0) gives 14. The text is set at 12 and
  // scaled by 17/12 at rest, which makes it 17, the size of the field's own text.
  const entre = (reposo: number, alto: number) =>
    p.interpolate({ inputRange: [0, 1], outputRange: [reposo, alto] });
  return (
    <Animated.View
      aria-hidden
      style={[
        e.etiqueta,
        {
          transform: [
            { translateY: entre(28, 0) },
            { translateX: entre(-2, 0) },
            { scale: entre(17 / 12, 1) },
          ],
        },
      ]}
    >
      {/* Hides the border's line behind the label: half the screen's ground, half the field's face. */}
      <Animated.View style={[e.parche, { opacity: p }]}>
        <View style={[e.mitad, { backgroundColor: noche.fondo }]} />
        <View style={[e.mitad, { backgroundColor: noche.fondo2 }]} />
      </Animated.View>
      <Text numberOfLines={1} style={[e.textoDeEtiqueta, { color }]}>
        {texto}
      </Text>
    </Animated.View>
  );
}

/**
 * A shadow without offset or blur and with a spread of 4 is a solid ring outside the border, and
 * it takes no room in the layout.
 */
const anillo = (color: string) => `0px 0px 0px 4px ${color}`;
const ESTADOS = {
  error: {
    caja: { borderColor: 'rgba(255,138,128,0.75)', boxShadow: anillo('rgba(255,138,128,0.08)') },
    etiqueta: noche.error,
  },
  enfocado: {
    caja: { borderColor: 'rgba(75,227,138,0.7)', boxShadow: anillo('rgba(75,227,138,0.10)') },
    etiqueta: noche.verde,
  },
  reposo: { caja: { borderColor: noche.linea2 }, etiqueta: noche.texto3 },
};

/**
 * The selector's line height is the box's height less its two borders of 1, which centres the
 * text. The label scales from its left edge, so it doesn't drift sideways as it shrinks.
 */
const e = StyleSheet.create({
  caja: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    height: medida.campo,
    paddingHorizontal: 16,
    borderRadius: medida.radioCampo,
    borderWidth: 1,
    backgroundColor: noche.fondo2,
  },
  prefijo: {
    flexShrink: 0,
    paddingRight: 12,
    borderRightWidth: 1,
    borderRightColor: noche.linea2,
    fontFamily: FAMILIA.sansMedia,
    fontSize: 17,
    lineHeight: 24,
    color: noche.texto2,
  },
  valor: {
    flex: 1,
    minWidth: 0,
    fontFamily: FAMILIA.sans,
    fontSize: 17,
    color: noche.texto,
    ...tabular,
  },
  entrada: { height: '100%', padding: 0 },
  valorDeSelector: { lineHeight: medida.campo - 2 },
  fin: { flexShrink: 0, alignItems: 'center', justifyContent: 'center' },
  etiqueta: {
    position: 'absolute',
    top: -10,
    left: 11,
    height: 18,
    maxWidth: '88%',
    paddingHorizontal: 6,
    justifyContent: 'center',
    transformOrigin: 'left center',
    pointerEvents: 'none',
  },
  parche: { ...StyleSheet.absoluteFill, borderRadius: 4, overflow: 'hidden' },
  mitad: { flex: 1 },
  textoDeEtiqueta: { fontFamily: FAMILIA.sansMedia, fontSize: 12, lineHeight: 18 },
});
