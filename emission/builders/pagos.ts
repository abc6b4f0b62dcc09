import { aCentavos, aDolares } from '@/lib/utils/centavos';
import { textoONull } from '@/lib/utils/textoONull';
import type { PagoDelResumen } from './documento';
import type { DTERequest, PagoDividido } from './solicitud';

/** Cards, transfer, bitcoin: their reference travels in the document and they never merge. */
const ELECTRONICOS = ['02', '03', '05', '11'];
/** How far a split may miss the total: what rounding explains, and no more. */
const TOLERANCIA_CENTAVOS = 5;
const A_CREDITO = 2;

export const esPagoElectronico = (codigo: unknown): boolean =>
  ELECTRONICOS.includes(String(codigo ?? ''));

const referenciaDe = (codigo: string, referencia: string | null | undefined): string | null =>
  esPagoElectronico(codigo) && referencia ? String(referencia).slice(0, 50) : null;

const plazoDe = (condicion: number) =>
  condicion === A_CREDITO ? { plazo: '01', periodo: 30 } : { plazo: null, periodo: null };

/** The whole total in one form. */
export const pagoUnico = (
  codigo: string | undefined,
  montoPago: number,
  condicion = 1,
  referencia?: string | null,
): PagoDelResumen => ({
  codigo: codigo ?? '01',
  montoPago,
  referencia: referenciaDe(codigo ?? '01', referencia),
  ...plazoDe(condicion),
});

/**
 * A split as the summary reports it, adding up to the total to the cent; null when it is none, or
 * misses the total by more than rounding explains.
 */
export function repartirPagos(
  pagos: PagoDividido[] | null | undefined,
  total: number,
  condicion: number,
): PagoDelResumen[] | null {
  if (!Array.isArray(pagos)) return null;
  const porciones: { codigo: string; centavos: number; referencia: string | null }[] = [];
  for (const pago of pagos) {
    const codigo = String(pago?.codigo ?? '').trim();
    const centavos = aCentavos(Number(pago?.monto)) || 0;
    if (!codigo || centavos <= 0) continue;
    const igual =
      !esPagoElectronico(codigo) && porciones.find((porcion) => porcion.codigo === codigo);
    if (igual) igual.centavos += centavos;
    else porciones.push({ codigo, centavos, referencia: referenciaDe(codigo, pago.referencia) });
  }

  const aPagar = aCentavos(total);
  if (porciones.length < 2 || aPagar <= 0) return null;
  const diferencia = aPagar - porciones.reduce((suma, { centavos }) => suma + centavos, 0);
  if (Math.abs(diferencia) > TOLERANCIA_CENTAVOS) return null;
  const mayor = porciones.reduce((a, b) => (b.centavos > a.centavos ? b : a));
  mayor.centavos += diferencia;
  if (mayor.centavos <= 0) return null;

  return porciones.map(({ codigo, centavos, referencia }) => ({
    codigo,
    montoPago: aDolares(centavos),
    referencia,
    ...plazoDe(condicion),
  }));
}

/** What a document names as its electronic payment. */
export function referenciaElectronicaDe(pagos: unknown): string | null {
  if (!Array.isArray(pagos)) return null;
  const pago = pagos.find((uno) => esPagoElectronico(uno?.codigo) && uno.referencia);
  return pago ? String(pago.referencia) : null;
}

export const esDividido = (pagos: unknown): boolean => Array.isArray(pagos) && pagos.length > 1;

type PagoDeLaSolicitud = Pick<DTERequest, 'paymentMethod' | 'paymentReference' | 'pagos'>;

/** How a stored document was paid, for building it anew. */
export function pagoDelDocumentoOriginal(documento: unknown): PagoDeLaSolicitud {
  const resumen = (documento as { resumen?: { pagos?: unknown; numPagoElectronico?: unknown } })
    ?.resumen;
  const pagos = (Array.isArray(resumen?.pagos) ? resumen.pagos : []).filter(
    (pago) =>
      typeof pago?.codigo === 'string' &&
      /^[0-9]{2}$/.test(pago.codigo) &&
      pago.montoPago != null &&
      Number.isFinite(Number(pago.montoPago)),
  );
  if (pagos.length === 0) return {};
  if (pagos.length === 1)
    return {
      paymentMethod: pagos[0].codigo,
      paymentReference: textoONull(pagos[0].referencia) ?? textoONull(resumen?.numPagoElectronico),
    };
  return {
    pagos: pagos.map(({ codigo, montoPago, referencia }) => ({
      codigo,
      monto: Number(montoPago),
      referencia: textoONull(referencia),
    })),
  };
}
