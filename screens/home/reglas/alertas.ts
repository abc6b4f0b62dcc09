import {
  contingenciaTransmitState,
  eoeDeadlineForPreviousMonth,
  informeTecnicoState,
} from '@/lib/fiscal/plazos';
import { type Mes, mesDeHoy, nombreDelMes, otroMes } from '@/lib/utils/fechas/mes';

/** The open contingency as it was read. */
export interface ContingenciaAbierta {
  start_time: string;
  status: string | null;
  sello_recibido_at: string | null;
  /** Documents of it still wait for the authority. */
  hayPendientes: boolean;
}

export type AlertaDeContingencia =
  | { kind: 'transmit_overdue'; deadline: Date }
  | { kind: 'transmit'; deadline: Date; hoursLeft: number; urgent: boolean }
  | { kind: 'informe'; daysActive: number };

/** What the business owes the authority for an open contingency; the documents come first. */
export function alertaDeContingencia(
  abierta: ContingenciaAbierta | null,
  ahora: Date,
): AlertaDeContingencia | null {
  if (!abierta) return null;
  const { deadline, hoursLeft, overdue, urgent } = contingenciaTransmitState(
    abierta.sello_recibido_at,
    abierta.hayPendientes,
    ahora,
  );
  if (deadline && overdue) return { kind: 'transmit_overdue', deadline };
  if (deadline && abierta.hayPendientes) return { kind: 'transmit', deadline, hoursLeft, urgent };
  const { daysActive, required } = informeTecnicoState(
    abierta.start_time,
    abierta.status !== 'closed',
    ahora,
  );
  return required ? { kind: 'informe', daysActive } : null;
}

/** How a business with a register of its own stands with its ranges and its monthly declaration. */
export interface EstadoDeCaja {
  tieneRangos: boolean;
  /** Month that was looked at, "YYYY-MM", and whether it has sales that nobody has declared. */
  mes: string;
  porDeclarar: boolean;
  /** What it declares are a register's tickets, not simplified invoices. */
  deRegistradora?: boolean;
}

export type AlertaDeCaja =
  | { kind: 'configure' }
  | {
      kind: 'eoe';
      daysLeft: number;
      deadline: Date;
      prevMonthLabel: string;
      deRegistradora?: boolean;
    };

/** The month before the present one, as El Salvador counts it. */
export const mesPasado = (ahora: Date): Mes => otroMes(mesDeHoy(ahora), -1);

export function alertaDeCaja(caja: EstadoDeCaja | null, ahora: Date): AlertaDeCaja | null {
  if (!caja) return null;
  if (!caja.tieneRangos) return { kind: 'configure' };
  const { inWindow, businessDaysLeft, deadline } = eoeDeadlineForPreviousMonth(ahora);
  if (!inWindow || !caja.porDeclarar || caja.mes !== mesPasado(ahora)) return null;
  const prevMonthLabel = nombreDelMes(caja.mes);
  return {
    kind: 'eoe',
    daysLeft: businessDaysLeft,
    deadline,
    prevMonthLabel,
    deRegistradora: caja.deRegistradora,
  };
}
