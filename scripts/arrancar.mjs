import { spawn } from 'node:child_process';
import { existsSync } from 'node:fs';
import { join } from 'node:path';
import { construirWeb, instalarLoQueFalta, RAIZ, salirSiNodeEsViejo } from './preparar.mjs';

salirSiNodeEsViejo();
if (process.env.npm_lifecycle_event) {
  // Whoever ends npm ends its shell, which passes no signal on.
  const padre = process.ppid;
  setInterval(() => process.ppid !== padre && process.kill(process.pid, 'SIGTERM'), 500).unref();
}
instalarLoQueFalta();
// Here and nowhere below: tests start the same backend, and must never reach what this file names.
if (existsSync(join(RAIZ, '.env'))) process.loadEnvFile(join(RAIZ, '.env'));
console.log('Preparing the app for the browser…');
const { codigo, texto, carpeta } = await construirWeb();
if (codigo !== 0) {
  console.error(`The app could not be built:\n${texto}`);
  process.exit(1);
}
// Without a wrapper between, and with a channel: the server ends when this process does, however that is.
const servidor = spawn(
  process.execPath,
  [
    '--import',
    'tsx',
    join(RAIZ, 'backend/server/principal.ts'),
    '--app',
    carpeta,
    ...process.argv.slice(2),
  ],
  { stdio: ['inherit', 'inherit', 'inherit', 'ipc'], cwd: RAIZ },
);
for (const signo of ['SIGINT', 'SIGTERM']) process.on(signo, () => servidor.kill(signo));
servidor.on('close', (salida) => process.exit(salida ?? 0));
