import { aCentavos, aDolares, type Centavos } from '@/lib/utils/dinero/centavos';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import {
  brutoDeNetoEnCentavos,
  IVA_PORCENTAJE,
  ivaContenidoEnCentavos,
  ivaDeNetoEnCentavos,
  netoDeBrutoEnCentavos,
} from './iva';

/** Exact amounts lie at most two cents apart; this is only where a search gives up. */
const ALCANCE = 200;

const seConserva = (bruto: Centavos): boolean =>
  brutoDeNetoEnCentavos(netoDeBrutoEnCentavos(bruto)) === bruto;

/** Whether a net price exists that, with its VAT, comes back to this gross amount. */
export const esBrutoExacto = (bruto: Centavos): boolean =>
  Number.isFinite(bruto) && bruto > 0 && seConserva(bruto);

function exactoHacia(bruto: Centavos, paso: 1 | -1): Centavos | null {
  for (let lejos = 1; lejos <= ALCANCE; lejos++) {
    const candidato = bruto + paso * lejos;
    if (esBrutoExacto(candidato)) return candidato;
  }
  return null;
}

export const brutosExactosCercanos = (bruto: Centavos) => ({
  abajo: exactoHacia(bruto, -1),
  arriba: exactoHacia(bruto, 1),
});

export interface ExplicacionDePrecio {
  /** The price totals the same as a consumer invoice and as a tax-credit one. */
  exacto: boolean;
  ccf: { neto: number; iva: number; total: number };
  fe: { total: number; ivaContenido: number };
  /** Prices beside it that are exact, the lower first. */
  sugerencias: number[];
  mensaje: string;
}

/** What a price in the catalogue, VAT inside, becomes on each kind of invoice. */
export function explicarPrecio(precio: number): ExplicacionDePrecio {
  const bruto = aCentavos(precio);
  const neto = netoDeBrutoEnCentavos(bruto);
  const iva = ivaDeNetoEnCentavos(neto);
  const ccf = { neto: aDolares(neto), iva: aDolares(iva), total: aDolares(neto + iva) };
  const fe = { total: aDolares(bruto), ivaContenido: aDolares(ivaContenidoEnCentavos(bruto)) };
  const exacto = seConserva(bruto);

  const total = formatCurrency(fe.total);
  const sumaCcf = `${formatCurrency(ccf.neto)} + ${formatCurrency(ccf.iva)}`;
  if (exacto) {
    const mensaje = `Precio exacto. A consumidor final cobras ${total} con ${formatCurrency(fe.ivaContenido)} de IVA incluido; a una empresa, ${sumaCcf} de IVA = ${formatCurrency(ccf.total)}. El mismo total y el mismo IVA en los dos casos.`;
    return { exacto, ccf, fe, sugerencias: [], mensaje };
  }

  const { abajo, arriba } = brutosExactosCercanos(bruto);
  const sugerencias = [abajo, arriba].filter((cerca) => cerca !== null).map(aDolares);
  const consejo =
    sugerencias.length > 0
      ? `Si quieres que el total sea el mismo para los dos, usa ${sugerencias.map((uno) => formatCurrency(uno)).join(' o ')}.`
      : '';
  const mensaje = `A consumidor final cobras ${total} exacto. Pero como Crédito Fiscal el IVA se suma aparte y este precio no da redondo: ${sumaCcf} = ${formatCurrency(ccf.total)}. Con ${IVA_PORCENTAJE}% no existe un precio sin IVA que llegue a ${total}. ${consejo}`;
  return { exacto, ccf, fe, sugerencias, mensaje };
}
