/*
 * Runs `lugarEnCodigos` over places given as names, as codes or in part, and compares the object
 * that would be written. The JSON round trip separates two outcomes: an undefined key disappears,
 * so the write leaves that column alone, while null stays and clears it.
 */
import { expect, test } from 'vitest';
import { lugarEnCodigos } from './lugarEnCodigos';

/**
 * The department and one of its districts share this name, so the first case expects "06" and "14"
 * from the same text.
 */
const SAN_SALVADOR = 'San Salvador';
const CENTRO = 'San Salvador Centro';

test.each<[string, Parameters<typeof lugarEnCodigos>[0], object]>([
  [
    'names become codes, looked up under the names above them',
    { department: SAN_SALVADOR, municipality: CENTRO, distrito: SAN_SALVADOR },
    { department: '06', municipality: '23', distrito: '14' },
  ],
  [
    'codes stay as they are',
    { department: '06', municipality: '23', distrito: '14' },
    { department: '06', municipality: '23', distrito: '14' },
  ],
  ['an unknown place is left out', { department: 'Atlántida' }, {}],
  [
    'an unknown municipality leaves none of the last department',
    { department: 'Santa Ana', municipality: CENTRO },
    { department: '02', municipality: null, distrito: null },
  ],
  [
    'a new municipality leaves no district of the last one',
    { department: '06', municipality: CENTRO },
    { department: '06', municipality: '23', distrito: null },
  ],
  [
    'an emptied department empties the rest',
    { department: null },
    { department: null, municipality: null, distrito: null },
  ],
  ['what names no place touches none', {}, {}],
])('%s', (_, datos, esperado) => {
  // As it travels: what is undefined is not written.
  expect(JSON.parse(JSON.stringify(lugarEnCodigos(datos)))).toEqual(esperado);
});
