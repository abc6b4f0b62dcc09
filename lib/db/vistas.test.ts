/*
 * Checks that remembered views outlast a run through the store alone. `otraCorrida` swaps the
 * module for a fresh one over the same `almacen`, so a view written before it can only come back
 * through `precargarVistas`.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { almacen } from '../device/almacen';

let vistas: typeof import('./vistas');
/** Another run of the app: memory is gone, the store stays. */
const otraCorrida = async () => {
  vi.resetModules();
  vi.doMock('../device/almacen', () => ({ almacen }));
  vistas = await import('./vistas');
};
beforeEach(otraCorrida);

const DIA_MS = 86_400_000;
const clave = (usuario: string) => vistas.claveDeVista('links', usuario, 'e1');

test('a view comes back in a later run, for its own person, for seven days', async () => {
  vistas.recordarVista(clave('u1'), ['a'], 1_000);
  vistas.recordarVista(clave('u2'), ['b'], 1_000);
  // The key matches `:u1:`, so the preload reads this text too; its failed parse must not stop the
  // others.
  await almacen.setItem('quintavela:vista:x:u1:e1', 'no es JSON');
  await otraCorrida();
  await vistas.precargarVistas('u1');
  expect(vistas.vistaRecordada(clave('u1'), 1_000 + 7 * DIA_MS)).toEqual(['a']);
  // An age of exactly seven days still counts; one millisecond more gives null.
  expect(vistas.vistaRecordada(clave('u1'), 1_001 + 7 * DIA_MS)).toBeNull();
  expect(vistas.vistaRecordada(clave('u2'), 1_000)).toBeNull();
});

test('a preload replaces nothing newer, and brings nothing back after a wipe', async () => {
  vistas.recordarVista(clave('u1'), 'viejo');
  await otraCorrida();
  vistas.recordarVista(clave('u1'), 'nuevo');
  await vistas.precargarVistas('u1');
  expect(vistas.vistaRecordada(clave('u1'))).toBe('nuevo');

  const precarga = vistas.precargarVistas('u1');
  // The first preload has already noted `olvidos`, so this raise makes it drop what it reads; the
  // second finds the store emptied.
  vistas.olvidarVistas();
  await precarga;
  await vistas.precargarVistas('u1');
  expect(vistas.vistaRecordada(clave('u1'))).toBeNull();
});
