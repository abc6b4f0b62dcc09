import { olvidarVistas } from '@/lib/db/vistas';
import { alertService } from '@/lib/device/alertService';

/**
 * What the app holds in memory for a person must not outlive the sign-out: the next one starts from
 * empty stores. Every store made with `crearTienda` is emptied here by itself; a cache outside a
 * store names its own step with `alVaciarLaMemoria`.
 */
const pasos = new Set<() => void>([olvidarVistas, () => alertService.retirar()]);

/** Adds a step to the wipe. Steps are shielded from each other and run in one go. */
export const alVaciarLaMemoria = (paso: () => void): void => void pasos.add(paso);

let turno = 0;

/** Answers whether the memory is still the one that the caller began with. */
export function mismaMemoria(): () => boolean {
  const mio = turno;
  return () => mio === turno;
}

/**
 * A store's `set` for one action: it falls silent once the memory has been wiped, so that an answer
 * that was under way does not bring the last person's data back. Take it when the action begins.
 */
export function publicadorDe<T>(set: (parcial: Partial<T>) => void): (parcial: Partial<T>) => void {
  const sigue = mismaMemoria();
  return (parcial) => {
    if (sigue()) set(parcial);
  };
}

export function vaciarLaMemoria(): void {
  turno += 1;
  for (const paso of pasos) {
    try {
      paso();
    } catch (error) {
      console.warn('No se vació una parte de la memoria:', error);
    }
  }
}
