/*
 * Pins down the legal deadlines to their last millisecond: the monthly declaration, invalidation
 * by document type and activity, and the limits of a contingency. The first block repeats its
 * cases in three time zones, because a deadline must not move with the machine's zone. The later
 * tests use fixed UTC instants, where a day in El Salvador ends at 06:00Z of the next. Cases sit
 * in pairs on both sides of a limit, so a shift of one step shows up.
 */
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import {
  contingenciaTransmitState,
  eoeDeadline,
  eoeDeadlineForPreviousMonth,
  informeTecnicoState,
  invalidacionDeadline,
  plazoDelDocumento,
} from './plazos';

/**
 * Months count from 1 here. The tables hold these tuples instead of dates because they are
 * evaluated before the zone is set.
 */
type Dia = [anio: number, mes: number, dia: number];

// Built inside each test, where the zone holds.
const alas = ([anio, mes, dia]: Dia, hora: number) => new Date(anio, mes - 1, dia, hora);
/**
 * Hour 24 rolls over to the next midnight, and one millisecond less is the last instant of the
 * day.
 */
const finDe = (dia: Dia) => new Date(alas(dia, 24).getTime() - 1);

describe.each(['America/El_Salvador', 'Asia/Tokyo', 'America/New_York'])('in %s', (zona) => {
  beforeEach(() => void vi.stubEnv('TZ', zona));
  afterEach(() => void vi.unstubAllEnvs());

  test('the declaration falls on the 10th business day of the next month', () => {
    // The month argument counts from 0, so 11 is December 2025. January 2026 begins on a Thursday,
    // and with January 1 counted its tenth weekday is the 14th.
    expect(eoeDeadline(2025, 11)).toEqual(finDe([2026, 1, 14]));
    expect(eoeDeadline(2025, 1)).toEqual(finDe([2025, 3, 14]));
  });

  test.each<[number, number, number, boolean]>([
    [14, 23, 1, true],
    [15, 0, 0, false],
    [8, 0, 5, true],
    [1, 0, 10, true],
  ])('on March %d at %d h there are %d business days left', (dia, hora, habiles, inWindow) => {
    // Today counts as a day left: on Friday 14 at 23 h there is still one. From Saturday 8 the
    // five weekdays 10 to 14 remain. The deadline is given as the start of its day, though the
    // window stays open until that day ends.
    expect(eoeDeadlineForPreviousMonth(alas([2025, 3, dia], hora))).toEqual({
      deadline: alas([2025, 3, 14], 0),
      businessDaysLeft: habiles,
      inWindow,
    });
  });

  test.each<[string, string, Dia, string | number | undefined, Dia]>([
    ['a short month runs over', '01', [2024, 11, 30], '62010', [2025, 3, 2]],
    ['medicines have two years', '01', [2024, 11, 30], 47721, [2026, 11, 30]],
    ['from a leap day', '14', [2024, 2, 29], '47721', [2026, 3, 1]],
    ['no activity', '11', [2025, 1, 15], undefined, [2025, 4, 15]],
    ['other types', '03', [2024, 11, 30], '47721', [2024, 12, 13]],
    ['over the year’s end', '03', [2025, 12, 31], '', [2026, 1, 14]],
  ])('invalidation: %s', (_, tipo, emitido, actividad, ultimo) => {
    // Six hours are added to reach UTC. A document issued at 23 h is therefore already on the next
    // UTC day, which catches code that counts from the wrong date.
    const enElSalvador = ([anio, mes, dia]: Dia, hora: number) =>
      Date.UTC(anio, mes - 1, dia, hora + 6);
    // Overlong dates roll forward: three months after November 30, 2024 is February 30, hence
    // March 2, 2025. Two years after February 29, 2024 gives March 1, 2026. The activity code
    // works as text or as number, and does not lengthen the term of type 03.
    expect(invalidacionDeadline(tipo, enElSalvador(emitido, 23), actividad).getTime()).toBe(
      enElSalvador(ultimo, 24) - 1,
    );
  });
});

// May 2026 begins on a Friday: its tenth business day is Thursday 14.
test.each([
  ['2026-05-13T18:00:00Z', 1, false, false],
  ['2026-05-15T05:59:59Z', 0, false, false],
  ['2026-05-15T06:00:00Z', -1, true, true],
  ['2026-05-25T05:59:59Z', -10, true, true],
  ['2026-05-25T06:00:00Z', -11, true, false],
])('a crédito fiscal of April at %s', (ahora, dias, vencido, dudoso) => {
  // The days left reach 0 on the last day itself and go negative after it. The doubtful state
  // covers days -1 to -10 and ends at -11, while the document stays overdue.
  expect(plazoDelDocumento('03', '2026-04-25T06:30:00Z', null, new Date(ahora))).toEqual({
    ultimoDia: '2026-05-14',
    dias,
    vencido,
    dudoso,
  });
});

