import { entorno } from '../entorno';

/** The page that shows a document to whoever holds its token. */
export const enlaceDelRecibo = (token: string): string => `${entorno().ajustes.webHost}/r/${token}`;
