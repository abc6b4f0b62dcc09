/*
 * Answers null in place of the notice service, so callers need a branch for its absence.
 */
import type { ServicioDeAvisos } from './notificaciones';

export const servicioDeAvisos = async (): Promise<ServicioDeAvisos | null> => null;
