import { type TipoDte, tiposDte } from '../fiscal/tiposDte';
import type { Forma } from './formasDeLaBase';
import { datosDe } from './respuestas';
import { supabase } from './supabase';

/** What became of a sale: the document that it has, and the money of those that the authority refused. */
export type EstadoDeVenta = Forma<'estado_de_las_ventas'>[number];

/** One answer for each id: that of a sale, or of any document of it. */
export const leerVentas = async (empresaId: string, ventas: string[]): Promise<EstadoDeVenta[]> =>
  datosDe(
    await supabase
      .rpc('estado_de_las_ventas', { p_company_id: empresaId, p_ventas: ventas })
      .retry(false),
  );

export const leerVenta = async (empresaId: string, id: string): Promise<EstadoDeVenta> =>
  (await leerVentas(empresaId, [id]))[0]!;

/** Its money went back to the customer, and no document is missing. */
export const seDevolvio = ({ documento, monto, devuelto }: EstadoDeVenta): boolean =>
  !documento && !monto && devuelto > 0;

/** Whether a refused or voided sale can go on under another document. One on credit brought no money. */
export const admiteOtroDocumento = (tipo: TipoDte, venta: EstadoDeVenta): boolean =>
  tiposDte[tipo].cobra &&
  (venta.rechazada || venta.anulada) &&
  !venta.documento &&
  !seDevolvio(venta);
