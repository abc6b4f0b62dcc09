/** Which versions of the app exist, and what an installed one is told. */
export interface VersionPublicada {
  version: string;
  versionCode: number;
  apk: string;
  megas: number;
  /** "YYYY-MM-DD". */
  publicada: string;
  novedades: string[];
}

export interface Manifiesto {
  ultima: VersionPublicada;
  /** Below it the installed app cannot go on. */
  minima: string;
  /** Below it the installed app cannot sign anybody in. */
  minimaParaEntrar: string;
}

export interface Pospuesta {
  version: string;
  hasta: number;
}

export type QueHacer =
  | { tipo: 'nada' }
  | { tipo: 'sugerir'; ultima: VersionPublicada }
  | { tipo: 'exigir'; ultima: VersionPublicada; porque: 'rota' | 'entrar' };

/** Where packages may come from, as the build names it. */
export interface OrigenesDeApk {
  /** Address of the build service's artifacts, up to the last "/". */
  artefactos: string;
  hosts: readonly string[];
}

export const HORAS_DE_SILENCIO = 24;
export const DIAS_DE_GRACIA_DEL_ENLACE = 20;
const DIA_MS = 86_400_000;

const esVersion = (texto: unknown): texto is string =>
  typeof texto === 'string' && /^\d{1,3}\.\d{1,3}\.\d{1,3}$/.test(texto);

export function compararVersiones(a: string, b: string): -1 | 0 | 1 {
  const [unas, otras] = [a.split('.'), b.split('.')];
  for (const i of [0, 1, 2]) {
    const resta = Number(unas[i] ?? 0) - Number(otras[i] ?? 0);
    if (resta) return resta < 0 ? -1 : 1;
  }
  return 0;
}

function esApkPermitido(apk: unknown, { artefactos, hosts }: OrigenesDeApk): apk is string {
  if (typeof apk !== 'string') return false;
  if (artefactos && apk.startsWith(artefactos))
    return /^[\w-]+\.apk$/.test(apk.slice(artefactos.length));
  const [, host, ruta] = /^https:\/\/([^/]+)\/(.+)$/.exec(apk) ?? [];
  return !!host && hosts.includes(host) && /^[\w./-]+\.apk$/.test(ruta ?? '');
}

const esNumero = (valor: unknown): valor is number => typeof valor === 'number';

/** A copy of the manifest with its own fields only; null when one rule is broken. */
export function leerManifiesto(documento: unknown, origenes: OrigenesDeApk): Manifiesto | null {
  const { ultima, minima, minimaParaEntrar } = (documento ?? {}) as Partial<Manifiesto>;
  if (!ultima || typeof ultima !== 'object') return null;
  const { version, versionCode, apk, megas, publicada, novedades } = ultima;
  const vale =
    esVersion(version) &&
    Number.isInteger(versionCode) &&
    versionCode >= 1 &&
    esApkPermitido(apk, origenes) &&
    esNumero(megas) &&
    megas > 0 &&
    megas <= 2000 &&
    typeof publicada === 'string' &&
    /^\d{4}-\d{2}-\d{2}$/.test(publicada) &&
    !Number.isNaN(Date.parse(publicada)) &&
    Array.isArray(novedades) &&
    novedades.length <= 6 &&
    novedades.every((una) => typeof una === 'string' && una.length >= 1 && una.length <= 140) &&
    esVersion(minima) &&
    esVersion(minimaParaEntrar) &&
    compararVersiones(minima, version) <= 0 &&
    compararVersiones(minimaParaEntrar, version) <= 0;
  if (!vale) return null;
  return {
    ultima: { version, versionCode, apk, megas, publicada, novedades: [...novedades] },
    minima,
    minimaParaEntrar,
  };
}

export function queHacer(
  instalada: string | null,
  manifiesto: Manifiesto | null,
  adentroOSinRed: boolean,
): QueHacer {
  if (!manifiesto || !esVersion(instalada)) return { tipo: 'nada' };
  const { ultima, minima, minimaParaEntrar } = manifiesto;
  const anteriorA = (otra: string) => compararVersiones(instalada, otra) < 0;
  if (anteriorA(minima)) return { tipo: 'exigir', ultima, porque: 'rota' };
  if (!adentroOSinRed && anteriorA(minimaParaEntrar))
    return { tipo: 'exigir', ultima, porque: 'entrar' };
  return anteriorA(ultima.version) ? { tipo: 'sugerir', ultima } : { tipo: 'nada' };
}

/** A suggestion that was put off stays quiet until its time, for that version only. */
export const sePuedeSugerir = (
  pospuesta: Pospuesta | null,
  version: string,
  ahora: number,
): boolean =>
  pospuesta?.version !== version || !esNumero(pospuesta.hasta) || ahora >= pospuesta.hasta;

/** The build service deletes its packages some weeks after the publication. */
export function enlaceVigente(
  { apk, publicada }: VersionPublicada,
  ahora: number,
  artefactos: string,
): boolean {
  if (!artefactos || new URL(apk).host !== new URL(artefactos).host) return true;
  return ahora - Date.parse(`${publicada}T00:00:00Z`) < DIAS_DE_GRACIA_DEL_ENLACE * DIA_MS;
}
