import type { DocumentoDeEntrega } from '@/lib/entrega/documentoDeEntrega';
import { diaSV } from '@/lib/utils/fechas/diaSV';
import { mesCorto } from '@/lib/utils/fechas/fechaEnPalabras';

/** A quick sale that has its document: a Factura when it has a `dteId`, else a simplified invoice. */
export interface VentaLista {
  amount: number;
  metodo: string;
  fecha: Date;
  token?: string | null;

  dteId?: string;
  numeroControl?: string | null;
  cliente?: string | null;
  sellada?: boolean;
  avisoTransitorio?: string | null;
  /** It waits for its signature: there is nothing to hand over yet. */
  sinFirma?: boolean;
  avisoDeNumeracion?: string | null;
  /** Tells that it was out before the last try, which asked for something else. */
  avisoDeAntes?: string | null;

  /** The simplified invoice's row; of one paid through the gateway only the number is known at first. */
  id?: string;
  /** 0 for a Factura. */
  correlativo: number;
  /** Numbers left in its range. */
  restantes?: number;
}

export function documentoDeEntrega(venta: VentaLista): DocumentoDeEntrega {
  const { dteId, id = null, correlativo, numeroControl, cliente } = venta;
  const comun = { token: venta.token || null, monto: venta.amount };
  return dteId
    ? { ...comun, tipo: 'dte', id: dteId, codigo: '01', numeroControl, cliente }
    : { ...comun, tipo: 'fsv', id, correlativo };
}

/** "05 mar 2026" */
export function diaDeLaVenta({ fecha }: VentaLista): string {
  const [anio, mes, dia] = diaSV(fecha).split('-');
  return `${dia} ${mesCorto(Number(mes) - 1)} ${anio}`;
}
