/*
 * Chooses the words and the tone for a document that shows no seal, and writes the hour of one
 * that has it. `vistaDe` goes by precedence: annulled, then waiting for a signature, then a lookup
 * by status with a general view as fallback. Each view's tone is also a key of `DIBUJOS`, which
 * gives the colours, icon and ink. Nothing here keeps state, and the views are shared constants.
 */
import { estaAnulado } from '@/lib/fiscal/documentos/estadosDelDocumento';
import { relojSV } from '@/lib/utils/fechas/diaSV';
import type { NombreDeIcono } from '@/ui/iconos/trazos';
import { app, type TonoDeEstado } from '@/ui/tokens';
import type { DocumentoEmitido } from '../servidor';

/** How a document that bears no seal yet presents itself. */
export interface VistaDeEstado {
  /** Its end is emphasised. */
  titular: [string, string];
  bajada: string;
  tono: TonoDeEstado;
  estado: string;
  /** Where the word is quieter than the picture. */
  tonoDelEstado?: TonoDeEstado;
}

/**
 * The key is a plain string, so the type admits a status that has no entry here; `vistaDe` covers
 * that case.
 */
const VISTAS: Readonly<Record<string, VistaDeEstado>> = {
  transitorio: {
    titular: ['Entregable, ', 'sin sello.'],
    bajada: 'Está firmada y es válida: entrégasela a tu cliente.',
    tono: 'info',
    estado: 'Entregable, sin sello',
  },
  pending: {
    titular: ['Enviada a ', 'Hacienda.'],
    bajada: 'Todavía no responde. La verás sellada en Mis facturas.',
    tono: 'espera',
    estado: 'Pendiente en Hacienda',
  },
  rejected: {
    titular: ['Hacienda la ', 'rechazó.'],
    bajada: 'Abre la factura para ver qué pide corregir.',
    tono: 'mal',
    estado: 'Rechazada',
  },
  draft: {
    titular: ['Guardada como ', 'borrador.'],
    bajada: 'Está guardada de forma segura en Mis facturas.',
    tono: 'nulo',
    estado: 'Borrador',
  },
};

export const SIN_FIRMA: VistaDeEstado = {
  titular: ['Guardada, ', 'sin firma.'],
  bajada: 'La firmamos y la enviamos solos. Entrégasela a tu cliente cuando tenga su sello.',
  tono: 'espera',
  estado: 'Guardada, sin firma',
};

const ANULADA: VistaDeEstado = {
  titular: ['Factura ', 'anulada.'],
  bajada: 'Ya no vale, y no se entrega.',
  tono: 'nulo',
  estado: 'Anulada',
};

const CREADA: VistaDeEstado = {
  titular: ['Factura ', 'creada.'],
  bajada: 'Quedó guardada correctamente.',
  tono: 'ok',
  estado: 'Creada',
  tonoDelEstado: 'nulo',
};

type Emitido = Pick<DocumentoEmitido, 'status' | 'is_contingency' | 'transitorio_desde'>;

/**
 * Waits for its signature, which the backend could not give: nothing can be handed over yet. A test waits for
 * nothing once the business is live.
 */
export const esperaSuFirma = (documento: Emitido | null): boolean =>
  documento?.status === 'draft' && documento.is_contingency && !!documento.transitorio_desde;

/**
 * `faltaLaFirma` changes the subtitle of a plain draft and nothing else.
 */
export function vistaDe(documento: Emitido | null, faltaLaFirma: boolean): VistaDeEstado {
  const status = documento?.status;
  if (estaAnulado(status)) return ANULADA;
  // Such a document also has status `draft`, so it must be caught before the lookup, which would
  // call it a plain draft.
  if (esperaSuFirma(documento)) return SIN_FIRMA;
  // With no document, or a status outside the four keys, the general "created" view is shown.
  const vista = VISTAS[status ?? ''] ?? CREADA;
  // The draft view is copied before its subtitle changes, since the constant is shared by later
  // calls.
  return status === 'draft' && faltaLaFirma
    ? {
        ...vista,
        bajada: 'Así de fácil vas a crear tus facturas. Para enviarlas a Hacienda falta tu firma.',
      }
    : vista;
}

interface DibujoDeEstado {
  colores: [string, string];
  icono: NombreDeIcono;
  tinta: string;
}

/**
 * A `Record` over the tone type makes the compiler demand a drawing for a newly added tone.
 */
export const DIBUJOS: Record<TonoDeEstado, DibujoDeEstado> = {
  ok: { colores: ['#5EE08F', '#16A34A'], icono: 'check', tinta: app.blanco },
  info: { colores: ['#7FB0FF', '#2563EB'], icono: 'reloj', tinta: app.blanco },
  espera: { colores: ['#F7D47A', '#D99A1C'], icono: 'reloj', tinta: app.tinta },
  mal: { colores: ['#FF8A80', '#DC2626'], icono: 'alerta', tinta: app.blanco },
  nulo: { colores: ['#4A4A4A', '#2D2D2D'], icono: 'documento', tinta: app.texto },
};

/** When the authority sealed it, by El Salvador's clock. */
export function aceptadaALas(instante: string | null): string {
  // `toISOString` prints UTC fields, so the hour is El Salvador's because `relojSV` gives a clock
  // already set to it. Characters 11 to 19 hold the time: `…T14:05:09.000Z` becomes `14:05:09`.
  // With no clock, the text goes without an hour.
  const reloj = relojSV(instante);
  return reloj ? `Aceptada a las ${reloj.toISOString().slice(11, 19)}` : 'Aceptada';
}
