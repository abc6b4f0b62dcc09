import type { ReactNode } from 'react';
import { View } from 'react-native';
import { type DetalleDte, tiposDte } from '@/lib/fiscal/tiposDte';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import { escribirFecha } from '@/lib/utils/fechas/fechaEscrita';
import type { Borrador } from '@/stores/factura/borrador';
import { Fila, Grupo } from '@/ui';
import { cuantosLista } from '../resumen/cuantosLista';
import { ItemRow } from '../resumen/ItemRow';
import { CabezaDeTarjeta } from './CabezaDeTarjeta';
import { type Dato, dichos } from './datosPorRevisar';
import { TarjetaDeDatos } from './TarjetaDeDatos';

interface Listado {
  titulo: string;
  filas: (borrador: Borrador) => ReactNode;
}

const LISTADOS: Record<Exclude<DetalleDte, 'liquidacion'>, Listado> = {
  articulos: {
    titulo: 'Productos/Servicios',
    filas: ({ items }) => items.map((item) => <ItemRow key={item.id} item={item} readonly />),
  },
  retenciones: {
    titulo: 'Retenciones',
    filas: ({ retention_items }) =>
      retention_items.map(({ numDocumento, descripcion, ivaRetenido }, i) => (
        <Fila
          key={`${i}-${numDocumento}`}
          titulo={descripcion || 'Retención'}
          detalle={`Total: ${formatCurrency(ivaRetenido)}`}
        />
      )),
  },
  liquidados: {
    titulo: 'Documentos liquidados',
    filas: ({ lc_items }) =>
      lc_items.map((uno) => (
        <Fila
          key={uno.id}
          titulo={`Doc: ${uno.numeroDocumento}`}
          detalle={`IVA: ${formatCurrency(uno.ivaItem ?? 0)}`}
          monto={formatCurrency(
            (uno.ventaGravada ?? 0) +
              (uno.ventaExenta ?? 0) +
              (uno.ventaNoSuj ?? 0) +
              (uno.exportaciones ?? 0),
          )}
        />
      )),
  },
};

const periodo = ({ dcl_summary: liquidacion }: Borrador): Dato[] =>
  dichos([
    ['Documentos:', liquidacion?.cantidadDoc ? `${liquidacion.cantidadDoc} documentos` : null],
    ['Desde:', escribirFecha(liquidacion?.periodoLiquidacionFechaInicio)],
    ['Hasta:', escribirFecha(liquidacion?.periodoLiquidacionFechaFin)],
  ]);

interface Props {
  borrador: Borrador;
  /** Left out when the lines may no longer change. */
  alEditar?: () => void;
}

/** What the document lists. */
export function LineasPorRevisar({ borrador, alEditar }: Props) {
  const edicion = alEditar && { etiqueta: 'Editar los productos', alEditar };
  const { detalle } = tiposDte[borrador.document_type];
  if (detalle === 'liquidacion')
    return (
      <TarjetaDeDatos titulo="Período Liquidado" datos={periodo(borrador)} edicion={edicion} />
    );
  const { titulo, filas } = LISTADOS[detalle];
  return (
    <View>
      <CabezaDeTarjeta titulo={`${titulo} (${cuantosLista(borrador)})`} edicion={edicion} />
      <Grupo sangria={66}>{filas(borrador)}</Grupo>
    </View>
  );
}
