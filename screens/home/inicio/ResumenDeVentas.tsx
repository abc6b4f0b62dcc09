/*
 * Shows the day's total with its change since yesterday, the number of sales, the drafts and a
 * split by kind of receipt. Everything is derived from ventas during the render, and the figure's
 * size is computed from its text and the window's width before drawing. While ventas is null the
 * same layout stands with a dash and a sentence, so the block keeps its place when the numbers
 * arrive.
 */
import { StyleSheet, Text, useWindowDimensions, View } from 'react-native';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import { round2 } from '@/lib/utils/dinero/round2';
import { contar } from '@/lib/utils/texto/contar';
import type { VentasDeHoy } from '@/lib/ventas/resumirVentas';
import { Icono } from '@/ui';
import { FAMILIA } from '@/ui/familia';
import { app, medidas, partirMonto, tabular } from '@/ui/tokens';
import { cambioDesdeAyer } from '../reglas/cambioDesdeAyer';

/**
 * The flag fallo matters just while ventas is null: it chooses between saying that the reading
 * failed and that it is still going on.
 */
interface Props {
  ventas: VentasDeHoy | null;
  fallo: boolean;
}

/** Today's sales at a glance. What nobody knows is a dash, never a zero. */
export function ResumenDeVentas({ ventas, fallo }: Props) {
  const { width } = useWindowDimensions();
  // The absolute value is split because the sign is drawn apart, in the smaller letters before the
  // figure, and spoken as "menos".
  const { entero, decimales } = ventas
    ? partirMonto(Math.abs(ventas.total))
    : { entero: '—', decimales: '' };
  const negativo = !!ventas && ventas.total < 0;
  // The same room that the column in Heroe leaves: the window or the widest column, less a margin
  // on both sides.
  const cifra = tamanoDeCifra(entero, Math.min(width, medidas.columna) - 2 * medidas.margen);
  const cuantas = ventas && contar(ventas.count, 'venta', 'ventas');
  // What neither invoices nor simplified receipts account for: a total of 100 with 70 in dtes and
  // 20 in simplificadas leaves 10. It is rounded because subtracting decimals can leave a tiny
  // remainder above zero, which would bring up a line for $0.00. A result of zero or less shows no
  // such line.
  const sinComprobante = ventas ? round2(ventas.total - ventas.dtes - ventas.simplificadas) : 0;
  // Null without sales, and the pill is then left out; the same holds when cambioDesdeAyer returns
  // nothing to show.
  const cambio = ventas && cambioDesdeAyer(ventas.total, ventas.yesterday);
  const sinNada = fallo ? 'No pudimos leer tus ventas' : 'Leyendo tus ventas…';
  return (
    <View
      accessible
      accessibilityRole="summary"
      accessibilityLabel={`Ventas de hoy: ${ventas ? `${negativo ? 'menos ' : ''}${entero}${decimales} dólares en ${cuantas}` : sinNada}`}
      style={e.resumen}
    >
      <Text style={e.sobre}>VENTAS DE HOY</Text>
      <Text numberOfLines={1} allowFontScaling={false} style={[e.monto, { fontSize: cifra }]}>
        <Text style={[e.menor, { fontSize: cifra / 2 }]}>{negativo ? '−$ ' : '$ '}</Text>
        {entero}
        <Text style={[e.menor, { fontSize: cifra / 2 }]}>{decimales}</Text>
      </Text>

      <View style={e.linea}>
        {cambio && (
          <View style={[e.cambio, !cambio.sube && e.cambioAbajo]}>
            <View style={!cambio.sube && e.deCabeza}>
              <Icono
                nombre="tendencia"
                tamano={14}
                color={cambio.sube ? app.blanco : ROJO}
                grosor="grueso"
              />
            </View>
            <Text style={[e.textoCambio, !cambio.sube && e.textoAbajo]}>{cambio.texto}</Text>
          </View>
        )}
        <Text style={e.texto}>
          {!ventas
            ? sinNada
            : ventas.count > 0
              ? cuantas
              : negativo
                ? 'Aún no hay ventas, sólo notas de crédito.'
                : 'Aún no hay ventas. Tu primera aparece aquí.'}
        </Text>
      </View>

      {!!ventas?.borradores && (
        <View style={e.linea}>
          <Icono nombre="hoja" tamano={15} color={TENUE} />
          <Text style={e.texto}>
            {`${contar(ventas.borradores, 'borrador', 'borradores')} · sin enviar a Hacienda`}
          </Text>
        </View>
      )}
      {!!ventas && (ventas.simplificadas > 0 || sinComprobante > 0) && (
        <View style={[e.linea, e.partes]}>
          <Parte color={app.blanco} texto={`Facturas ${formatCurrency(ventas.dtes)}`} />
          {ventas.simplificadas > 0 && (
            <Parte
              color="#C8F56E"
              texto={`Simplificadas ${formatCurrency(ventas.simplificadas)}`}
            />
          )}
          {sinComprobante > 0 && (
            <Parte color={ROJO} texto={`Sin comprobante ${formatCurrency(sinComprobante)}`} />
          )}
        </View>
      )}
    </View>
  );
}

