import { yaExiste } from '@/lib/api/respuestas';

/** Its number is one of before the year turned, or it would be handed over under an earlier date. */
const esDeAyer = (error: unknown): boolean => {
  const causa = (error as Error | null)?.cause ?? error;
  const { message = '' } = (causa ?? {}) as Partial<Error>;
  return (
    (yaExiste(causa) && message.includes('dtes_numero')) ||
    message.startsWith('Lo que se entrega sin sello lleva la fecha de hoy')
  );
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
