/*
 * Two tables hold the judge to its answers. The first gives a type, a total and a buyer, and
 * expects the list of what is lacking, from which the automatic flag and the end of the reason
 * follow. The second gives contact data to the judge and the raw address to
 * `correoDeEntregaDeWompi`, so that the chosen channel and the accepted address are seen to agree.
 */
import { expect, test } from 'vitest';
import { correoDeEntregaDeWompi } from './correoDeEntregaDeWompi';
import { type DatosDelComprador, juzgarAutoEmision } from './juzgarAutoEmision';

/**
 * Complete for type 03. A row spreads it and blanks one member to see that member alone reported.
 */
const FICHA: DatosDelComprador = {
  nombre: 'Comercial Los Pinos',
  nit: '06140101001019',
  codActividad: '46900',
  descActividad: 'Venta al por mayor',
  direccion: {
    departamento: 'La Paz',
    municipio: 'La Paz Centro',
    distrito: 'Olocuilta',
    complemento: 'Calle 1',
  },
};

// 199.99 and 200 stand on either side of the threshold. The document number given as a JavaScript
// number is lacking, because only texts count.
test.each<[string, number, DatosDelComprador | undefined, string[]]>([
  ['FSV', 5000, undefined, []],
  ['01', 199.99, undefined, []],
  ['01', 200, undefined, ['nombre', 'DUI o NIT']],
  ['01', 200, { nombre: 'Ana', numDocumento: ' ' }, ['DUI o NIT']],
  ['01', 200, { nombre: 'Ana', numDocumento: '012345678' }, []],
  ['11', 200, { nombre: 'Ana', numDocumento: 12345678 }, ['DUI o NIT']],
  [
    '03',
    1,
    undefined,
    [
      'NIT',
      'nombre o razón social',
      'actividad económica',
      'departamento',
      'municipio',
      'distrito',
      'dirección',
    ],
  ],
  ['03', 1, { ...FICHA, descActividad: ' ' }, ['actividad económica']],
  ['03', 1, FICHA, []],
])('type %s of %d with %j lacks %j', (tipo, total, comprador, faltan) => {
  const juicio = juzgarAutoEmision(tipo, total, comprador);
  expect(juicio).toMatchObject({ automatica: faltan.length === 0, faltan });
  // Anchored at the end: the reason must close with the same labels in the same order.
  if (faltan.length > 0) expect(juicio.razon).toMatch(new RegExp(`Falta ${faltan.join(', ')}\\.$`));
});

// "777 8888" has seven digits, one too few; 77778888 has eight but is no text, so neither reaches
// anybody.
test.each<[unknown, unknown, string, string | null]>([
  [' Ana@Example.com ', '7777-8888', 'correo', 'ana@example.com'],
  ['@example.com', '7777-8888', 'whatsapp', null],
  ['ana@.example.com', '777 8888', 'ninguna', null],
  ['ana maria@example.com', 77778888, 'ninguna', null],
])('%j and %j are reached by %s', (correo, telefono, entrega, direccion) => {
  expect(juzgarAutoEmision('FSV', 1, { correo, telefono }).entrega).toBe(entrega);
  expect(correoDeEntregaDeWompi(correo)).toBe(direccion);
});
