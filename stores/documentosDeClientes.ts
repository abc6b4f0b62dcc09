import { datosDe } from '@/lib/api/respuestas';
import { supabase } from '@/lib/api/supabase';
import type { Ambiente } from '@/lib/fiscal/ambientes';
import { COLUMNA_AMBIENTE } from '@/lib/fiscal/ambientes';
import { type DocumentoDeCliente, TIPOS_DEL_HISTORIAL } from '@/lib/ventas/historialDelCliente';
import { alVaciarLaMemoria, mismaMemoria } from './vaciarLaMemoria';

const POR_PAGINA = 1000;
const COLUMNAS =
  'id, document_type, status, environment, client_nit, client_nrc, client_dui, total, control_number, emission_date, emission_time, created_at';

interface Guardados {
  companyId: string;
  ambiente: Ambiente | null;
  documentos: DocumentoDeCliente[];
}

let guardados: Guardados | null = null;

export function olvidarDocumentosDeClientes(): void {
  guardados = null;
}
alVaciarLaMemoria(olvidarDocumentosDeClientes);

/** What this run has already read, to draw with while fresh documents come. */
export const documentosGuardados = (
  companyId: string | undefined,
  ambiente: Ambiente | null,
): DocumentoDeCliente[] | null =>
  guardados && guardados.companyId === companyId && guardados.ambiente === ambiente
    ? guardados.documentos
    : null;

/**
 * The documents that make up the histories of a company's clients, in every state; of both
 * environments when it has none. Throws the backend's error and then keeps what it held.
 */
export async function cargarDocumentosDeClientes(
  companyId: string,
  ambiente: Ambiente | null,
  deNuevo = false,
): Promise<DocumentoDeCliente[]> {
  const yaLeidos = documentosGuardados(companyId, ambiente);
  if (yaLeidos && !deNuevo) return yaLeidos;

  const sigue = mismaMemoria();
  // By id: a document issued meanwhile moves the rest, and the last of a page comes again.
  const documentos = new Map<string, DocumentoDeCliente>();
  for (let desde = 0; ; desde += POR_PAGINA) {
    let consulta = supabase
      .from('dtes')
      .select(COLUMNAS)
      .eq('company_id', companyId)
      .in('document_type', TIPOS_DEL_HISTORIAL);
    if (ambiente) consulta = consulta.eq(COLUMNA_AMBIENTE, ambiente);
    const pagina = datosDe(
      await consulta
        .order('created_at', { ascending: false })
        .order('id', { ascending: false })
        .range(desde, desde + POR_PAGINA - 1),
    );
    for (const documento of pagina) documentos.set(documento.id, documento);
    if (pagina.length < POR_PAGINA) break;
  }
  const leidos = [...documentos.values()];
  if (sigue()) guardados = { companyId, ambiente, documentos: leidos };
  return leidos;
}
