import { MONTO_LEGAL_FE } from '../fiscal/montoLegal';
import type { Rail } from './pedidoDeCobro';

type Permiso = { si: true } | { si: false; porque: string };

interface Venta {
  /** "01" or "03". */
  documento: string;
  dividido?: boolean;
  mesa?: boolean;
}

const no = (porque: string): Permiso => ({ si: false, porque });

/** Whether the charge being prepared may be offered as a link to send. */
export function puedeMandarLink({ documento, dividido, mesa }: Venta): Permiso {
  if (documento === '03') return no('El crédito fiscal se cobra aquí, con tu cliente presente.');
  if (dividido) return no('Cada parte del pago dividido se cobra en el reparto.');
  if (mesa) return no('La cuenta de una mesa se cobra en la mesa.');
  return { si: true };
}

interface Cobro extends Venta {
  /** Dollars of this charge. */
  total: number;
  rail?: Rail;
  /** The buyer is identified and was stored with the charge. */
  identificado?: boolean;
}

/** Whether a link already made may be left to be collected later, freeing the cashier. */
export function puedeQuedarPorCobrar({
  documento,
  total,
  dividido,
  mesa,
  rail = 'enlace',
  identificado,
}: Cobro): Permiso {
  if (documento === '03')
    return no('El crédito fiscal lleva el NIT de tu cliente: sale de este teléfono cuando pague.');
  if (dividido)
    return no('Es una parte de un pago dividido: la factura sale entera cuando se cobren todas.');
  if (mesa) return no('La cuenta de una mesa se cierra cuando sale su factura, en este teléfono.');
  if (rail !== 'enlace')
    return no('QuickPay se paga escaneando aquí mismo: no hay link que mandar.');
  if (total < MONTO_LEGAL_FE || identificado) return { si: true };
  return no(
    `Desde $${MONTO_LEGAL_FE}, Hacienda pide identificar a tu cliente: agrega sus datos y el link los lleva.`,
  );
}
