/*
 * Checks which passwords may be saved and which notices each one gets.
 */
import { expect, test } from 'vitest';
import { revisarClaveApiMh } from './revisarClaveApiMh';

// Notices are matched by fragment, in rule order and in full number. Four characters plus thirteen
// times "xk" make 30, the longest allowed. Sequences do not wrap round, so "yza", "890" and "pqw"
// raise nothing.
test.each<[string, boolean, string[]]>([
  ['', false, []],
  ['Ab#9xk2', false, ['esta tiene 7']],
  ['Ab#9xk2m', true, []],
  [`Ab#9${'xk'.repeat(13)}`, true, []],
  [`Ab#9${'xk'.repeat(13)}x`, false, ['esta tiene 31']],
  ['Ñb#9xk2m', true, []],
  ['Abü9xk2m', true, []],
  ['Ab9xk2mñ', true, ['carácter especial']],
  ['Ab#9 xk2m', true, ['espacios']],
  ['b#9xk2mw', true, ['mayúscula']],
  ['9#CBAx2m', true, ['letras seguidas']],
  ['X#a1b2c3', true, []],
  ['X#789a2m', true, ['números seguidos']],
  ['X#poi92m', true, ['teclas seguidas']],
  ['X#fgh92m', true, ['letras seguidas', 'teclas seguidas']],
  ['X#yza890pqw', true, []],
])('password %j', (clave, puedeGuardar, avisos) => {
  const revision = revisarClaveApiMh(clave);
  expect(revision.puedeGuardar).toBe(puedeGuardar);
  expect(revision.avisos).toEqual(avisos.map((aviso) => expect.stringContaining(aviso)));
});
