import { entorno } from '../entorno';
import { pdfDeRecibo } from '../pdf/pdfDeRecibo';
import type { FsvGuardada } from '../representacion/representarFsv';
import { representarFsv } from '../representacion/representarFsv';
import { enlaceDelRecibo } from './enlaceDelRecibo';
import { logoDe } from './logoDe';

interface Fsv extends FsvGuardada {
  id: string;
  company_id: string;
  token: string;
  total: number;
  legal_name: string;
  email: string | null;
  logo_url: string | null;
}

/** A simplified invoice, by one of its unique columns. */
export async function leerFsv(por: { id: string } | { token: string }): Promise<Fsv | undefined> {
  const [columna, valor] = 'id' in por ? ['id', por.id] : ['token', por.token];
  const [fila] = await entorno().consulta<Fsv>(
    `select f.id, f.company_id, f.token, f.total, f.correlativo, f.serie, f.fecha_sv, f.created_at,
            f.documento, f.anulado_at, f.anulado_motivo,
            r.resolucion, r.rango_desde, coalesce(r.autorizado_hasta, r.rango_hasta) as rango_hasta,
            c.legal_name, c.commercial_name, c.email, c.logo_url
       from public.fsv_documentos f join public.companies c on c.id = f.company_id
       left join public.correlative_authorizations r on r.id = f.correlative_authorization_id
      where f.${columna} = $1`,
    [valor],
  );
  return fila;
}

export const pdfDeFsv = async (fila: Fsv): Promise<Uint8Array> =>
  pdfDeRecibo(representarFsv(fila), enlaceDelRecibo(fila.token), await logoDe(fila));
