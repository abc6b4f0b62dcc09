import { estaApp } from '@/lib/device/actualizaciones';

const MESES = 'ene feb mar abr may jun jul ago sep oct nov dic'.split(' ');

/** The version of the installed package, or null where none is installed. */
export function versionInstalada(): string | null {
  try {
    const { instalada, version } = estaApp();
    return (instalada && version) || null;
  } catch {
    return null;
  }
}

/** The version as a person tells it to support. */
export function versionDeEstaApp(): string {
  try {
    const { instalada, version, declarada, actualizada } = estaApp();
    if (!instalada) return declarada ? `${declarada} · desarrollo` : 'desarrollo';
    const cual = version || declarada || '—';
    return actualizada && !Number.isNaN(actualizada.getTime())
      ? `${cual} · actualizada el ${actualizada.getDate()} ${MESES[actualizada.getMonth()]}`
      : cual;
  } catch {
    return '—';
  }
}
