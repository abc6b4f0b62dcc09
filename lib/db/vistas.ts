import { almacen } from '../device/almacen';

/**
 * Remembered views: the last values a screen showed, so that it draws at once on its next visit
 * while it fetches fresh ones. Reads answer from memory only; the stored copies serve later runs.
 */
const PREFIJO = 'quintavela:vista:';
const VALIDEZ_MS = 7 * 86_400_000;

interface Entrada {
  en: number;
  valor: unknown;
}

const memoria = new Map<string, Entrada>();
/** Raised at each wipe: a preload that began before brings nothing back. */
let olvidos = 0;
/** Writes and removals one after the other, so that a removal never takes a newer entry with it. */
let fila: Promise<unknown> = Promise.resolve();
const enFila = <T>(hacer: () => Promise<T>): Promise<T | undefined> => {
  const turno = fila.then(hacer).catch(() => undefined);
  fila = turno;
  return turno;
};

/** The user's id stands between two ":" in every key: that is how a person's views are found. */
export const claveDeVista = (
  tipo: string,
  usuario: string | null | undefined,
  empresa: string | null | undefined,
): string | null => (usuario && empresa ? `${tipo}:${usuario}:${empresa}` : null);

export function vistaRecordada<T>(clave: string | null | undefined, ahora = Date.now()): T | null {
  const entrada = clave ? memoria.get(clave) : undefined;
  return entrada && ahora - entrada.en <= VALIDEZ_MS ? (entrada.valor as T) : null;
}

export function recordarVista(
  clave: string | null | undefined,
  valor: unknown,
  en = Date.now(),
): void {
  if (!clave) return;
  const entrada: Entrada = { en, valor };
  memoria.set(clave, entrada);
  enFila(() => almacen.setItem(PREFIJO + clave, JSON.stringify(entrada)));
}

const entradaDe = (texto: string | null): Entrada | null => {
  try {
    const leida = JSON.parse(texto || 'null');
    return typeof leida?.en === 'number' ? leida : null;
  } catch {
    return null;
  }
};

/** Brings a person's stored views into memory; what this run has remembered stays. */
export async function precargarVistas(usuario: string | null | undefined): Promise<void> {
  if (!usuario) return;
  const sigue = olvidos;
  await enFila(async () => {
    const claves = (await almacen.getAllKeys()).filter(
      (clave) => clave.startsWith(PREFIJO) && clave.includes(`:${usuario}:`),
    );
    if (!claves.length) return;
    for (const [guardada, texto] of await almacen.multiGet(claves)) {
      const clave = guardada.slice(PREFIJO.length);
      const entrada = entradaDe(texto);
      if (entrada && sigue === olvidos && !memoria.has(clave)) memoria.set(clave, entrada);
    }
  });
}

/** Forgets every view, at once in memory and then in the store. */
export async function olvidarVistas(): Promise<void> {
  olvidos += 1;
  memoria.clear();
  await enFila(async () => {
    const claves = (await almacen.getAllKeys()).filter((clave) => clave.startsWith(PREFIJO));
    if (claves.length) await almacen.multiRemove(claves);
  });
}
