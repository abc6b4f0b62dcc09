/** A charge's pay link, offered to whoever holds a phone against this one. */
import { abrirEtiquetaNfc, type EtiquetaNfc, hayEtiquetaNfc } from './etiquetaNfc';

/** The ways of taking a card that this device offers. */
export const getAcceptanceRails = () => [
  { rail: 'certified_tap', available: false },
  { rail: 'taplink', available: hayEtiquetaNfc() },
  { rail: 'tap_bridge', available: false },
  { rail: 'qr_link', available: true },
];

export const isRailAvailable = (nombre: string): boolean =>
  getAcceptanceRails().some(({ rail, available }) => rail === nombre && available);

let etiqueta: EtiquetaNfc | null = null;
let ordenes = 0;
let fila: Promise<unknown> = Promise.resolve();

/** Orders run one after another, so the last one given is how the tag stays. */
function ordenar<T>(hacer: (vigente: () => boolean) => Promise<T>): Promise<T> {
  const mia = ++ordenes;
  const hecha = fila.then(() => hacer(() => mia === ordenes));
  fila = hecha;
  return hecha;
}

async function apagar(): Promise<void> {
  await etiqueta?.apagar().catch(() => undefined);
  etiqueta = null;
}

/** True when the tag is on. A stop that comes meanwhile wins. Never rejects. */
export async function startTapLink(url: string | null | undefined): Promise<boolean> {
  if (!url || !isRailAvailable('taplink')) return false;
  return ordenar(async (vigente) => {
    try {
      etiqueta = await abrirEtiquetaNfc();
      if (vigente()) await etiqueta?.encender(url);
      if (vigente()) return etiqueta !== null;
    } catch (error) {
      console.warn('No se encendió la etiqueta NFC:', error);
    }
    await apagar();
    return false;
  });
}

/** Never rejects. */
export const stopTapLink = (): Promise<void> => ordenar(apagar);
