/*
 * Lays out a receipt as one SVG on a fixed 600 by 680 canvas, placed off screen, and hands its ref
 * to the parent, which can turn it into an image. Every coordinate is in canvas units, so moving
 * one block means checking its neighbours by hand. Later elements paint over earlier ones, which
 * is why the background and the green band come first.
 */
import type { Ref } from 'react';
import { StyleSheet, View } from 'react-native';
// Not the kit's elements: only these turn themselves into a picture, in browsers too.
import Svg, {
  Circle,
  Defs,
  G,
  Line,
  LinearGradient,
  Path,
  Rect,
  Stop,
  Text,
} from 'react-native-svg';
import { etiquetaDe } from '@/lib/fiscal/catalogos/formasDePago';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import { diaDeLaVenta, type VentaLista } from './VentaLista';

/** What is too long for its line. */
const CORTAS: Partial<Record<string, string>> = { '05': 'Transfer.' };
/**
 * Centres of the row of dots, 28 apart: the first is at 36 and the last at 36 + 28 * 18 = 540.
 */
const PERFORACIONES = Array.from({ length: 19 }, (_, i) => 36 + 28 * i);
const [VERDE, TINTA] = ['#15803D', '#121212'];

/** Letters of a name that fit across the ticket at its full size. */
const CABEN = 34;

interface Props {
  venta: VentaLista;
  negocio: string;
  ref: Ref<Svg>;
}

/** A simplified invoice as a picture, for when its PDF cannot be had. Drawn out of sight. */
export function Tiquete({ venta, negocio, ref }: Props) {
  // Each y is a text baseline; the rows sit 50 apart between the rule at 365 and the dots at 585.
  // The label doubles as the React key, so it must be unique. A payment method uses its short form
  // if there is one, and otherwise its catalogue label.
  const filas = [
    {
      y: 420,
      etiqueta: 'N° de documento',
      valor: String(venta.correlativo),
      tamano: 26,
      color: VERDE,
    },
    {
      y: 470,
      etiqueta: 'Método',
      valor: CORTAS[venta.metodo] ?? etiquetaDe(venta.metodo),
      tamano: 22,
      color: TINTA,
    },
    { y: 520, etiqueta: 'Fecha', valor: diaDeLaVenta(venta), tamano: 20, color: TINTA },
  ];
  // Here x is the middle of the 600 wide canvas. Nothing wraps or shrinks by itself, so the caller
  // must pick a size that fits. The business name does so by length: up to 34 letters keep size
  // 28, and 68 letters get 14. An empty name divides by zero, but the cap of 1 still gives 28.
  const centrado = (y: number, tamano: number, color: string, texto: string) => (
    <Text x={300} y={y} fontSize={tamano} fontWeight="bold" fill={color} textAnchor="middle">
      {texto}
    </Text>
  );
  return (
    <View aria-hidden style={e.fuera}>
      <Svg ref={ref} width={600} height={680} viewBox="0 0 600 680">
        <Defs>
          <LinearGradient id="banda-del-tiquete" x1="0" y1="0" x2="1" y2="1">
            <Stop offset="0" stopColor="#16A34A" />
            <Stop offset="1" stopColor={VERDE} />
          </LinearGradient>
        </Defs>
        <Rect width={600} height={680} rx={36} fill="#FFFFFF" />
        <Path d="M0 40Q0 0 40 0H560Q600 0 600 40V210H0Z" fill="url(#banda-del-tiquete)" />
        <Circle cx={300} cy={92} r={40} fill="#FFFFFF" />
        <Path
          d="M282 92L294 104L316 78"
          fill="none"
          stroke={VERDE}
          strokeWidth={7}
          strokeLinecap="round"
          strokeLinejoin="round"
        />
        <G fontFamily="sans-serif">
          {centrado(170, 28 * Math.min(1, CABEN / negocio.length), '#FFFFFF', negocio)}
          {centrado(197, 13, '#DCFCE7', 'FACTURA SIMPLIFICADA')}
          {centrado(320, 62, TINTA, formatCurrency(venta.amount))}
          {filas.map(({ y, etiqueta, valor, tamano, color }) => (
            <G key={etiqueta}>
              <Text x={60} y={y} fontSize={22} fill="#7A7A7A">
                {etiqueta}
              </Text>
              <Text x={540} y={y} fontSize={tamano} fontWeight="bold" fill={color} textAnchor="end">
                {valor}
              </Text>
            </G>
          ))}
          {centrado(645, 19, '#A7A7A7', 'Hecho con Quintavela')}
        </G>
        <Line x1={60} y1={365} x2={540} y2={365} stroke="#E0E0E0" strokeWidth={2} />
        {PERFORACIONES.map((x) => (
          <Circle key={x} cx={x} cy={585} r={6} fill="#E0E0E0" />
        ))}
      </Svg>
    </View>
  );
}

/**
 * The drawing is moved away rather than left unmounted because the ref needs a mounted Svg.
 * Absolute position keeps it from taking room in the parent's layout.
 */
const e = StyleSheet.create({
  fuera: { position: 'absolute', left: -10_000, top: 0, pointerEvents: 'none' },
});
