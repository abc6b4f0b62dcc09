/** How a sale is paid for, by the codes that its document states. */
export const CONDICIONES_DE_PAGO: Readonly<Record<number, string>> = {
  1: 'Contado',
  2: 'Crédito',
  3: 'Otro',
};