test('a document without a readable date has no deadline to enforce', () => {
  for (const tipo of ['01', '03']) {
    const limite = invalidacionDeadline(tipo, 'ayer');
    // Comparisons with an invalid date are false both ways, so a check for "past the limit" does
    // not block the document.
    expect(new Date() > limite || new Date() < limite).toBe(false);
  }
});

describe('contingency', () => {
  const inicio = '2026-03-01T12:00:00Z';
  const despues = (horas: number) => new Date(Date.parse(inicio) + horas * 3_600_000);

  // The limit is 72 hours after the start. Urgent means less than 12 hours left, down to and
  // including 0: exactly 12 is not urgent yet, and at -0.5 overdue takes its place.
  test.each([
    [60, { hoursLeft: 12, urgent: false, overdue: false }],
    [60.5, { hoursLeft: 11.5, urgent: true, overdue: false }],
    [72, { hoursLeft: 0, urgent: true, overdue: false }],
    [72.5, { hoursLeft: -0.5, urgent: false, overdue: true }],
  ])('%d hours after the seal', (horas, estado) => {
    const deadline = despues(72);
    expect(contingenciaTransmitState(inicio, true, despues(horas))).toEqual({
      deadline,
      ...estado,
    });
  });

  test('nothing presses when nothing waits', () => {
    const quieto = { hoursLeft: 0, urgent: false, overdue: false };
    // The deadline is still reported with nothing waiting, but the hours are set to 0 even though
    // 99 have passed.
    expect(contingenciaTransmitState(inicio, false, despues(99))).toEqual({
      deadline: despues(72),
      ...quieto,
    });
    expect(contingenciaTransmitState(null, true)).toEqual({ deadline: null, ...quieto });
  });

  // Whole days are rounded down: 95 hours are 3 days and 96 are 4, the first count that requires a
  // report. One hour before the start gives -1, not 0. A closed contingency has 0 days whatever
  // its age.
  test.each([
    [95, true, 3, false],
    [96, true, 4, true],
    [96, false, 0, false],
    [-1, true, -1, false],
  ])('%d hours open (%j): report after the third day', (horas, abierta, daysActive, required) => {
    expect(informeTecnicoState(inicio, abierta, despues(horas))).toEqual({ daysActive, required });
  });
});

const MEDICINAS = '21001';

// The columns are type, moment of the seal, present moment, activity and whether the term is over.
// A seal at 04:00Z on November 12 belongs to the evening of the 11th in El Salvador, so its three
// months end with February 11. The medicines activity brings two years to types 01 and 14, but not
// to 03.
test.each<[string, string, string, string, string | null, boolean]>([
  ['factura, last minute', '01', '2025-11-11T13:30:00Z', '2026-02-12T05:59:59Z', null, false],
  ['factura, a minute later', '01', '2025-11-11T13:30:00Z', '2026-02-12T06:00:00Z', null, true],
  ['sealed late in the evening', '11', '2025-11-12T04:00:00Z', '2026-02-12T12:00:00Z', null, true],
  ['medicines, two years', '01', '2024-11-11T13:30:00Z', '2026-11-11T20:00:00Z', MEDICINAS, false],
  ['medicines, over', '14', '2024-11-11T13:30:00Z', '2026-11-12T20:00:00Z', MEDICINAS, true],
  // May 2026 begins on a Friday: its tenth business day is Thursday 14.
  ['crédito fiscal, tenth day', '03', '2026-04-25T06:30:00Z', '2026-05-15T05:00:00Z', null, false],
  ['crédito fiscal, eleventh', '03', '2026-04-25T06:30:00Z', '2026-05-15T12:00:00Z', null, true],
  ['of December, into January', '05', '2025-12-31T18:00:00Z', '2026-01-14T18:00:00Z', null, false],
  [
    'medicines by crédito fiscal',
    '03',
    '2026-04-25T06:30:00Z',
    '2026-06-01T12:00:00Z',
    MEDICINAS,
    true,
  ],
])('%s', (_, tipo, sellado, ahora, actividad, vencido) => {
  // If no term came back, the result would be undefined and fail against either boolean.
  expect(plazoDelDocumento(tipo, sellado, actividad, new Date(ahora))?.vencido).toBe(vencido);
});