const Parte = ({ color, texto }: { color: string; texto: string }) => (
  <View style={e.parte}>
    <View style={[e.punto, { backgroundColor: color }]} />
    <Text style={e.texto}>{texto}</Text>
  </View>
);

/**
 * The size for short amounts and the ceiling for the rest.
 */
const GRANDE = 68;

/**
 * The figure's size so that the whole amount fits, known before anything is drawn. The sign and the
 * cents are half as large and together as wide as two digits. Larger letters would cut it off.
 */
function tamanoDeCifra(entero: string, ancho: number): number {
  // Commas are counted apart because they are much narrower than digits.
  const comas = entero.split(',').length - 1;
  // The width in units of the font size: 0.6 for a digit, 0.25 for a comma, and two digits more
  // for sign and cents. '1,234,567' has 7 digits and 2 commas, so 9 × 0.6 + 2 × 0.25 = 5.9.
  const anchoDeUno = (entero.length - comas + 2) * 0.6 + comas * 0.25;
  // With 350 points of room that amount gets floor(350 / 5.9) = 59, while '125' would allow 116
  // and stays at 68. Rounding down keeps the estimate within the room. The Text switches font
  // scaling off, since the phone's text size would undo this sum.
  return Math.min(GRANDE, Math.floor(ancho / anchoDeUno));
}

const TENUE = 'rgba(255,255,255,0.78)';
const ROJO = '#FFC2BC';

/**
 * The minimum height of linea exceeds the 26 of the change pill, so the line is equally high with
 * or without it. deCabeza mirrors the rising icon from top to bottom, which makes one drawing
 * serve for a fall as well.
 */
const e = StyleSheet.create({
  resumen: { alignItems: 'center', marginTop: 30 },
  sobre: {
    fontFamily: FAMILIA.sansFuerte,
    fontSize: 12,
    lineHeight: 16,
    letterSpacing: 1.6,
    color: TENUE,
  },
  // As high for a long amount, which is smaller, as for a short one.
  monto: {
    height: 80,
    lineHeight: 80,
    fontFamily: FAMILIA.sansFuerte,
    letterSpacing: -1.5,
    color: app.blanco,
    ...tabular,
  },
  menor: { fontFamily: FAMILIA.sansMedia, letterSpacing: -0.5, color: TENUE },
  linea: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 8,
    minHeight: 28,
  },
  partes: { columnGap: 16 },
  parte: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  punto: { width: 7, height: 7, borderRadius: 4 },
  texto: {
    flexShrink: 1,
    fontFamily: FAMILIA.sans,
    fontSize: 14,
    lineHeight: 19,
    textAlign: 'center',
    color: TENUE,
    ...tabular,
  },
  cambio: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 5,
    height: 26,
    paddingHorizontal: 10,
    borderRadius: 13,
    backgroundColor: 'rgba(255,255,255,0.16)',
  },
  cambioAbajo: { backgroundColor: 'rgba(248,113,113,0.24)' },
  deCabeza: { transform: [{ scaleY: -1 }] },
  textoCambio: {
    fontFamily: FAMILIA.sansFuerte,
    fontSize: 12.5,
    lineHeight: 16,
    color: app.blanco,
    ...tabular,
  },
  textoAbajo: { color: ROJO },
});
