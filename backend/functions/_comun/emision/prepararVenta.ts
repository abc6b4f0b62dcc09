import { randomUUID } from 'node:crypto';
import {
  type ContingenciaAbierta,
  type EmisorDelDocumento,
  prepararDocumento,
} from '@/emission/builders/prepararDocumento';
import { validateDTERequest } from '@/emission/builders/validateDTERequest';
import type { Empresa, Lugar } from '@/lib/api/filas';
import type { DocumentoDte } from '@/lib/fiscal/documentos/documento';
import type { DTERequest } from '@/lib/fiscal/documentos/solicitud';
import { empresaConIdentidad } from '@/lib/fiscal/emisor/identidadDelEmisor';
import { entorno } from '../entorno';
import { llaveActiva } from '../firma/llaveActiva';

export interface Contingencia extends ContingenciaAbierta {
  id: string;
}

/** A document that has passed every check and lacks only its number. */
export interface VentaLista {
  solicitud: DTERequest;
  emisor: EmisorDelDocumento;
  documento: DocumentoDte;
  contingencia: Contingencia | null;
}

/**
 * Builds the document of a request by the app's own rules, in the business's present environment.
 * Writes nothing, so it also tells beforehand whether a sale could be issued.
 */
export async function prepararVenta(
  companyId: string,
  pedida: DTERequest,
  contingencia: Contingencia | null,
  ahora = new Date(),
): Promise<VentaLista | { reparo: string }> {
  const { consulta } = entorno();
  const [[empresa], [lugar], llave] = await Promise.all([
    consulta<Empresa>('select * from public.companies where id = $1', [companyId]),
    consulta<Lugar>(
      'select * from public.locations where company_id = $1 and id = $2 and is_active',
      [companyId, pedida.locationId ?? null],
    ),
    llaveActiva(companyId),
  ]);
  if (!empresa?.mh_environment)
    return { reparo: 'Elige primero el ambiente de Hacienda en Ajustes.' };
  if (!llave)
    return {
      reparo: 'Tu negocio no tiene una firma electrónica vigente: sin ella no sale la factura.',
    };
  const solicitud = {
    ...pedida,
    companyId,
    ambiente: empresa.mh_environment,
    locationId: lugar?.id ?? null,
  };
  const emisor = empresaConIdentidad(empresa, lugar);
  // The rules refuse by throwing their sentence.
  try {
    const revision = validateDTERequest(solicitud);
    if (!revision.valid) return { reparo: revision.error };
    const codigo = randomUUID().toUpperCase();
    const documento = await prepararDocumento(solicitud, emisor, codigo, contingencia, ahora);
    return { solicitud, emisor, documento, contingencia };
  } catch (error) {
    const malFormada = error instanceof TypeError;
    return {
      reparo: malFormada ? 'Los datos de la venta no se entienden.' : (error as Error).message,
    };
  }
}
