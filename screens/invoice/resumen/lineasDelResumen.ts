import { etiquetaCorta, vaEnElPrecio } from '@/lib/fiscal/precios/tributos';
import { tiposDte } from '@/lib/fiscal/tiposDte';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import { round2 } from '@/lib/utils/dinero/round2';
import type { Borrador } from '@/stores/factura/borrador';
import { RESUMEN } from '../porTipo';

export interface LineaDelResumen {
  concepto: string;
  monto: number;
  /** How it counts in the total; 0 only informs. */
  signo: 1 | -1 | 0;
  clase?: 'resta' | 'gasto' | 'tributo';
}

const porciento = (tasa: number) => `${Math.round(tasa * 100)}%`;

const POR_CODIGO: Readonly<Record<string, { concepto: string; nota?: string }>> = {
  '22': {
    concepto: 'IVA Retenido 1% (GC):',
    nota: '* Retención IVA 1% conforme Art. 162 Código Tributario',
  },
  C4: { concepto: 'Retención IVA 13%:' },
  C9: { concepto: 'Otras retenciones IVA:' },
};

/** A retention is named after its code, when all its records have the same. */
function claseDeRetencion({ retention_items }: Borrador) {
  const [codigo, otro] = new Set(retention_items.map((una) => una.codigoRetencionMH));
  return (!otro && POR_CODIGO[codigo ?? '']) || { concepto: 'Total Retenido:' };
}

export const notaDelResumen = (borrador: Borrador): string =>
  claseDeRetencion(borrador).nota ?? RESUMEN[borrador.document_type].nota;

const tributos = ({ tributos_breakdown }: Borrador): LineaDelResumen[] =>
  tributos_breakdown.map(({ codigo, descripcion, monto }) => {
    const nombre = etiquetaCorta(codigo) ?? descripcion;
    return vaEnElPrecio(codigo)
      ? { concepto: `${nombre} (ya incluido):`, monto, signo: 0, clase: 'tributo' }
      : { concepto: `${nombre}:`, monto, signo: 1, clase: 'tributo' };
  });

function retenido(borrador: Borrador): LineaDelResumen[] {
  const { document_type: tipo, iva_retenido, rete_renta, renta_rate } = borrador;
  const resta = (concepto: string, monto: number): LineaDelResumen[] =>
    monto > 0 ? [{ concepto, monto, signo: -1, clase: 'resta' }] : [];
  return [
    ...resta(
      tipo === '07' ? claseDeRetencion(borrador).concepto : 'IVA Retenido 1% (GC):',
      iva_retenido,
    ),
    ...resta(`Retención Renta ${porciento(renta_rate || 0.1)}:`, rete_renta),
  ];
}

/**
 * What leads from the subtotal to the total, line by line, with the document's own figures: whoever
 * adds them up arrives at the total. (A retention's total is what it withholds.)
 */
export function lineasDelResumen(borrador: Borrador): LineaDelResumen[] {
  const { document_type: tipo, subtotal, iva, total, items, flete, seguro } = borrador;
  const textos = RESUMEN[tipo];
  // Where a document carries VAT, not all of its lines need to.
  const conExentas =
    ['conIva', 'masIva'].includes(tiposDte[tipo].precio) &&
    items.some(({ taxable }) => taxable === false);
  const lineas: LineaDelResumen[] = [
    {
      concepto: conExentas ? 'Ventas gravadas y exentas:' : textos.subtotal,
      monto: subtotal,
      signo: 1,
    },
  ];
  if (textos.iva)
    lineas.push({ concepto: textos.iva, monto: iva, signo: textos.ivaAparte ? 1 : 0 });
  lineas.push(...retenido(borrador));
  // Services don't travel: theirs stay out of the document.
  if (tipo === '11' && total > subtotal) {
    if (flete > 0) lineas.push({ concepto: 'Flete:', monto: flete, signo: 1, clase: 'gasto' });
    if (seguro > 0) lineas.push({ concepto: 'Seguro:', monto: seguro, signo: 1, clase: 'gasto' });
  }
  lineas.push(...tributos(borrador));

  if (tipo === '07') return lineas;
  const resto = round2(total - lineas.reduce((suma, { monto, signo }) => suma + monto * signo, 0));
  if (resto > 0) lineas.push({ concepto: 'Propina:', monto: resto, signo: 1, clase: 'gasto' });
  if (resto < 0) lineas.push({ concepto: 'Descuento:', monto: -resto, signo: -1, clase: 'resta' });
  return lineas;
}

const MARCAS = { '1': '▲ ', '-1': '▼ ', '0': '' } as const;

/** As the card shows it: "▼ IVA Retenido 1% (GC):", "-$1.00". */
export const escribirLinea = ({ concepto, monto, signo, clase }: LineaDelResumen) =>
  clase && signo
    ? { concepto: MARCAS[signo] + concepto, monto: (signo > 0 ? '+' : '-') + formatCurrency(monto) }
    : { concepto, monto: formatCurrency(monto) };
