/*
 * Checks the two alert rules against a fixed clock, one table for contingencies and one for the
 * register. A row overrides a few fields of a valid base object and names the alert it expects.
 * Objects are matched partially, so a row states just the fields it cares about, while null
 * demands that there be no alert.
 */
import { expect, test } from 'vitest';
import {
  alertaDeCaja,
  alertaDeContingencia,
  type ContingenciaAbierta,
  type EstadoDeCaja,
} from './alertas';

const AHORA = new Date('2026-12-11T18:00:00Z');
/**
 * An instant so many hours before AHORA: hace(10) is 08:00 UTC of the same day.
 */
const hace = (horas: number) => new Date(AHORA.getTime() - horas * 3_600_000).toISOString();

const abierta = (cambios: Partial<ContingenciaAbierta>): ContingenciaAbierta => ({
  start_time: hace(1),
  status: null,
  sello_recibido_at: null,
  hayPendientes: true,
  ...cambios,
});

// The rows pin the limits. After the seal there are 72 hours: 10 gone leave 62, 70 leave 2 and are
// urgent, 73 are overdue. Without a seal the report falls due at 96 hours, 4 days, and not yet at
// 95.
test.each<[string, Partial<ContingenciaAbierta>, object | null]>([
  ['just begun', {}, null],
  [
    'reported 10 hours ago',
    { sello_recibido_at: hace(10) },
    { kind: 'transmit', hoursLeft: 62, urgent: false },
  ],
  [
    'reported 70 hours ago',
    { sello_recibido_at: hace(70) },
    { kind: 'transmit', hoursLeft: 2, urgent: true },
  ],
  ['reported 73 hours ago', { sello_recibido_at: hace(73) }, { kind: 'transmit_overdue' }],
  ['open for 4 days', { start_time: hace(96) }, { kind: 'informe', daysActive: 4 }],
  ['open for 3 days and 23 hours', { start_time: hace(95) }, null],
  [
    'with everything handed in',
    { start_time: hace(120), sello_recibido_at: hace(100), hayPendientes: false },
    { kind: 'informe', daysActive: 5 },
  ],
  ['closed without an end', { start_time: hace(120), status: 'closed' }, null],
])('a contingency %s', (_, cambios, alerta) => {
  const resultado = alertaDeContingencia(abierta(cambios), AHORA);
  if (alerta) expect(resultado).toMatchObject(alerta);
  else expect(resultado).toBeNull();
});

const caja: EstadoDeCaja = { tieneRangos: true, mes: '2026-11', porDeclarar: true };

// 11 December 2026 is a Friday and the 14th a Monday, so 2 days left and then 1 fit a count that
// passes over the weekend.
test.each<[string, Partial<EstadoDeCaja>, string, object | null]>([
  ['without a range', { tieneRangos: false }, '2026-12-26', { kind: 'configure' }],
  ['with nothing to declare', { porDeclarar: false }, '2026-12-11', null],
  [
    'with a month to declare',
    {},
    '2026-12-11',
    { kind: 'eoe', daysLeft: 2, prevMonthLabel: 'noviembre' },
  ],
  ['on the last day', {}, '2026-12-14', { kind: 'eoe', daysLeft: 1 }],
  ['a day later', {}, '2026-12-15', null],
  ['in January', { mes: '2026-12' }, '2027-01-04', { kind: 'eoe', prevMonthLabel: 'diciembre' }],
  ['last looked at a month ago', { mes: '2026-10' }, '2026-12-11', null],
])('the register %s', (_, cambios, dia, alerta) => {
  const resultado = alertaDeCaja({ ...caja, ...cambios }, new Date(`${dia}T18:00:00Z`));
  if (alerta) expect(resultado).toMatchObject(alerta);
  else expect(resultado).toBeNull();
});
