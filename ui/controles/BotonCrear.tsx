/*
 * Stacks the button in layers inside one `Pulsador`: a clipped pill holding a turning gradient, a
 * pale face over it and the text on top. The ring is the strip of 4 that the inset face leaves
 * uncovered. The caller's props pass through to `Pulsador`, while the press depth and `tic` are
 * fixed here.
 */
import { StyleSheet, Text, View } from 'react-native';
import { degradado } from '../dibujo/degradado';
import { FAMILIA } from '../familia';
import { Bucle, bucle } from '../movimiento/Bucle';
import { useMovimientoReducido } from '../movimiento/useMovimientoReducido';
import { type PropsDePulsador, Pulsador } from './Pulsador';

/**
 * A full turn ends at the angle where it began, so the loop repeats without a visible jump.
 */
const VUELTA = bucle({
  ms: 3400,
  rotate: [
    [0, 0],
    [1, 360],
  ],
});

/**
 * The children must be a string because they also serve as the default accessibility label.
 */
interface Props extends Omit<PropsDePulsador, 'cargando'> {
  children?: string;
  onPress: () => void;
}

/** The one large create-invoice button: a white pill inside a slowly turning ring of greens. */
export function BotonCrear({
  children = 'Crear factura',
  apagado = false,
  accessibilityLabel = children,
  style,
  ...resto
}: Props) {
  // Reduced motion or a disabled button stops the turning, but the gradient is still drawn.
  const reducido = useMovimientoReducido();
  return (
    <Pulsador
      {...resto}
      apagado={apagado}
      accessibilityLabel={accessibilityLabel}
      hundido={0.97}
      tic="medio"
      style={[e.fuera, apagado && e.apagado, style]}
      cara={e.boton}
    >
      <View style={[StyleSheet.absoluteFill, e.aro]}>
        <Bucle de={VUELTA} corre={!reducido && !apagado} style={e.luces} />
      </View>
      <View style={e.cara} />
      <Text numberOfLines={1} style={e.texto}>
        {children}
      </Text>
    </Pulsador>
  );
}

/**
 * The square of 420 must cover the pill at every angle. At the minimum 240 by 64 the pill's
 * diagonal is about 248, so there is room for a longer text. The face's radius of 28 is the outer
 * 32 less the inset of 4.
 */
const e = StyleSheet.create({
  fuera: {
    alignSelf: 'center',
    borderRadius: 32,
    boxShadow: '0px 22px 38px -16px rgba(1,18,9,0.72), 0px 0px 26px rgba(75,227,138,0.28)',
  },
  apagado: { opacity: 0.55 },
  boton: {
    height: 64,
    minWidth: 240,
    paddingHorizontal: 40,
    borderRadius: 32,
    alignItems: 'center',
    justifyContent: 'center',
  },
  aro: { borderRadius: 32, overflow: 'hidden', alignItems: 'center', justifyContent: 'center' },
  luces: {
    width: 420,
    height: 420,
    flexShrink: 0,
    ...degradado({
      colores: ['#0E7A3D', '#22C55E', '#A6FFC8', '#C8F56E', '#4BE38A', '#16A34A', '#0E7A3D'],
      de: [0, 0],
      a: [1, 1],
    }),
  },
  cara: {
    position: 'absolute',
    inset: 4,
    borderRadius: 28,
    ...degradado({ colores: ['#FFFFFF', '#F2FBF6'] }),
  },
  texto: {
    fontFamily: FAMILIA.sansFuerte,
    fontSize: 18,
    lineHeight: 22,
    letterSpacing: -0.18,
    color: '#14803C',
  },
});
