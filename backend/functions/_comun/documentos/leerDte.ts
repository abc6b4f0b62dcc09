import { buildDteJsonForType } from '@/emission/builders/buildDteJsonForType';
import type { Ambiente } from '@/lib/fiscal/ambientes';
import type { DocumentoDte } from '@/lib/fiscal/documentos/documento';
import type { ConfiguracionDelPdf } from '@/lib/fiscal/documentos/opcionesDelPdf';
import type { DTERequest } from '@/lib/fiscal/documentos/solicitud';
import { empresaConIdentidad } from '@/lib/fiscal/emisor/identidadDelEmisor';
import { entorno } from '../entorno';
import type { Representacion } from '../representacion/Representacion';
import { representar } from '../representacion/representar';

/** A stored document with what printing, mailing and showing it need of its business. */
export interface DteGuardado {
  id: string;
  company_id: string;
  location_id: string | null;
  document_type: string;
  status: string;
  environment: Ambiente | null;
  seal: string | null;
  signature: string | null;
  control_number: string | null;
  /** Byte for byte. */
  documento: string | null;
  solicitud: DTERequest | null;
  client_name: string;
  total: number;
  token: string;
  pdf_url: string | null;
  emission_date: string | null;
  created_at: string;
  invalidation_date: string | null;
  invalidation_reason: string | null;
  mh_responded_at: string | null;
  legal_name: string;
  commercial_name: string | null;
  email: string | null;
  logo_url: string | null;
  pdf_config: ConfiguracionDelPdf | null;
  /** Changes with whatever its PDF shows of the row. */
  huella: string;
}

export const HUELLA_DEL_DTE =
  "md5(concat_ws('|', d.status, d.seal, d.control_number, d.dte_json::text, d.solicitud::text))";

/** Whatever a condition on the document `d` picks out. */
export const leerDtes = (condicion: string, valores: unknown[]): Promise<DteGuardado[]> =>
  entorno().consulta<DteGuardado>(
    `select d.id, d.company_id, d.location_id, d.document_type, d.status, d.environment, d.seal,
            d.signature, d.control_number, d.dte_json::text as documento, d.solicitud, d.client_name, d.total,
            d.token, d.pdf_url, d.emission_date, d.created_at, d.invalidation_date,
            d.invalidation_reason, d.mh_responded_at, c.legal_name, c.commercial_name, c.email, c.logo_url, c.pdf_config,
            ${HUELLA_DEL_DTE} as huella
       from public.dtes d join public.companies c on c.id = d.company_id
      where ${condicion}`,
    valores,
  );

export const leerDte = async (id: string): Promise<DteGuardado | undefined> =>
  (await leerDtes('d.id = $1', [id]))[0];

/** A draft that cannot be shown yet; the message says what it lacks. */
export class BorradorIncompleto extends Error {}

/** A draft has no document yet: the one it would become, without number. */
async function documentoDelBorrador(fila: DteGuardado): Promise<DocumentoDte> {
  const { solicitud, company_id, location_id, document_type, created_at } = fila;
  if (!solicitud) throw new BorradorIncompleto('Este borrador todavía no tiene nada que mostrar.');
  const { consulta } = entorno();
  const [empresa] = await consulta('select * from public.companies where id = $1', [company_id]);
  const [lugar] = await consulta('select * from public.locations where id = $1', [location_id]);
  return buildDteJsonForType(
    document_type,
    solicitud,
    empresaConIdentidad(empresa as never, lugar),
    '',
    '',
    new Date(created_at),
  ).catch((error: Error) => {
    throw new BorradorIncompleto(error.message);
  });
}

const LINEAS_MAXIMAS = 2000;

/** What a document says to people. Rejects with `BorradorIncompleto`. */
export async function representarDte(fila: DteGuardado): Promise<Representacion> {
  const documento: DocumentoDte = fila.documento
    ? JSON.parse(fila.documento)
    : await documentoDelBorrador(fila);
  if ([documento.cuerpoDocumento].flat().length > LINEAS_MAXIMAS)
    throw new BorradorIncompleto('Este documento tiene más líneas de las que Hacienda admite.');
  try {
    return representar(
      { ...fila, documento },
      { ...fila, consulta: entorno().ajustes.consultaPublicaUrl },
    );
  } catch (error) {
    // Until it is sealed, a row holds whatever a member wrote.
    if (fila.seal) throw error;
    throw new BorradorIncompleto('Este documento todavía no está completo.', { cause: error });
  }
}
