import { existsSync } from 'node:fs';
import { rm } from 'node:fs/promises';
import { join, resolve } from 'node:path';
import { fileURLToPath } from 'node:url';
import { parseArgs } from 'node:util';
import { sembrarDemo } from '@/backend/seed/demo';
import { sembrarDocumentos } from '@/backend/seed/documentos';
import { DEMO } from '@/backend/seed/ids';
import { apartar } from './apartar';
import { abrirBase } from './base';
import { BaseInservible } from './datos/Motor';
import { AjusteMalo, leerAjustes, loSimulado } from './leerAjustes';
import { llavesDe } from './llaves';
import { sobrevivir } from './puerta';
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
  if (error instanceof AjusteMalo) return error.message;
  if (error.syscall === 'listen') {
    return error.code === 'EADDRINUSE'
      ? `El puerto ${puerto} está ocupado. Cierra el otro programa o elige otro con --puerto.`
      : `No se puede usar el puerto ${puerto}. Elige otro con --puerto.`;
  }
  if (error instanceof BaseInservible) {
    // Another folder doesn't change a server's database.
    if (process.env.BASE_DE_DATOS_URL)
      return `Los datos no se pueden abrir: ${error.message}. ${error.remedio}`;
    return `Los datos de ${datos} no se pueden abrir: ${error.message}. ${error.remedio} Con --datos empiezas en otra carpeta; --limpio borra para siempre todo lo que hay en ésta, también los documentos.`;
  }
  return error.path ? `No se puede usar ${error.path}. Elige otra carpeta con --datos.` : null;
}

async function exigirBase(url: string, ajuste: string) {
  const { conUnaConexion } = await import('./datos/postgres');
  await conUnaConexion(url, (ejecutar) => ejecutar('select 1')).catch(
    ({ code = 'sin respuesta' }) =>
      terminar(`No se pudo entrar a la base que nombra el ajuste ${ajuste} (${code}).`),
  );
}

/** The demo's made-up businesses must not issue, charge or mail for real. */
async function exigirSinDemo(carpeta: string, url: string | undefined) {
  const base = await abrirBase({ carpeta: join(carpeta, 'base'), url });
  const [demo] = await base
    .consulta('select from public.companies where id = $1', [DEMO.panaderia])
    .finally(base.cerrar);
  if (demo)
    terminar(
      `Estos datos traen la demo, que no se usa con ajustes reales. Elige otros con --datos.`,
    );
}

// Whoever started it with a channel has ended, however that was.
process.once('disconnect', () => process.kill(process.pid, 'SIGTERM'));

process.on('uncaughtException', sobrevivir);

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
  const dados = leerAjustes(process.env);
  const { real, baseUrl, proyectoUrl } = dados;
  if (opciones.limpio && (real || baseUrl)) {
    terminar('--limpio borra todos los datos, y no se admite con ajustes reales ni con otra base.');
  }
  if (baseUrl) await exigirBase(baseUrl, proyectoUrl ? 'SUPABASE_DB_URL' : 'BASE_DE_DATOS_URL');
  if (opciones.limpio) {
    for (const nombre of PROPIOS) await rm(join(datos, nombre), { recursive: true, force: true });
  }
  const llaves = proyectoUrl ? {} : await llavesDe(datos, !baseUrl);
  if (real && !proyectoUrl) await exigirSinDemo(datos, baseUrl);
  const servidor = await arrancarServidor({
    puerto,
    red: opciones.red,
    carpeta: datos,
    app: opciones.app && existsSync(opciones.app) ? resolve(opciones.app) : undefined,
    ajustes: { ...llaves, ...dados, codigosEnConsola: !real },
  });
  const cerrar = () => {
    for (const signo of ['SIGINT', 'SIGTERM'] as const) process.on(signo, () => {});
    servidor.cerrar().then(
      () => process.exit(0),
      (error) => terminar(`No se pudo cerrar bien: ${error.message}`),
    );
  };
  for (const signo of ['SIGINT', 'SIGTERM'] as const) process.once(signo, cerrar);

  const conDemo = !opciones['sin-demo'] && !real;
  if (conDemo && (await sembrarDemo(servidor))) await sembrarDocumentos(servidor);
  console.log(`Quintavela está en ${servidor.url}`);
  if (opciones.red) console.log(`Desde otros aparatos de tu red: ${servidor.ajustes.webHost}`);
  for (const frase of loSimulado(dados)) console.log(frase);
  if (conDemo) console.log('Para entrar a la demo: duena@ejemplo.test');
  console.log(`Los códigos llegan ${real ? 'por correo' : `a ${servidor.url}/buzon`}`);
} catch (error) {
  const frase = motivo(error as NodeJS.ErrnoException, puerto, datos);
  if (!frase) console.error(error);
  terminar(frase ?? 'Quintavela no pudo empezar.');
}
