import { type DestinoDelDinero, destinoDe, etiquetaDe } from '@/lib/fiscal/catalogos/formasDePago';

export interface PagoDelDocumento {
  payment_method: string | null;
  wompi_transaction_id: string | null;
}

export interface RelatoDelCobro {
  titulo: string;
  detalle: string;
  /** Goes on after the document's name and total. */
  como?: string;
}

const TITULOS: Record<DestinoDelDinero, string> = {
  caja: 'Cobro confirmado',
  credito: 'Venta a crédito',
  banco: 'Pago recibido',
  digital: 'Pago recibido',
  desconocido: 'Cobro registrado',
};

const COMO: Readonly<Record<string, string>> = {
  '01': 'cobrada a mano',
  '02': 'pagada con tarjeta',
  '03': 'pagada con tarjeta',
  '05': 'pagada por transferencia',
};

/** A longer one says nothing to a person. */
const LARGO_DE_LA_REFERENCIA = 22;

/** How a sale was paid, or null when no money stands against it. */
export function relatoDelCobro(pagos: readonly PagoDelDocumento[]): RelatoDelCobro | null {
  const [metodo, otro] = new Set(pagos.map((pago) => pago.payment_method?.trim() ?? ''));
  if (metodo === undefined) return null;
  if (otro !== undefined)
    return { titulo: 'Pago recibido', detalle: 'Pago dividido', como: 'pago dividido' };
  const referencia = pagos.find(
    ({ wompi_transaction_id: una }) => una && una.length <= LARGO_DE_LA_REFERENCIA,
  )?.wompi_transaction_id;
  return {
    titulo: TITULOS[destinoDe(metodo)],
    detalle: [etiquetaDe(metodo), referencia && `ref ${referencia}`].filter(Boolean).join(' · '),
    como: COMO[metodo],
  };
}
