import type { PartePagada } from '@/lib/api/leerPartesCobradas';
import { uuid } from '@/lib/device/azar';
import { aCentavos, aDolares, type Centavos } from '@/lib/utils/dinero/centavos';
import { repartirEnPartes } from '@/lib/utils/dinero/repartirEnPartes';
import type { PagoDeLaVenta } from '../../venta/borradorDeLaVenta';

export interface Parte {
  id: string;
  method: string;
  /** 0 while it has no amount. */
  centavos: Centavos;
}

/** A part whose money is in the register. */
export interface ParteCobrada extends Parte {
  /** Its row in `payments`. */
  pagoId: string;
  referencia?: string | null;
  /** The address that its payer gave the gateway. */
  correo?: string | null;
}

/** A sale paid in parts. */
export interface Reparto {
  /** All of them, as they are listed. */
  partes: Parte[];
  /** In the order they were collected. */
  cobradas: ParteCobrada[];
}

export const SIN_REPARTIR: Reparto = { partes: [], cobradas: [] };

// Parts outlive the app, so a counter would give two of them one id.
const parteNueva = (centavos = 0): Parte => ({ id: uuid(), method: '01', centavos });

export const estaCobrada = ({ cobradas }: Reparto, { id }: Parte): boolean =>
  cobradas.some((cobrada) => cobrada.id === id);

export const porCobrar = (reparto: Reparto): Parte[] =>
  reparto.partes.filter((parte) => !estaCobrada(reparto, parte));

export const loCobrado = (reparto: Reparto | null): Centavos =>
  (reparto?.cobradas ?? []).reduce((suma, { centavos }) => suma + centavos, 0);

export const loQueResta = (reparto: Reparto | null, total: Centavos): Centavos =>
  Math.max(0, total - loCobrado(reparto));

export const numeroDeLaParte = ({ partes }: Reparto, { id }: Parte): number =>
  partes.findIndex((parte) => parte.id === id) + 1;

/** What is left, in equal parts; the collected ones stay. */
export function dividir(reparto: Reparto, total: Centavos, cuantas: number): Reparto {
  const resta = loQueResta(reparto, total);
  if (resta === 0) return reparto;
  const cobradas = reparto.partes.filter((parte) => estaCobrada(reparto, parte));
  return { ...reparto, partes: [...cobradas, ...repartirEnPartes(resta, cuantas).map(parteNueva)] };
}

export const conOtraParte = (reparto: Reparto): Reparto => ({
  ...reparto,
  partes: [...reparto.partes, parteNueva()],
});

/** Notes a part as collected, and shares what is left among the others. */
export function conParteCobrada(antes: Reparto, total: Centavos, cobrada: ParteCobrada): Reparto {
  const ahora: Reparto = {
    partes: antes.partes.map((parte) => (parte.id === cobrada.id ? cobrada : parte)),
    cobradas: [...antes.cobradas, cobrada],
  };
  const resta = loQueResta(ahora, total);
  const otras = porCobrar(ahora);
  const quedan = resta === 0 ? [] : otras.length > 0 ? otras : [parteNueva()];
  const montos = repartirEnPartes(resta, quedan.length);
  return {
    ...ahora,
    partes: [
      ...ahora.partes.filter((parte) => estaCobrada(ahora, parte)),
      ...quedan.map((parte, i) => ({ ...parte, centavos: montos[i] ?? 0 })),
    ],
  };
}

/**
 * A sale with the parts that the register holds of it, and what is left open as it was laid out. Money that
 * goes beyond the total, as when a given-up charge was paid late, is no part of it.
 */
export function conPartesPagadas(
  antes: Reparto | null,
  total: Centavos,
  pagadas: readonly PartePagada[],
): Reparto | null {
  const mismas = String(pagadas.map(({ id }) => id).sort());
  if (
    antes?.partes.reduce((suma, { centavos }) => suma + centavos, 0) === total &&
    String(antes.cobradas.map(({ pagoId }) => pagoId).sort()) === mismas
  )
    return antes;
  let reparto = SIN_REPARTIR;
  for (const { id, amount, payment_method, reference, payer_email } of pagadas) {
    const parte = { id, method: payment_method, centavos: aCentavos(amount) };
    if (parte.centavos > loQueResta(reparto, total)) continue;
    const conElla = { ...reparto, partes: [...reparto.partes, parte] };
    const cobrada = { ...parte, pagoId: id, referencia: reference, correo: payer_email };
    reparto = conParteCobrada(conElla, total, cobrada);
  }
  return reparto.cobradas.length > 0 ? reparto : null;
}

/** The document names the form of the largest part, of equal ones the earliest's. */
export function pagoDelReparto({ cobradas }: Reparto): PagoDeLaVenta {
  const mayor = Math.max(...cobradas.map(({ centavos }) => centavos));
  return {
    paymentMethod: cobradas.find(({ centavos }) => centavos === mayor)?.method ?? '01',
    paymentReference: cobradas.find(({ referencia }) => referencia)?.referencia ?? null,
    paymentIds: cobradas.map(({ pagoId }) => pagoId),
    pagos: cobradas.map(({ method, centavos, referencia = null }) => ({
      codigo: method,
      monto: aDolares(centavos),
      referencia,
    })),
    correo: cobradas.find(({ correo }) => correo)?.correo ?? null,
  };
}
