/*
 * Checks the order in which stacked sheets take the back press, and the keyboard worked out from
 * plain browser measures.
 */
import { expect, test } from 'vitest';
import { crearPilaDeAtras, type Oyente } from './pilaDeAtras';
import { SIN_TECLADO, tecladoEnLaWeb } from './tecladoEnLaWeb';

test('the back press closes the upper sheet of the screen in front, then the one under it', () => {
  let pulsarAtras: () => boolean = () => false;
  // Stands in for the platform: it keeps the handler that the stack hands over, and puts back one
  // that answers false once the stack is empty.
  const apuntar = crearPilaDeAtras((atender) => {
    pulsarAtras = atender;
    return () => {
      pulsarAtras = () => false;
    };
  });
  const cerradas: string[] = [];
  const abrir = (nombre: string, enFrente = true) => {
    const oyente: Oyente = {
      enFrente: () => enFrente,
      alVolver: () => {
        cerradas.push(nombre);
        quitar();
      },
    };
    const quitar = apuntar(oyente);
  };
  abrir('abajo');
  abrir('arriba');
  abrir('de otra pantalla', false);
  // The third press finds just the listener of the other screen, which is not in front, so it goes
  // unanswered.
  expect([pulsarAtras(), pulsarAtras(), pulsarAtras()]).toEqual([true, true, false]);
  expect(cerradas).toEqual(['arriba', 'abajo']);
});

const medida = { escala: 1, altoDeVentana: 800, altoVisible: 500, corridoArriba: 0 };
test.each([
  ['open', {}, { abajo: 300, arriba: 0 }],
  ['open, page pushed up', { corridoArriba: 40.4 }, { abajo: 260, arriba: 40 }],
  ['bouncing', { corridoArriba: -5 }, { abajo: 300, arriba: 0 }],
  ["a browser's bar", { altoVisible: 700 }, SIN_TECLADO],
  ['zoomed page', { escala: 1.2 }, SIN_TECLADO],
  ['no window', { altoVisible: 0 }, SIN_TECLADO],
])('keyboard in a browser: %s', (_, cambios, esperado) => {
  // With the page pushed up, 40.4 rounds to 40 and 800 - 500 - 40 leaves 260.
  expect(tecladoEnLaWeb({ ...medida, ...cambios })).toEqual(esperado);
});
