/**
 * Runs the journeys of `e2e/viajes`: every exported function is one. Workers are processes of their
 * own, since each journey has its own backend with an embedded database.
 */
import { type ChildProcess, fork } from 'node:child_process';
import { readdir } from 'node:fs/promises';
import { availableParallelism } from 'node:os';
import { basename, join } from 'node:path';
import { fileURLToPath, pathToFileURL } from 'node:url';

const CARPETA = fileURLToPath(new URL('./viajes', import.meta.url));
/**
 * An argument may be a path or a bare name: `e2e/viajes/unDia.ts` becomes `unDia`.
 */
const filtros = process.argv.slice(2).map((f) => basename(f).replace(/\.ts$/, ''));

interface Encargo {
  archivo: string;
  viaje: string;
}

export interface Resultado extends Encargo {
  error?: string;
  ms: number;
}

const encargos: Encargo[] = [];
// `readdir` promises no order; sorting keeps the queue the same from run to run.
for (const nombre of (await readdir(CARPETA)).filter((n) => n.endsWith('.ts')).sort()) {
  const archivo = join(CARPETA, nombre);
  const partes = Object.entries(await import(pathToFileURL(archivo).href));
  for (const [viaje, hacer] of partes)
    if (typeof hacer === 'function') encargos.push({ archivo, viaje });
}
const elegidos = encargos.filter(
  ({ archivo, viaje }) =>
    !filtros.length ||
    filtros.some(
      (f) => f === 'viajes' || f === 'e2e' || basename(archivo).includes(f) || viaje === f,
    ),
);
// By far the longest: begun last, the others would wait for it.
const esLargo = ({ archivo }: Encargo) => basename(archivo) === 'unDia.ts';
// A journey of the long file compares as -1 and goes first; the stable sort keeps the others in
// order.
elegidos.sort((uno, otro) => Number(esLargo(otro)) - Number(esLargo(uno)));

/**
 * An unset, zero or non-numeric `OBREROS` leaves it to the processors: 4 give 2 workers, 2 give 1
 * and 16 stop at 6. There are no more workers than journeys.
 */
const cuantos = Math.min(
  elegidos.length,
  Number(process.env.OBREROS) || Math.max(1, Math.min(6, availableParallelism() - 2)),
);
const resultados: Resultado[] = [];
const obreros: ChildProcess[] = [];

await Promise.all(
  Array.from({ length: cuantos }, async () => {
    let obrero: ChildProcess | null = null;
    // The loops share one queue. Nothing is awaited between `shift` and its check, so no journey
    // is taken twice.
    for (let encargo = elegidos.shift(); encargo; encargo = elegidos.shift()) {
      obrero ??= fork(fileURLToPath(new URL('./obrero.ts', import.meta.url)), {
        execArgv: process.execArgv,
      });
      obreros.push(obrero);
      const actual = obrero;
      // The first outcome settles it: the exit that follows a kill for lateness calls `terminar`
      // again without effect.
      const resultado = await new Promise<Resultado>((listo) => {
        const inicio = Date.now();
        const terminar = (error?: string) => listo({ ...encargo, error, ms: Date.now() - inicio });
        const plazo = setTimeout(() => {
          actual.kill('SIGKILL');
          terminar('Took more than 8 minutes.');
        }, 480_000);
        actual.once('message', (r: Resultado) => {
          clearTimeout(plazo);
          // The worker lives on for the next journey, so this one's exit listener must not stay
          // behind.
          actual.removeAllListeners('exit');
          listo(r);
        });
        actual.once('exit', (codigo) => {
          clearTimeout(plazo);
          terminar(`The worker ended with code ${codigo}.`);
        });
        actual.send(encargo);
      });
      // `killed` turns true once the signal is sent, while `exitCode` may still be null; either
      // way the next journey gets a fresh worker.
      if (actual.exitCode !== null || actual.killed) obrero = null;
      resultados.push(resultado);
      const nombre = `${basename(resultado.archivo, '.ts')} › ${resultado.viaje}`;
      console.log(
        `${resultado.error ? '✗' : '✓'} ${nombre} (${(resultado.ms / 1000).toFixed(1)} s)`,
      );
      if (resultado.error) console.log(resultado.error);
    }
    obrero?.disconnect();
  }),
);

const fallaron = resultados.filter((r) => r.error).length;
console.log(`Viajes: ${resultados.length - fallaron} passed, ${fallaron} failed`);
// A run in which no journey matched counts as failed too.
process.exit(fallaron || !resultados.length ? 1 : 0);
