import { entorno } from '../entorno';
import { EN_HACIENDA } from '../hacienda/filaDeEnvio';
import { EN_ELIMINACION } from '../hacienda/negocioDe';
import { reparoDeSuVenta } from '../hacienda/reparoDeSuVenta';
import { firmarTexto } from './jws';
import { FIRMA_VENCIDA, llaveActiva } from './llaveActiva';

export type Firma = { signature: string } | { error: string };

interface PorFirmar {
  dteId: string;
  companyId: string;
  /** The active one when none is named. */
  certificateId?: string | null;
}

/**
 * Signs a stored document as it stands, byte for byte. The row is left alone. Members write the text:
 * what is not the document that the row stands for, an invalidation say, gets no signature here.
 */
export async function firmarFila({ dteId, companyId, certificateId }: PorFirmar): Promise<Firma> {
  const [fila] = await entorno().consulta<{
    documento: string | null;
    enHacienda: boolean;
    enEliminacion: boolean;
    esElSuyo: boolean;
    seEntrega: boolean;
  }>(
    `select dte_json::text as documento, status = any ($3) as "enHacienda",
            (document_type, generation_code, control_number) is not distinct from (
              select (i ->> 'tipoDte', i ->> 'codigoGeneracion', i ->> 'numeroControl')
                from (select dte_json -> 'identificacion' as i) x) as "esElSuyo",
            privado.en_eliminacion(company_id) as "enEliminacion",
            is_contingency and status <> 'transitorio' as "seEntrega"
       from public.dtes where id = $1 and company_id = $2`,
    [dteId, companyId, EN_HACIENDA],
  );
  if (!fila) return { error: 'No encontramos ese documento.' };
  if (fila.enEliminacion) return { error: EN_ELIMINACION };
  if (fila.enHacienda)
    return { error: 'Este documento ya está en Hacienda: no se puede volver a firmar.' };
  if (!fila.documento) return { error: 'Este documento todavía no está completo.' };
  if (!fila.esElSuyo) return { error: 'Este documento no es el que dicen sus datos guardados.' };
  // With its signature this one is in the customer's hands.
  const reparo = fila.seEntrega && (await reparoDeSuVenta(dteId));
  if (reparo) return { error: reparo };
  const llave = await llaveActiva(companyId, certificateId ?? null);
  return llave ? { signature: firmarTexto(fila.documento, llave) } : { error: FIRMA_VENCIDA };
}
