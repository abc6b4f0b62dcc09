/** What the clients' screens ask of the backend. A failure throws. */
import type { Empresa } from '@/lib/api/filas';
import { datosDe } from '@/lib/api/respuestas';
import { supabase } from '@/lib/api/supabase';
import { suyos } from '@/lib/api/suyos';
import { todasLasFilas } from '@/lib/api/todasLasFilas';
import type { ConIdentidad, DocumentoDeCliente } from '@/lib/ventas/historialDelCliente';

export const resumenDeClientes = async (empresa: Empresa) =>
  datosDe(await supabase.rpc('resumen_de_clientes', { p_company_id: empresa.id }));

const COLUMNAS =
  'id, document_type, status, environment, client_nit, client_nrc, client_dui, total, control_number, emission_date, emission_time, created_at';

/** Oldest first: a document issued between two pages moves none of the others. */
export const cargarDocumentosDelCliente = (
  empresa: Pick<Empresa, 'id' | 'mh_environment'>,
  { nit = null, nrc = null }: ConIdentidad,
): Promise<DocumentoDeCliente[]> =>
  todasLasFilas((desde, hasta) =>
    supabase
      .rpc('documentos_del_cliente', { p_company_id: empresa.id, p_nit: nit, p_nrc: nrc })
      .select(COLUMNAS)
      .match(suyos(empresa))
      .order('created_at')
      .order('id')
      .range(desde, hasta),
  );
