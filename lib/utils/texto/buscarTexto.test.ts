/*
 * Case, accents and outer blanks don't count, but inner blanks do: "l 1" finds "San Miguel 12" and
 * not "Usulután 11".
 */
import { expect, test } from 'vitest';
import { buscarTexto } from './buscarTexto';

const lista = ['Usulután 11', 'San Miguel 12', 'Cultivo de café'];

test.each([
  ['  USULUTAN ', ['Usulután 11']],
  ['cafe', ['Cultivo de café']],
  ['l 1', ['San Miguel 12']],
  ['  ', lista],
  ['nada', []],
])('search %j', (consulta, halladas) => {
  expect(buscarTexto(lista, consulta, (texto) => texto)).toEqual(halladas);
});
