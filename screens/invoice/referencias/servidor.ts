import type { Leida } from '@/lib/api/filas';
import { datosDe } from '@/lib/api/respuestas';
import { supabase } from '@/lib/api/supabase';
import type { Tercero } from '@/lib/fiscal/documentos/solicitud';
import type { TipoDte } from '@/lib/fiscal/tiposDte';

/** A sealed document that a note may refer to. */
export interface DocumentoReferible extends Leida<'dtes', typeof PLANAS> {
  /** A sealed document has both. */
  control_number: string;
  generation_code: string;
  /** Its date of issue, as the document itself states it. */
  fecEmi: string | null;
  /** The client's, in the document's codes. */
  direccion?: DireccionDelDocumento | null;
  /** On whose account it was sold. */
  ventaTercero?: Tercero | null;
  /** Withheld from its total. */
  ivaRete?: number | null;
  /** How it was to be paid: 1 at once, 2 on credit. */
  condicion?: number | null;
}

export interface DireccionDelDocumento {
  departamento: string;
  municipio: string;
  distrito: string;
  complemento: string;
}

const PLANAS =
  'id, document_type, control_number, generation_code, created_at, total, client_name, client_nit, client_dui, client_nrc, client_email, client_phone, client_cod_actividad, client_desc_actividad';
const COLUMNAS =
  `${PLANAS}, fecEmi:dte_json->identificacion->>fecEmi, direccion:dte_json->receptor->direccion, ventaTercero:dte_json->ventaTercero, ivaRete:dte_json->resumen->ivaRete, condicion:dte_json->resumen->condicionOperacion` as const;

/** At most this many at once; older ones are found by searching. */
export const PAGINA = 100;

export async function leerReferibles(
  companyId: string,
  tipos: readonly TipoDte[],
  texto: string,
): Promise<DocumentoReferible[]> {
  const pedido = {
    p_company_id: companyId,
    p_texto: texto.trim(),
    p_cuantos: PAGINA,
    p_referibles: [...tipos],
  };
  return datosDe(
    await supabase
      .rpc('buscar_documentos', pedido)
      .select(COLUMNAS)
      .order('created_at', { ascending: false })
      .overrideTypes<DocumentoReferible[], { merge: false }>(),
  );
}
