import { datosDe } from '@/lib/api/respuestas';
import { supabase } from '@/lib/api/supabase';
import { aCentavos, aDolares, type Centavos } from '@/lib/utils/dinero/centavos';
import type { Ticket } from '../puntoDeVenta/ticket/ticket';

/** What was ordered, and by whom: all that another phone needs to charge it. */
type LoEncargado = Pick<
  Ticket,
  'documento' | 'canal' | 'lineas' | 'comprador' | 'contribuyente' | 'correo'
>;

/** An order of which a part is paid, and may have its document already. The backend keeps it for every phone. */
export interface Encargo {
  /** The sale that it began as, and those of its rest. */
  ventas: string[];
  /** The sale under which its rest is charged: the last of them. */
  resto: string;
  desde: number;
  total: Centavos;
  /** What its documents come to, and the first of them. */
  documentado: Centavos;
  documento: string | null;
  /** Still to be charged. */
  falta: Centavos;
  venta: LoEncargado;
}

/** Those of which a part has its document; with `ventaId`, the order of that sale too. A failure throws. */
export async function leerEncargos(empresaId: string, ventaId?: string): Promise<Encargo[]> {
  const leidos = datosDe(
    await supabase
      .rpc('encargos_a_medias', { p_company_id: empresaId, p_venta: ventaId })
      .retry(false),
  );
  return leidos.map(({ ventas, desde, total, documentado, documento, cobrado, venta }) => {
    const falta = aCentavos(total - cobrado);
    return {
      ventas,
      resto: ventas.at(-1)!,
      desde: Date.parse(desde),
      total: aCentavos(total),
      documentado: aCentavos(documentado),
      documento,
      // Two types of document may come to one cent more or less.
      falta: falta > 1 ? falta : 0,
      venta: venta as LoEncargado,
    };
  });
}

export const encargoDe = async (empresaId: string, ventaId: string): Promise<Encargo | undefined> =>
  (await leerEncargos(empresaId, ventaId)).find(({ ventas }) => ventas.includes(ventaId));

/** Noted again, it stays as it was. */
export async function anotarEncargo(
  company_id: string,
  { dteId, documento, canal, lineas, comprador, contribuyente, correo }: Ticket,
  total: Centavos,
): Promise<void> {
  const venta: LoEncargado = { documento, canal, lineas, comprador, contribuyente, correo };
  const { error } = await supabase
    .from('encargos')
    .upsert(
      { id: dteId, company_id, total: aDolares(total), venta },
      { onConflict: 'id', ignoreDuplicates: true },
    );
  if (error) throw error;
}

/** Nobody is to charge its rest any more. */
export async function soltarEncargo(ventaId: string): Promise<void> {
  const { error } = await supabase
    .from('encargos')
    .update({ cerrado_en: new Date().toISOString() })
    .or(`id.eq.${ventaId},restos.cs.{${ventaId}}`);
  if (error) throw error;
}
