import { entorno } from '../entorno';

/**
 * Why a document may not go out: another one has its sale, say. A draft that was stored just as that one went out is
 * set aside, or it would ask to be sent for ever.
 */
export async function reparoDeSuVenta(dteId: string): Promise<string | null> {
  const { consulta } = entorno();
  const [fila] = await consulta<{ reparo: string | null }>(
    'select privado.reparo_por_su_dinero(d) as reparo from public.dtes d where id = $1',
    [dteId],
  );
  if (!fila?.reparo) return null;
  await consulta(
    `select privado.apartar_borradores(array[d.id], otro.id)
       from public.dtes d, privado.documento_de_la_venta(d.company_id, d.venta_id, d.environment, d.id) otro
      where d.id = $1 and otro.salio`,
    [dteId],
  );
  return fila.reparo;
}
