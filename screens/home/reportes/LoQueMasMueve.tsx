/*
 * Ranks what sells most along one of four dimensions, chosen with a segmented control. Each
 * dimension knows how to turn its part of the report into the same kind of row, so the component
 * draws them all alike. The choice is held by the parent and comes back as an index into
 * DIMENSIONES.
 */
import { StyleSheet, Text, View } from 'react-native';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import { contar } from '@/lib/utils/texto/contar';
import { Chico, Medidor, Segmento } from '@/ui';
import { app, letra, TINTE } from '@/ui/tokens';
import { Leido, Titulo } from './Bloque';
import type { Resto } from './useReporte';

type Puesto = [nombre: string, monto: number, nota: string];

interface Dimension {
  etiqueta: string;
  color: string;
  /**
   * Undefined means still being read and null means failed, the same code that Leido expects.
   */
  puestos: (resto: Resto) => Puesto[] | null | undefined;
}

const documentos = (cuantos: number) => contar(cuantos, 'documento', 'documentos');

/** Keeps "still being read" and "failed" as they are. */
const de = <T,>(filas: T[] | null | undefined, puesto: (fila: T) => Puesto) =>
  filas === null ? null : filas?.map(puesto);

/**
 * The tuple type promises at least one entry, which lets DIMENSIONES[0] serve as a fallback
 * without a check for undefined.
 */
const DIMENSIONES: [Dimension, ...Dimension[]] = [
  {
    etiqueta: 'Productos',
    color: app.menta,
    // Null is passed on by hand because vendido?.productos would turn it into undefined, and a
    // failed read would then look like one that never ends.
    puestos: ({ vendido }) =>
      de(vendido === null ? null : vendido?.productos, (p) => [
        p.product_name,
        p.total_revenue,
        contar(p.quantity_sold, 'vendido', 'vendidos'),
      ]),
  },
  {
    etiqueta: 'Clientes',
    color: app.azul,
    // A client without a name is listed as "Consumidor final", and missing totals count as zero.
    puestos: ({ bloques }) =>
      de(bloques?.clientes, (c) => [
        c.client_name || 'Consumidor final',
        c.total_revenue ?? 0,
        documentos(c.invoice_count ?? 0),
      ]),
  },
  {
    etiqueta: 'Lugares',
    color: TINTE.violeta.texto,
    puestos: ({ bloques }) =>
      de(bloques?.lugares, (l) => [l.nombre, l.ventas, documentos(l.documentos)]),
  },
  {
    etiqueta: 'Equipo',
    color: TINTE.naranja.texto,
    puestos: ({ bloques }) =>
      de(bloques?.vendedores, (v) => [
        v.nombre,
        v.ventas,
        `${documentos(v.documentos)} · ${v.pct_of_total}% del total`,
      ]),
  },
];

/**
 * The value of each option is its position, so reordering DIMENSIONES changes what a given elegida
 * stands for.
 */
const OPCIONES = DIMENSIONES.map(({ etiqueta }, valor) => ({ valor, etiqueta }));

interface Props {
  resto: Resto;
  elegida: number;
  alElegir: (dimension: number) => void;
}

/** The ranking by products, clients, places or sellers. */
export function LoQueMasMueve({ resto, elegida, alElegir }: Props) {
  // An index out of range falls back to products.
  const { color, puestos } = DIMENSIONES[elegida] ?? DIMENSIONES[0];
  return (
    <>
      <Titulo titulo="Lo que más mueve" />
      <Segmento
        apretado
        etiqueta="Ver lo que más vende por"
        opciones={OPCIONES}
        valor={elegida}
        alCambiar={alElegir}
        style={e.puesto}
      />
      <Leido datos={puestos(resto)} vacio="Sin datos en este período.">
        {(todos) => {
          // Bars are relative to the largest amount: with 200 and 50 they fill 1 and 0.25. The
          // list is not empty here, since Leido shows the vacio text in that case; a top of zero
          // would divide by zero, so the bars then stay at 0.
          const mayor = Math.max(...todos.map(([, monto]) => monto));
          return todos.map(([nombre, monto, nota], i) => (
            <View key={i} style={[e.puesto, e.barra]}>
              <View style={e.renglon}>
                <Text numberOfLines={1} style={[letra.cuerpo, e.nombre]}>
                  {nombre}
                </Text>
                <Text style={letra.monto}>{formatCurrency(monto)}</Text>
              </View>
              <Medidor alto={5} color={color} avance={mayor > 0 ? monto / mayor : 0} />
              <Chico>{nota}</Chico>
            </View>
          ));
        }}
      </Leido>
    </>
  );
}

const e = StyleSheet.create({
  puesto: { marginBottom: 14 },
  barra: { gap: 6 },
  renglon: { flexDirection: 'row', alignItems: 'baseline', gap: 12 },
  nombre: { flex: 1 },
});
