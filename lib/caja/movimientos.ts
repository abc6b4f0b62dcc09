/** Rows of `payments` that move money in the drawer without a sale: float, a shift's cut, withdrawal. */
export const MOVIMIENTOS_DE_CAJA = ['fondo_inicial', 'corte_caja', 'retiro'] as const;

/** The same as a list for `.not('payment_method', 'in', …)`. */
export const LISTA_DE_MOVIMIENTOS = `(${MOVIMIENTOS_DE_CAJA.join(',')})`;

export const esMovimientoDeCaja = (metodo: unknown): boolean =>
  (MOVIMIENTOS_DE_CAJA as readonly unknown[]).includes(metodo);
