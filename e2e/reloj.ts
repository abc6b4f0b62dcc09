/** Another time of day for a whole journey, and it keeps running. */
import { runInThisContext } from 'node:vm';
import type { Page } from 'playwright-core';
import { diaSV, inicioDelDiaSV } from '@/lib/utils/fechas/diaSV';

const HORA_MS = 3_600_000;

/** As text, because it runs here and in the pages. */
const adelantar = (ms: number) => `{
  const Real = Date;
  const now = () => Real.now() + ${ms};
  globalThis.Date = new Proxy(Real, {
    construct: (_, partes, clase) => Reflect.construct(Real, partes.length ? partes : [now()], clase),
    get: (_, que) => (que === 'now' ? now : Real[que]),
  });
}`;

/**
 * Lives a journey from nine tomorrow morning, so that no midnight falls into it. The backend and its
 * database take their time from this process. The pages must not have opened the app yet.
 */
export async function porLaManana(paginas: Page[], viaje: () => Promise<void>) {
  const nueve = inicioDelDiaSV(diaSV(Date.now())).getTime() + (24 + 9) * HORA_MS;
  const guion = adelantar(nueve - Date.now());
  for (const pagina of paginas) await pagina.context().addInitScript(guion);
  const Real = Date;
  runInThisContext(guion);
  try {
    await viaje();
  } finally {
    globalThis.Date = Real;
  }
}
