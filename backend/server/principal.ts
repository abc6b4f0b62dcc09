import { existsSync } from 'node:fs';
import { rm } from 'node:fs/promises';
import { join, resolve } from 'node:path';
import { fileURLToPath } from 'node:url';
import { parseArgs } from 'node:util';
import { sembrarDemo } from '@/backend/seed/demo';
import { sembrarDocumentos } from '@/backend/seed/documentos';
import { apartar } from './apartar';
import { BaseInservible } from './datos/Motor';
import { llavesDe } from './llaves';
import { arrancarServidor } from './servidor';

const RAIZ = fileURLToPath(new URL('../..', import.meta.url));
/** What a data folder holds; nothing else in it is ever deleted. */
const PROPIOS = ['base', 'base.nueva', 'archivos', 'copias', 'llaves.json'];

function terminar(frase: string): never {
  console.error(frase);
  process.exit(1);
}

function leerOpciones() {
  try {
    return parseArgs({
      options: {
        puerto: { type: 'string', default: '8090' },
        datos: { type: 'string', default: join(RAIZ, '.datos') },
        app: { type: 'string' },
        limpio: { type: 'boolean', default: false },
        'sin-demo': { type: 'boolean', default: false },
        red: { type: 'boolean', default: false },
      },
    }).values;
  } catch (error) {
    const opcion = /'(-[^' ]*)/.exec((error as Error).message)?.[1] ?? 'dada';
    return terminar(
      `No se entiende la opción ${opcion}. Hay: --puerto, --datos, --app, --sin-demo, --red y --limpio, que borra todos los datos.`,
    );
  }
}

/** What a person can do something about, in one sentence; null for a fault of ours. */
function motivo(error: NodeJS.ErrnoException, puerto: number, datos: string): string | null {
  if (error.syscall === 'listen') {
    return error.code === 'EADDRINUSE'
      ? `El puerto ${puerto} está ocupado. Cierra el otro programa o elige otro con --puerto.`
      : `No se puede usar el puerto ${puerto}. Elige otro con --puerto.`;
  }
  if (error instanceof BaseInservible) {
    return `Los datos de ${datos} no se pueden abrir: ${error.message}. ${error.remedio} Con --datos empiezas en otra carpeta; --limpio borra para siempre todo lo que hay en ésta, también los documentos.`;
  }
  return error.path ? `No se puede usar ${error.path}. Elige otra carpeta con --datos.` : null;
}

const opciones = leerOpciones();
const puerto = Number(opciones.puerto);
const datos = resolve(opciones.datos);
if (!Number.isInteger(puerto) || puerto < 0 || puerto > 65_535) {
  terminar(`«${opciones.puerto}» no es un puerto.`);
}
if (!(await apartar(datos))) {
  terminar(
    `Quintavela ya está abierta con los datos de ${datos}. Ciérrala o elige otros con --datos.`,
  );
}

try {
  if (opciones.limpio) {
    for (const nombre of PROPIOS) await rm(join(datos, nombre), { recursive: true, force: true });
  }
  const servidor = await arrancarServidor({
    puerto,
    red: opciones.red,
    carpeta: datos,
    app: opciones.app && existsSync(opciones.app) ? resolve(opciones.app) : undefined,
    ajustes: { ...(await llavesDe(datos)), codigosEnConsola: true },
  });
  const cerrar = () => {
    for (const signo of ['SIGINT', 'SIGTERM'] as const) process.on(signo, () => {});
    servidor.cerrar().then(
      () => process.exit(0),
      (error) => terminar(`No se pudo cerrar bien: ${error.message}`),
    );
  };
  for (const signo of ['SIGINT', 'SIGTERM'] as const) process.once(signo, cerrar);

  if (!opciones['sin-demo'] && (await sembrarDemo(servidor))) await sembrarDocumentos(servidor);
  console.log(`Quintavela está en ${servidor.url}`);
  if (opciones.red) console.log(`Desde otros aparatos de tu red: ${servidor.ajustes.webHost}`);
  if (!opciones['sin-demo']) console.log('Para entrar a la demo: duena@ejemplo.test');
  console.log(`Los códigos llegan a ${servidor.url}/buzon`);
} catch (error) {
  const frase = motivo(error as NodeJS.ErrnoException, puerto, datos);
  if (!frase) console.error(error);
  terminar(frase ?? 'Quintavela no pudo empezar.');
}
