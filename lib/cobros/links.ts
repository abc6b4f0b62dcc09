import type { Fila } from '../api/filas';
import { formatCurrency } from '../utils/dinero/formatCurrency';
import { round2 } from '../utils/dinero/round2';
import { diaSV } from '../utils/fechas/diaSV';

/** How a gateway charge reads as a payment link. Every function takes the screen's one clock. */

export const VIGENCIA_DEL_LINK_MS = 86_400_000;
const VENCE_PRONTO_MS = 7_200_000;
const RECIEN_PAGADO_MS = 600_000;

export type FilaDeCobro = Pick<
  Fila<'payment_intents'>,
  'id' | 'amount' | 'status' | 'created_at' | 'updated_at' | 'url_enlace' | 'url_qr' | 'mode'
>;

export type EstadoDelLink = 'vivo' | 'pagado' | 'rechazado' | 'cancelado' | 'vencido';

export interface Link {
  id: string;
  monto: number;
  estado: EstadoDelLink;
  creado: string;
  pagadoEn: string | null;
  /** Milliseconds of life left. */
  queda: number;
  /** What its ring shows, 0 to 1. */
  avance: number;
  vencePronto: boolean;
  recienPagado: boolean;
  url: string | null;
  qr: string | null;
  /** Left to be collected later: the backend issues its document. */
  cuentaPorCobrar: boolean;
}

const FINALES: Partial<Record<string, EstadoDelLink>> = {
  paid: 'pagado',
  declined: 'rechazado',
  cancelled: 'cancelado',
  expired: 'vencido',
};

/** Not a number when the instant is unreadable, and so never within any bound. */
const desde = (instante: string | null, ahora: number) => ahora - Date.parse(instante ?? '');

const estadoDelLink = (fila: FilaDeCobro, ahora: number): EstadoDelLink =>
  FINALES[fila.status] ??
  (fila.url_enlace && desde(fila.created_at, ahora) < VIGENCIA_DEL_LINK_MS ? 'vivo' : 'vencido');

export function leerLink(fila: FilaDeCobro, ahora: number): Link {
  const estado = estadoDelLink(fila, ahora);
  const vivo = estado === 'vivo';
  const pagadoEn = estado === 'pagado' ? fila.updated_at || fila.created_at : null;
  const queda = vivo ? VIGENCIA_DEL_LINK_MS - Math.max(0, desde(fila.created_at, ahora)) : 0;
  return {
    id: fila.id,
    monto: round2(Number(fila.amount) || 0),
    estado,
    creado: fila.created_at,
    pagadoEn,
    queda,
    avance: estado === 'pagado' ? 1 : queda / VIGENCIA_DEL_LINK_MS,
    vencePronto: vivo && queda <= VENCE_PRONTO_MS,
    recienPagado: desde(pagadoEn, ahora) <= RECIEN_PAGADO_MS,
    url: fila.url_enlace || null,
    qr: fila.url_qr || null,
    cuentaPorCobrar: fila.mode === 'cuenta_por_cobrar',
  };
}

const suma = (links: Link[]) => round2(links.reduce((total, { monto }) => total + monto, 0));

const ultimoPrimero = (campo: 'creado' | 'pagadoEn') => (uno: Link, otro: Link) =>
  Date.parse(otro[campo] ?? '') - Date.parse(uno[campo] ?? '') || 0;

export function resumenDeLinks(filas: readonly FilaDeCobro[], ahora: number) {
  const links = filas.map((fila) => leerLink(fila, ahora));
  const vivos = links.filter(({ estado }) => estado === 'vivo').sort((a, b) => a.queda - b.queda);
  const pagados = links.filter(({ estado }) => estado === 'pagado').sort(ultimoPrimero('pagadoEn'));
  const hoy = diaSV(ahora);
  const deHoy = pagados.filter(({ pagadoEn }) => diaSV(pagadoEn) === hoy);
  return {
    vivos,
    porCobrar: suma(vivos),
    masUrgente: vivos[0] ?? null,
    pagados,
    cobradoHoy: suma(deHoy),
    pagosHoy: deHoy.length,
    recienPagados: pagados.filter(({ recienPagado }) => recienPagado),
    sinPagar: links
      .filter(({ estado }) => estado !== 'vivo' && estado !== 'pagado')
      .sort(ultimoPrimero('creado')),
    hayHistoria: links.length > 0,
  };
}

export type ResumenDeLinks = ReturnType<typeof resumenDeLinks>;

/** What travels with a link. */
export const mensajeDelLink = (monto: number, url: string): string =>
  `Paga tu compra de ${formatCurrency(monto)} de forma segura aquí: ${url}`;
