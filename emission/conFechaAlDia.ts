import { yaExiste } from '@/lib/api/respuestas';

/** Its number is that of a document from before the year turned. */
const esDeAyer = (error: unknown): boolean => {
  const causa = (error as Error | null)?.cause ?? error;
  return yaExiste(causa) && (causa as Error).message.includes('dtes_numero');
};

/**
 * Makes and stores a document; once more, with the hour as it is then, when the day has turned on the way
 * and the backend won't have it under the earlier date.
 */
export const conFechaAlDia = <T>(guardar: (otraVez: boolean) => Promise<T>): Promise<T> =>
  guardar(false).catch((error) => {
    if (!esDeAyer(error)) throw error;
    return guardar(true);
  });
