/*
 * Translates a liquidation between the texts of its form and the records of the draft.
 * textosDeLiquidacion fills the form from the draft; registroDeLiquidacion goes back, reads the
 * amounts and has calcular derive the rest. Unfinished input survives the round trip, so a draft
 * can be stored at any moment. Judging whether it is complete is left to others.
 */
import type { Empresa } from '@/lib/api/filas';
import type { ResumenDeLiquidacion } from '@/lib/fiscal/documentos/solicitud';
import { leerMonto } from '@/lib/utils/dinero/filtrarMonto';
import { formatNumber } from '@/lib/utils/dinero/formatCurrency';
import { round2 } from '@/lib/utils/dinero/round2';
import { escribirFecha, leerFecha } from '@/lib/utils/fechas/fechaEscrita';
import { soloDigitos } from '@/lib/utils/texto/soloDigitos';
import type { Borrador } from '@/stores/factura/borrador';

/** The texts of the form. */
export interface TextosDeLiquidacion {
  inicio: string;
  fin: string;
  cantidad: string;
  operaciones: string;
  sinPercepcion: string;
  descripcion: string;
  comision: string;
  porcentaje: string;
  quienEntrega: string;
  suDocumento: string;
  observaciones: string;
}

type Registro = Pick<Borrador, 'dcl_summary' | 'extension_entrega'>;
/**
 * Null while there is no business to take names from.
 */
type Negocio = Pick<Empresa, 'commercial_name' | 'legal_name' | 'nit'> | null;

/**
 * Zero, negative or absent amounts show as an empty field, not as "0.00".
 */
const montoEscrito = (monto: unknown): string =>
  Number(monto) > 0 ? formatNumber(Number(monto)) : '';

/** What the form begins with: the draft's own figures, and the business as the one who delivers. */
export function textosDeLiquidacion(
  { dcl_summary: suma, extension_entrega: entrega }: Registro,
  negocio: Negocio,
): TextosDeLiquidacion {
  // An emptied name or document in the draft stays empty, since ?? replaces only null and
  // undefined. Among the business names || also skips empty ones, down to "Representante".
  return {
    inicio: escribirFecha(suma?.periodoLiquidacionFechaInicio),
    fin: escribirFecha(suma?.periodoLiquidacionFechaFin),
    cantidad: String(suma?.cantidadDoc ?? ''),
    operaciones: montoEscrito(suma?.valorOperaciones),
    sinPercepcion: montoEscrito(suma?.montoSinPercepcion),
    descripcion: suma?.descripSinPercepcion ?? '',
    comision: montoEscrito(suma?.comision),
    porcentaje: String(suma?.porcentComision ?? ''),
    quienEntrega:
      entrega?.nombEntrega ?? (negocio?.commercial_name || negocio?.legal_name || 'Representante'),
    suDocumento: entrega?.docuEntrega ?? negocio?.nit ?? '',
    observaciones: suma?.observaciones ?? '',
  };
}

/** Every step is rounded, as it stands in the document. */
function calcular(valorOperaciones: number, montoSinPercepcion: number, comision: number) {
  // Zero or negative when the amount without perception reaches the operations; it is not clamped
  // here.
  const subTotal = round2(valorOperaciones - montoSinPercepcion);
  // The subtotal has its 13% VAT inside, so it is divided: 400 gives 353.98.
  const montoSujetoPercepcion = round2(subTotal / 1.13);
  // Taken from the rounded base: 353.98 gives 7.08.
  const ivaPercibido = round2(montoSujetoPercepcion * 0.02);
  const ivaComision = round2(comision * 0.13);
  // The amount without perception was left out of the subtotal only for the tax, so it is paid
  // back here. For 500 less 100 with a commission of 25: 400 + 100 - 25 - 3.25 - 7.08 = 464.67.
  return {
    subTotal,
    iva: round2(subTotal - subTotal / 1.13),
    montoSujetoPercepcion,
    ivaPercibido,
    ivaComision,
    liquidoApagar: round2(subTotal + montoSinPercepcion - comision - ivaComision - ivaPercibido),
  };
}

/** The records that the document is made from, whatever is still missing in them. */
export function registroDeLiquidacion(textos: TextosDeLiquidacion) {
  const valorOperaciones = leerMonto(textos.operaciones) ?? 0;
  const montoSinPercepcion = leerMonto(textos.sinPercepcion) ?? 0;
  const comision = leerMonto(textos.comision) ?? 0;
  // A date that can't be read yet is kept as typed, so that "31/0" isn't lost. A count that is
  // blank, zero or no number becomes null. The percentage is only carried along: the calculation
  // uses the commission's amount.
  return {
    dcl_summary: {
      periodoLiquidacionFechaInicio: leerFecha(textos.inicio) ?? textos.inicio,
      periodoLiquidacionFechaFin: leerFecha(textos.fin) ?? textos.fin,
      cantidadDoc: Number(textos.cantidad) || null,
      valorOperaciones,
      montoSinPercepcion,
      descripSinPercepcion: montoSinPercepcion > 0 ? textos.descripcion : null,
      comision,
      porcentComision: textos.porcentaje || null,
      ...calcular(valorOperaciones, montoSinPercepcion, comision),
      observaciones: textos.observaciones || null,
      codLiquidacion: null,
    } satisfies ResumenDeLiquidacion,
    extension_entrega: {
      nombEntrega: textos.quienEntrega,
      docuEntrega: soloDigitos(textos.suDocumento),
      codEmpleado: null,
    },
  };
}
