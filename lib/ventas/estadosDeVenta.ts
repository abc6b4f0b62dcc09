/** A document handed over in contingency is sold, though its seal comes later. */
export const ESTADOS_DE_VENTA = ['accepted', 'transitorio'] as const;

/** The phone's own store says "aceptado", in either case. */
export function esVenta(status: unknown): boolean {
  const estado = String(status ?? '').toLowerCase();
  return estado === 'aceptado' || (ESTADOS_DE_VENTA as readonly string[]).includes(estado);
}
