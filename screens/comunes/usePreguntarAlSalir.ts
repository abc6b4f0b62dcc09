import { useAvisoAlCerrar } from '@/lib/hooks/useAvisoAlCerrar';
import { CAMBIOS_SIN_GUARDAR, preguntarSiDescarta } from './preguntarSiDescarta';
import { useAntesDeSalir } from './useAntesDeSalir';

/** Asks before a screen with unsaved input closes; the browser asks too before it reloads. */
export function usePreguntarAlSalir(pendiente: boolean, pregunta = CAMBIOS_SIN_GUARDAR): void {
  useAntesDeSalir(pendiente, (salir) => preguntarSiDescarta(salir, pregunta));
  useAvisoAlCerrar(pendiente);
}
