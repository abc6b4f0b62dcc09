/** Deletion of the account. A refusal is thrown as the sentence that the person reads. */
import { invocar } from '@/lib/api/invocar';
import { datosDe } from '@/lib/api/respuestas';
import { supabase } from '@/lib/api/supabase';
import { anotarEliminacion } from '@/lib/sesion/eliminacionPedida';

const EN_UN_MOMENTO = 'Inténtalo de nuevo en un momento.';

export async function pedirCodigoDeEliminacion(): Promise<void> {
  const { enviado } = await invocar<{ enviado?: boolean }>(
    'pedir-confirmacion',
    { operacion: 'eliminar_cuenta' },
    EN_UN_MOMENTO,
  );
  if (!enviado) throw new Error(EN_UN_MOMENTO);
}

/** Answers the instant of the deletion. */
export async function eliminarMiCuenta(codigo: string): Promise<string> {
  const siFalla = 'No se pudo eliminar. Inténtalo de nuevo.';
  const { ok, seBorraEl } = await invocar<{ ok?: boolean; seBorraEl?: string }>(
    'eliminar-mi-cuenta',
    { codigo },
    siFalla,
  );
  if (!ok || !seBorraEl) throw new Error(siFalla);
  anotarEliminacion(seBorraEl);
  return seBorraEl;
}

/** What the owner who leaves still owes the authority. */
export async function leerPendientesConHacienda() {
  const [documentos, meses] = await Promise.all([
    supabase.rpc('documentos_sin_transmitir'),
    supabase.rpc('meses_sin_declarar'),
  ]);
  return { documentos: datosDe(documentos), meses: datosDe(meses) };
}

export interface Descarga {
  url: string;
  documentos: number;
  pdfs: number;
  megas: number;
}

export async function exportarMisDocumentos(companyId: string): Promise<Descarga> {
  const { ok, url, ...cuentas } = await invocar<{ ok?: boolean } & Partial<Descarga>>(
    'exportar-mis-documentos',
    { companyId },
    EN_UN_MOMENTO,
  );
  if (!ok || !url) throw new Error(EN_UN_MOMENTO);
  return { documentos: 0, pdfs: 0, megas: 0, ...cuentas, url };
}

/** When the person's account will be deleted, if that was asked for. */
export async function leerEliminacion(): Promise<string | null> {
  const { data, error } = await supabase.rpc('mi_eliminacion');
  if (error) throw error;
  const seBorraEl = data?.se_borra_el ?? null;
  anotarEliminacion(seBorraEl);
  return seBorraEl;
}

export async function conservarMiCuenta(): Promise<void> {
  const { data, error } = await supabase.rpc('conservar_mi_cuenta');
  // Nothing left to cancel: an earlier press whose answer was lost did it, or another phone.
  if (error || (data !== true && (await leerEliminacion())))
    throw new Error('Inténtalo de nuevo en un momento. Si ya pasó la fecha, escríbenos.');
  anotarEliminacion(null);
}
