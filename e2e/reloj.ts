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
 * Lives a journey at an instant of its choice, and lets it jump ahead with the app closed: `goto` opens it again.
 * The backend and its database take their time from this process.
 */
export async function enElInstante(
  paginas: Page[],
  instante: number,
  viaje: (saltarA: (instante: number) => Promise<void>) => Promise<void>,
) {
  const Real = Date;
  const saltarA = async (cuando: number) => {
    const guion = adelantar(cuando - Date.now());
    for (const pagina of paginas) {
      // Left open, it would go on by the old time, with an access that has expired.
      await pagina.goto('about:blank');
      await pagina.context().addInitScript(guion);
    }
    runInThisContext(guion);
  };
  try {
    await saltarA(instante);
    await viaje(saltarA);
  } finally {
    globalThis.Date = Real;
  }
}

/** From nine tomorrow morning, so that no midnight falls into the journey. */
export const porLaManana = (paginas: Page[], viaje: () => Promise<void>) =>
  enElInstante(paginas, inicioDelDiaSV(diaSV(Date.now())).getTime() + (24 + 9) * HORA_MS, viaje);
