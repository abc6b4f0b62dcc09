import { abrirBase } from '../server/base';

/** Runs once before the tests: on a fresh checkout every worker would migrate a database of its own. */
export default async function prepararPlantilla(): Promise<void> {
  await (await abrirBase()).cerrar();
}
