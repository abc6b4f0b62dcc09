/** In a browser the check is shown by the vendor's own widget. */
export const HojaDeVerificacion = () => null;
