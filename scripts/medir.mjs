// Prints figures side by side, in one run; nothing is judged.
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
for (const [nombre, construir] of [
  ['browser', construirWeb],
  ['Android', construirAndroid],
]) {
  const { codigo, texto } = await construir();
  if (codigo === 0) continue;
  console.error(`The ${nombre} build failed:\n${texto}`);
  process.exit(1);
}
const escribir = (dato) => process.stdout.write(dato);
for (const medida of process.argv.length > 2
  ? process.argv.slice(2)
  : ['arranque', 'respaldo', 'esquemas']) {
  console.log(`\n— ${medida} —`);
  const { codigo } = await correr('tsx', [join(RAIZ, `scripts/bench/${medida}.ts`)], {
    env: { CHROMIUM: navegador() ?? '' },
    alEscribir: escribir,
  });
  if (codigo !== 0) process.exitCode = 1;
}
