// Prints figures side by side, in one run; nothing is judged.
import { readdirSync } from 'node:fs';
import { join } from 'node:path';
import {
  construirAndroid,
  construirWeb,
  correr,
  instalarLoQueFalta,
  navegador,
  RAIZ,
  salirSiNodeEsViejo,
} from './preparar.mjs';

salirSiNodeEsViejo();
instalarLoQueFalta();
// Every file of `bench/` is one area's figures; `banco.ts` is what they share.
const todas = readdirSync(join(RAIZ, 'scripts/bench'))
  .map((archivo) => archivo.replace(/\.ts$/, ''))
  .filter((medida) => medida !== 'banco');
const medidas = process.argv.length > 2 ? process.argv.slice(2) : todas;
for (const [nombre, construir] of [
  ['browser', construirWeb],
  ...(medidas.includes('arranque') ? [['Android', construirAndroid]] : []),
]) {
  const { codigo, texto } = await construir();
  if (codigo === 0) continue;
  console.error(`The ${nombre} build failed:\n${texto}`);
  process.exit(1);
}
const escribir = (dato) => process.stdout.write(dato);
for (const medida of medidas) {
  console.log(`\n— ${medida} —`);
  const { codigo } = await correr('tsx', [join(RAIZ, `scripts/bench/${medida}.ts`)], {
    env: { CHROMIUM: navegador() ?? '' },
    alEscribir: escribir,
  });
  if (codigo !== 0) process.exitCode = 1;
}
