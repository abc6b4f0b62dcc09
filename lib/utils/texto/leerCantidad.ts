const CON_COMA_DE_MILES = /^[1-9]\d{0,2}(,\d{3})+(\.\d*)?$/;
const CON_PUNTO_DE_MILES = /^[1-9]\d{0,2}(\.\d{3})+,\d*$/;

/**
 * A quantity as it was typed; null for what is no number. A comma marks thousands only where
 * thousands can stand: "1,500" is 1500, "0,500" and "1,5" are fractions.
 */
export function leerCantidad(texto: string): number | null {
  const escrito = texto.trim();
  const miles = CON_COMA_DE_MILES.test(escrito) ? ',' : CON_PUNTO_DE_MILES.test(escrito) ? '.' : '';
  const llano = escrito.replaceAll(miles, '').replace(',', '.');
  return /^(\d+\.?\d*|\.\d+)$/.test(llano) ? Number(llano) : null;
}
