/*
 * Gives a simplified invoice the same readable form as the electronic documents, so that whatever
 * prints one can print the other. `representarFsv` fills the structure directly, without `FORMAS`,
 * because there is a single layout, and reuses `parte` and the sum builders. There is no look-up
 * link, and the only notice it can carry is that of an annulment.
 */
import { etiquetaDe } from '@/lib/fiscal/catalogos/formasDePago';
import type { DocumentoFSV } from '@/lib/fiscal/documentos/documentoFSV';
import { round2 } from '@/lib/utils/dinero/round2';
import { diaSV } from '@/lib/utils/fechas/diaSV';
import { diaEnPalabras, horaSV } from '@/lib/utils/fechas/fechaEnPalabras';
import { conDecimales, datos, monto, parcial, suma } from './lectura';
import { parte } from './partes';
import type { Representacion } from './Representacion';

/** A simplified invoice with the range that its number comes from. */
export interface FsvGuardada {
  correlativo: number;
  serie: string | null;
  fecha_sv: string;
  created_at: string;
  documento: DocumentoFSV;
  /**
   * Alone decides whether the invoice counts as annulled; a reason without this time is not shown.
   */
  anulado_at: string | null;
  anulado_motivo: string | null;
  commercial_name: string | null;
  resolucion: string | null;
  /**
   * Only `rango_hasta` is tested before both ends are printed, so the two must be filled or null
   * together.
   */
  rango_desde: number | null;
  rango_hasta: number | null;
}

/**
 * Series "A" and number 15 give "A-15"; without a series it is just "15".
 */
export const numeroDeFsv = ({ serie, correlativo }: Pick<FsvGuardada, 'serie' | 'correlativo'>) =>
  serie ? `${serie}-${correlativo}` : String(correlativo);

export function representarFsv(fila: FsvGuardada): Representacion {
  const { documento, anulado_at, anulado_motivo, rango_desde, rango_hasta } = fila;
  // The issuer here has its address as one text and its activity under another name. Both are
  // renamed for `parte`, with `direccion` set to null so that the text is taken from
  // `complemento`.
  const { emisor, items, totales, metodoPago, cliente } = documento;
  const dia = diaEnPalabras(fila.fecha_sv);
  // A sale that was noted later has a day and no hour.
  const hora = diaSV(fila.created_at) === fila.fecha_sv ? `, ${horaSV(fila.created_at)}` : '';
  // The amount of each line is worked out here and rounded before it is formatted, since 3 × 0.1
  // gives 0.30000000000000004 in floating point. The sums and the total are the stored ones and
  // are not recomputed from the lines.
  return {
    titulo: 'Factura Simplificada',
    marca: fila.commercial_name || emisor.nombre,
    aviso: anulado_at
      ? {
          clase: 'anulado',
          marca: 'ANULADA',
          titulo: `Anulada el ${diaEnPalabras(diaSV(anulado_at))}`,
          texto: anulado_motivo ?? 'Este comprobante ya no tiene validez.',
        }
      : null,
    // Its number is authorised, and declared, in either environment.
    dePrueba: false,
    identificacion: datos(
      ['Número', numeroDeFsv(fila)],
      ['Fecha', `${dia}${hora}`],
      ['Resolución', fila.resolucion ?? ''],
      ['Rango autorizado', rango_hasta === null ? '' : `${rango_desde} al ${rango_hasta}`],
    ),
    emisor: parte('Emisor', {
      ...emisor,
      descActividad: emisor.actividad,
      complemento: emisor.direccion,
      direccion: null,
    }),
    receptor: {
      papel: 'Cliente',
      nombre: cliente?.nombre?.trim() || 'Consumidor final',
      datos: [],
    },
    secciones: [],
    detalle: {
      columnas: [
        { titulo: 'Cant.', clase: 'cifra', que: 'cantidad' },
        { titulo: 'Descripción', clase: 'descripcion' },
        { titulo: 'Precio', clase: 'cifra', que: 'precio' },
        { titulo: 'Importe', clase: 'cifra' },
      ],
      filas: items.map(({ cantidad, descripcion, precioUnitario }) => [
        conDecimales(cantidad, 0),
        descripcion,
        monto(precioUnitario),
        monto(round2(cantidad * precioUnitario)),
      ]),
      pie: null,
    },
    sumas: [parcial('Ventas gravadas', totales.gravada), suma('IVA incluido', totales.iva)],
    total: suma('Total', totales.total),
    notas: datos(['Forma de pago', metodoPago ? etiquetaDe(metodoPago) : '']),
    consulta: null,
  };
}
