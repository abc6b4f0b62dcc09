/** A browser always runs the newest version. */
export const AvisoDeActualizacion = () => null;
