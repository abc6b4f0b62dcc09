interface Pago {
  id?: string;
  venta_id?: string | null;
  fsv_documento_id?: string | null;
}

/** Payments without a tax document, sale by sale: the parts of a split one are one sale. */
export function porVenta<P extends Pago>(pagos: readonly P[]): P[][] {
  const ventas = new Map<unknown, P[]>();
  for (const pago of pagos) {
    const venta = pago.fsv_documento_id ?? pago.venta_id ?? pago.id ?? pago;
    if (!ventas.get(venta)?.push(pago)) ventas.set(venta, [pago]);
  }
  return [...ventas.values()];
}
