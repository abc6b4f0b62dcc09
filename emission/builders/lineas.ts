import type { TributoDelResumen } from '@/lib/fiscal/documentos/documento';
import type { DTERequestItem } from '@/lib/fiscal/documentos/solicitud';
import { ivaDeNetoEnCentavos } from '@/lib/fiscal/precios/iva';
import { aCentavos, aDolares } from '@/lib/utils/dinero/centavos';
import { round2 } from '@/lib/utils/dinero/round2';

/** A percentage off an amount, and what remains, both to the cent. Half a cent given away whole leaves none. */
export function descontar(bruto: number, porcentaje: number | null | undefined) {
  const montoDescu = round2((bruto * (porcentaje || 0)) / 100);
  return { montoDescu, venta: round2(Math.max(0, bruto - montoDescu)) };
}

/** A line priced as typed: net for notes and remissions, without VAT for exports and purchases. */
export function lineaConDescuento({ quantity, unitPrice, discount }: DTERequestItem) {
  const precioUni = round2(unitPrice);
  return { precioUni, ...descontar(quantity * precioUni, discount) };
}

/** As many as a line admits. */
export const aOchoDecimales = (monto: number): number => Math.round(monto * 1e8) / 1e8;

/** Adds in cents all the way, so that binary fractions never gather into one. */
export const sumar = (montos: number[]): number =>
  montos.reduce((suma, monto) => round2(suma + monto), 0);

export const ivaSobre = (neto: number): number => aDolares(ivaDeNetoEnCentavos(aCentavos(neto)));

export const tributoIva = (valor: number): TributoDelResumen => ({
  codigo: '20',
  descripcion: 'Impuesto al Valor Agregado 13%',
  valor,
});

/** What a summary names: whatever its lines do, the VAT also when it comes to nothing. */
export function tributosDelResumen(
  conIva: boolean,
  iva: number,
  especificos: TributoDelResumen[],
): TributoDelResumen[] | null {
  const nombrados = conIva ? [tributoIva(iva), ...especificos] : especificos;
  return nombrados.length > 0 ? nombrados : null;
}

export const nombraElIva = (lineas: readonly { tributos?: string[] | null }[]): boolean =>
  lineas.some(({ tributos }) => tributos?.includes('20'));
