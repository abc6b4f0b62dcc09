/** A phone reads barcodes by itself. */
export const prepararLector = async (): Promise<void> => {};

/** The text of a code as it is printed under it. */
export const textoDelCodigo = ({ data }: { type: string; data: string }): string => data;
