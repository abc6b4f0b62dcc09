/** A good with this many units or fewer is running out. */
export const POCO_STOCK = 5;

interface ConExistencias {
  type: string | null;
  stock: number | null;
}

/** Only goods are counted. */
export const seAcaba = ({ type, stock }: ConExistencias): boolean =>
  type === 'B' && (stock ?? 0) > 0 && (stock ?? 0) <= POCO_STOCK;
