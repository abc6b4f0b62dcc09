/*
 * Compares the written `Database.ts`, character for character, with what the generator makes of a
 * newly opened database, so types left behind by a migration fail here.
 */
import { readFile } from 'node:fs/promises';
import { expect, test } from 'vitest';
import { abrirBase } from '../base';
import { tiposDeLaBase } from './tiposDeLaBase';

test('the types are those of the migrations: if not, run `npm run tipos:base`', async () => {
  const base = await abrirBase();
  const escritos = await readFile(new URL('../../../lib/api/Database.ts', import.meta.url), 'utf8');
  expect(escritos).toBe(await tiposDeLaBase(base));
  await base.cerrar();
});
