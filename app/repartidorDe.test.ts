/*
 * Checks when the dispatcher opens a request, keeps it or drops it, against a fake navigation that
 * records what was opened.
 */
import { expect, test } from 'vitest';
import { repartidorDe } from './repartidorDe';

/**
 * The tests change the returned state to move between routes; null stands for a navigation that
 * isn't ready.
 */
function enLaRuta(name: string | null) {
  const estado = { ruta: name, adentro: true, abiertas: [] as string[] };
  const destinos = repartidorDe(
    {
      isReady: () => estado.ruta !== null,
      getCurrentRoute: () => (estado.ruta ? { key: estado.ruta, name: estado.ruta } : undefined),
      navigate: (destino) => estado.abiertas.push(destino),
    },
    () => estado.adentro,
  );
  return { estado, destinos };
}

test('what is asked for before "Home" waits for it, and the latest wish wins', () => {
  const { estado, destinos } = enLaRuta(null);
  destinos.abrir('Horarios');
  // "ModoNegocio" is no entry route, yet a kept wish is still held there, because delivery asks
  // for "Home" itself.
  for (const ruta of ['Splash', 'OTPVerify', 'ModoNegocio']) {
    estado.ruta = ruta;
    if (ruta === 'OTPVerify') destinos.abrir('Avisos');
    destinos.entregar();
  }
  expect(estado.abiertas).toEqual([]);
  estado.ruta = 'Home';
  destinos.entregar();
  // The second delivery finds nothing left, so "Avisos" opens once.
  destinos.entregar();
  expect(estado.abiertas).toEqual(['Avisos']);
});

test('inside the app it opens at once, and only what is allowed', () => {
  const { estado, destinos } = enLaRuta('InvoiceType');
  // "Ajustes" is a real route but not on the permitted list.
  for (const pedido of ['Ajustes', 3, undefined, 'Sesiones']) destinos.abrir(pedido);
  expect(estado.abiertas).toEqual(['Sesiones']);
  Object.assign(estado, { ruta: 'Soporte', adentro: false });
  destinos.abrir('Avisos');
  expect(estado.abiertas).toEqual(['Sesiones']);
});
