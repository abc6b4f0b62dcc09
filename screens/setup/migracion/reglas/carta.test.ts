import { expect, test } from 'vitest';
import { buildEmailBody, loQueFalta } from './carta';

const DATOS = {
  nombre: 'La Espiga',
  nit: '',
  nrc: '',
  actividad: '',
  representante: 'Ana',
  correo: '',
  telefono: '',
};

test("the plan runs into the next year by the phone's own calendar, and gaps are marked", () => {
  const lineas = buildEmailBody(DATOS, new Date(2026, 11, 30, 23, 30)).split('\n');
  expect(lineas).toHaveLength(39);
  expect([8, 9, 27, 28, 30, 38, 39].map((n) => lineas[n - 1])).toEqual([
    'Nombre completo: La Espiga',
    'NIT: [NIT]',
    '- Registro de certificados: 31/12/2026 — 1 día',
    '- Capacitación del sistema: 01/01/2027 al 07/01/2027 — 7 días',
    '- Paso a producción: 15/01/2027 — 1 día',
    'Ana',
    'La Espiga',
  ]);
  expect(loQueFalta(DATOS)).toBe('Falta el NIT y el correo para la respuesta.');
});
