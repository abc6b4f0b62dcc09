import {
  CONTINGENCIA,
  type CodigoDeContingencia,
  causaDeContingencia,
} from '../catalogos/contingencia';
import { fichaDte } from '../tiposDte';
import type { RespuestaDelMH } from './respuestaDelMH';

/** Why the backend did not transmit a document, as its reply names it. */
export type CausaDelServidor = 'mh_indisponible' | 'credenciales_mh' | 'documento';

export type ClaseDeFallo =
  'veredicto' | 'sin_conexion' | 'gestor_caido' | 'mh_indisponible' | 'credenciales' | 'propio';

export interface LecturaDelFallo {
  mhResponse?: RespuestaDelMH | null;
  causa?: string | null;
  /** The backend said something; its silence is a failure of its own. */
  hayCuerpo: boolean;
  dispositivoEnLinea: boolean;
}

export function clasificarFallo(fallo: LecturaDelFallo): ClaseDeFallo {
  if (fallo.mhResponse) return 'veredicto';
  if (!fallo.hayCuerpo) return fallo.dispositivoEnLinea ? 'gestor_caido' : 'sin_conexion';
  switch (fallo.causa as CausaDelServidor) {
    case 'mh_indisponible':
      return 'mh_indisponible';
    case 'credenciales_mh':
      return 'credenciales';
    default:
      return 'propio';
  }
}

/** The failures for which the law lets a signed document go to the client without its seal. */
const CONTINGENCIA_POR_CLASE: Partial<Record<ClaseDeFallo, CodigoDeContingencia>> = {
  sin_conexion: CONTINGENCIA.internet,
  mh_indisponible: CONTINGENCIA.hacienda,
  gestor_caido: CONTINGENCIA.emisor,
};

const SIN_ENTREGA: Partial<Record<ClaseDeFallo, string>> = {
  veredicto: 'Hacienda sí respondió y objetó el documento: hay que corregirlo, no diferirlo.',
  credenciales:
    'Tus credenciales del Ministerio de Hacienda no están funcionando. Eso se arregla en Ajustes; no es una contingencia.',
  propio: 'El envío falló por un problema del sistema, no por una contingencia.',
};

export type DecisionDeEntrega =
  { procede: true; tipoContingencia: CodigoDeContingencia } | { procede: false; motivo: string };

/** Whether a signed document that could not be transmitted may be handed over, and under which cause. */
export function decidirEntregaTransitoria(clase: ClaseDeFallo, tipoDte: string): DecisionDeEntrega {
  const tipoContingencia = CONTINGENCIA_POR_CLASE[clase];
  if (!tipoContingencia) return { procede: false, motivo: SIN_ENTREGA[clase] ?? clase };
  if (fichaDte(tipoDte)?.admiteContingencia) return { procede: true, tipoContingencia };
  return {
    procede: false,
    motivo: `El documento tipo ${tipoDte} no admite contingencia según la Normativa, así que no se puede entregar sin sello.`,
  };
}

/** What the first section of a document says when it was handed over before it was transmitted. */
export const estampaDeContingencia = (tipo: number, motivo?: string | null) => ({
  tipoModelo: 2,
  tipoOperacion: 2,
  tipoContingencia: tipo,
  motivoContin: tipo === CONTINGENCIA.otra ? motivo || 'Falla de conectividad local' : null,
});

const porque = (tipo: number): string =>
  causaDeContingencia(tipo)?.porque ?? 'hay una contingencia abierta';

/** For the issuer, about a document that the client takes along without its seal. */
export const avisoParaElEmisor = (tipo: number): string =>
  `Entrégale el documento al cliente: está firmado y es válido. Como ${porque(tipo)}, quedó pendiente del sello. Lo seguimos reintentando solos y te avisamos cuando lo tenga.`;

/** The same, when not even the signature could be had: nothing may be handed over yet. */
export const AVISO_SIN_FIRMA =
  'El documento quedó guardado, pero todavía sin firma: nuestro servidor no está respondiendo. Lo firmamos y lo enviamos solos; entrégaselo al cliente cuando tenga su sello.';
