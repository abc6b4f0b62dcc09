/** A browser gets the newest version with its page. */
export const AvisoDeActualizacion = () => null;
