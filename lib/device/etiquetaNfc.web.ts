/**
 * Gives a browser the answers of a phone without tag support.
 */
export const hayEtiquetaNfc = (): boolean => false;

export const abrirEtiquetaNfc = async (): Promise<null> => null;
