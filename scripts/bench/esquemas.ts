/**
 * Schema checks side by side, on the same documents in one run: our interpreter, a compiled
 * validator (which the phone cannot run), and one that, like ours, generates no code.
 * Run it with `npx tsx scripts/bench/esquemas.ts`.
 */
import { pathToFileURL } from 'node:url';
import { Validator } from '@cfworker/json-schema';
import Ajv from 'ajv';
import conFormatos from 'ajv-formats';
import { buildDTEJson } from '@/emission/builders/buildDTEJson';
import { construir, unArticulo, unaSolicitud } from '@/emission/builders/pruebas/ejemplos';
import { compuertaDeEsquema } from '@/validation/compuertaDeEsquema';
import { esquemaDe } from '@/validation/esquemasOficiales';
import { satisface } from '@/validation/interpreteDeEsquemas';

const LINEAS = [1, 100, 2000];

/** Median of many runs, in milliseconds; the first ones only warm up. */
function medir(tarea: () => unknown): number {
  const tiempos: number[] = [];
  const hasta = performance.now() + 600;
  while (tiempos.length < 15 || performance.now() < hasta) {
    const inicio = performance.now();
    if (tarea() === false) throw new Error('A good document was refused.');
    tiempos.push(performance.now() - inicio);
  }
  const asentados = tiempos.slice(Math.floor(tiempos.length / 3)).sort((a, b) => a - b);
  return asentados[Math.floor(asentados.length / 2)]!;
}

export function medirEsquemas() {
  const esquema = esquemaDe('01')!;
  const ajv = new Ajv({ strict: false, unicodeRegExp: false, multipleOfPrecision: 3 });
  conFormatos(ajv, ['date']);
  const compilado = ajv.compile(esquema);
  const sinGenerarCodigo = new Validator(esquema, '7');
  return LINEAS.map((cuantas) => {
    const solicitud = unaSolicitud('01', {
      items: Array.from({ length: cuantas }, (_, i) =>
        unArticulo({ unitPrice: 0.01 + i / 100, quantity: 1 + (i % 7), discount: i % 5 }),
      ),
    });
    const documento = construir(buildDTEJson, solicitud);
    return {
      lineas: cuantas,
      'propio (ms)': medir(() => satisface(documento, esquema)),
      'ajv, compilado (ms)': medir(() => compilado(documento)),
      'cfworker (ms)': medir(() => sinGenerarCodigo.validate(documento).valid),
      'armar y revisar (ms)': medir(() =>
        compuertaDeEsquema('01', construir(buildDTEJson, solicitud)),
      ),
    };
  });
}

if (import.meta.url === pathToFileURL(process.argv[1] ?? '').href)
  console.table(
    medirEsquemas().map((fila) =>
      Object.fromEntries(Object.entries(fila).map(([que, n]) => [que, Number(n.toPrecision(3))])),
    ),
  );
