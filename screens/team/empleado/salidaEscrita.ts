import { TURNO_MAS_LARGO_MS } from '@/lib/planilla/turnoEnCurso';
import { HORA_ILEGIBLE, minutosDelReloj } from '../horarios/reglas/turnos';

/** The first time after a clock-in that the clock showed `hora`, or why that can't be its end. */
export function salidaEscrita(
  clock_in: string,
  hora: string,
  ahora: Date,
): { salida: Date } | { reparo: string } {
  const minutos = minutosDelReloj(hora);
  if (minutos === null) return { reparo: HORA_ILEGIBLE };
  const entrada = new Date(clock_in);
  const salida = new Date(entrada);
  salida.setHours(0, minutos, 59, 999);
  if (salida < entrada) salida.setDate(salida.getDate() + 1);
  salida.setSeconds(0, 0);
  // The same minute as the clock-in.
  const [desde, hasta] = [entrada.getTime(), Math.max(salida.getTime(), entrada.getTime())];
  if (hasta > ahora.getTime()) return { reparo: 'Esa hora todavía no llega.' };
  if (hasta - desde > TURNO_MAS_LARGO_MS)
    return { reparo: 'Un turno dura 16 horas como mucho. Revisa la hora.' };
  return { salida: new Date(hasta) };
}
