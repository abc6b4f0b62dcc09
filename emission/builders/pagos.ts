import type { PagoDelResumen } from '@/lib/fiscal/documentos/documento';
import type { PagoDividido } from '@/lib/fiscal/documentos/solicitud';
import { aCentavos, aDolares } from '@/lib/utils/dinero/centavos';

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
  condicion: number,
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
