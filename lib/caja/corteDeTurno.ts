/** A cashier's cut as the backend adds it up, before it is made and in it. */
export type CifrasDelTurno = Record<
  'efectivo' | 'tarjeta' | 'transferencia' | 'ventas_total' | 'retiros' | 'cantidad',
  number
> & {
  /** The share of the cash whose sale was voided since. */
  anulado: number;
  /** Since when it counts: their last cut of the day, or their shift or first sale. */
  desde: string;
};
