import { mensajeDe } from '@/lib/api/respuestas';

/** How a delivery ended; `error` is a sentence for the person. */
export type Resultado<T = object> = ({ success: true } & T) | { success: false; error: string };

/** Runs a step of a delivery. Its failure becomes the result's, so nothing reaches the caller as a throw. */
export async function resultadoDe<T extends object>(
  siFalla: string,
  hacer: () => Promise<T>,
): Promise<Resultado<T>> {
  try {
    return { success: true, ...(await hacer()) };
  } catch (error) {
    console.warn(siFalla, error);
    return { success: false, error: mensajeDe(error, siFalla) };
  }
}
