/** Places that have words of their own for a status. */
type Lugar = 'lista' | 'inicio' | 'detalle';

interface FichaDeEstado extends Partial<Record<Lugar, string>> {
  lista: string;
  tono: 'ok' | 'espera' | 'mal' | 'info' | 'nulo';
  icono: 'check' | 'reloj' | 'alerta' | 'lapiz' | 'documentoAnular' | 'pregunta';
}

const ACEPTADO: FichaDeEstado = {
  lista: 'Aceptada',
  inicio: 'Sellada',
  detalle: 'Sellada por Hacienda',
  tono: 'ok',
  icono: 'check',
};
const PENDIENTE: FichaDeEstado = {
  lista: 'Pendiente',
  detalle: 'Pendiente en Hacienda',
  tono: 'espera',
  icono: 'reloj',
};
const RECHAZADO: FichaDeEstado = {
  lista: 'Rechazada',
  detalle: 'Rechazada por Hacienda',
  tono: 'mal',
  icono: 'alerta',
};
const BORRADOR: FichaDeEstado = { lista: 'Borrador', tono: 'nulo', icono: 'lapiz' };
const ANULADO: FichaDeEstado = { lista: 'Anulada', tono: 'nulo', icono: 'documentoAnular' };
const DESCONOCIDO: FichaDeEstado = {
  lista: 'Desconocido',
  inicio: 'Sin estado',
  tono: 'nulo',
  icono: 'pregunta',
};

/** "emitida" is a simplified invoice in force; the other Spanish spellings come from older rows. */
const ESTADOS: Partial<Record<string, FichaDeEstado>> = {
  accepted: ACEPTADO,
  aceptado: ACEPTADO,
  pending: PENDIENTE,
  signed: PENDIENTE,
  rejected: RECHAZADO,
  error: RECHAZADO,
  transitorio: {
    lista: 'Sin sello',
    detalle: 'Entregable, sin sello',
    tono: 'info',
    icono: 'reloj',
  },
  draft: BORRADOR,
  borrador: BORRADOR,
  cancelled: ANULADO,
  anulado: ANULADO,
  sin_efecto: { lista: 'Sin efecto', tono: 'nulo', icono: 'documentoAnular' },
  emitida: { lista: 'Emitida', tono: 'info', icono: 'check' },
};

/** The status that people see: one that stayed behind when another document of its sale went out was refused by nobody. */
export const estadoVisible = ({
  status,
  mh_responded_at,
}: {
  status: string;
  mh_responded_at: string | null;
}): string => (status === 'rejected' && !mh_responded_at ? 'sin_efecto' : status);

/** How a place shows a document's status. */
export function estadoDelDocumento(status: string | null | undefined, lugar: Lugar) {
  const ficha = ESTADOS[status ?? ''] ?? DESCONOCIDO;
  return { texto: ficha[lugar] ?? ficha.lista, tono: ficha.tono, icono: ficha.icono };
}

export const estaAnulado = (status = ''): boolean => ESTADOS[status] === ANULADO;

/** Statuses of a document that the authority has not judged yet. */
export const SIN_TRANSMITIR = [
  'transitorio',
  'draft',
  'pending',
  'signed',
  'contingencia',
] as const;
