/*
 * Checks which slides a situation yields, in what order, and how deadlines are worded. Each case
 * lays a few changes over a calm situation that yields nothing, so whatever comes out is owed to
 * those changes.
 */
import { expect, test } from 'vitest';
import { type Situacion, slidesDeInicio } from './slidesDeInicio';

/**
 * Months count from 0, so 11 is December.
 */
const dia = new Date(2026, 11, 14, 12);
const enCalma: Situacion = {
  contingencia: null,
  numeracion: null,
  faltanCredenciales: false,
  faltaFirma: false,
  caja: null,
  mes: null,
};
const ids = (cambios: Partial<Situacion>) =>
  slidesDeInicio({ ...enCalma, ...cambios }).map(({ id }) => id);

test('the most pressing comes first; the certificate waits for the credentials', () => {
  const numeracion = { etiqueta: '', titulo: '', enfasis: '', texto: '' };
  const mes = { documentos: 3, facturado: 20, propios: false };
  expect(ids({})).toEqual([]);
  // The fields are passed in another order than the expected ids, which shows that the order comes
  // from slidesDeInicio. faltaFirma is true too, yet adds no slide while the credentials are
  // missing.
  expect(
    ids({
      mes,
      caja: { kind: 'configure' },
      faltaFirma: true,
      faltanCredenciales: true,
      numeracion,
      contingencia: { kind: 'informe', daysActive: 4 },
    }),
  ).toEqual(['contingencia', 'numeracion', 'credenciales', 'caja', 'mes']);
  expect(ids({ faltaFirma: true })).toEqual(['firma']);
  expect(ids({ mes: { ...mes, documentos: 0, facturado: 0 } })).toEqual([]);
});

test.each<[Partial<Situacion>, string, boolean]>([
  [
    { contingencia: { kind: 'transmit', deadline: dia, hoursLeft: 62.4, urgent: false } },
    'Te quedan 62 h de las 72 h. Vence el 14 de diciembre.',
    false,
  ],
  [
    { contingencia: { kind: 'transmit', deadline: dia, hoursLeft: 0.5, urgent: true } },
    'Te queda menos de 1 hora de las 72 h. Vence el 14 de diciembre.',
    true,
  ],
  [
    { contingencia: { kind: 'transmit_overdue', deadline: dia } },
    'Venció el 14 de diciembre. Transmítelas cuanto antes.',
    true,
  ],
  [
    { caja: { kind: 'eoe', daysLeft: 1, deadline: dia, prevMonthLabel: 'noviembre' } },
    'Te queda 1 día hábil. Vence el 14 de diciembre.',
    true,
  ],
  [
    { caja: { kind: 'eoe', daysLeft: 4, deadline: dia, prevMonthLabel: 'noviembre' } },
    'Te quedan 4 días hábiles. Vence el 14 de diciembre.',
    false,
  ],
])('a deadline is told in words, and marked when it is near', (cambios, texto, vivo) => {
  // The array pattern also demands exactly one slide; its fields other than texto and vivo are not
  // compared.
  expect(slidesDeInicio({ ...enCalma, ...cambios })).toMatchObject([{ texto, vivo }]);
});
