/** How a notice looks. */
export const EJEMPLO = {
  titulo: 'Carlos marcó entrada',
  detalle: '8:02 a. m. · Sucursal Centro',
};
