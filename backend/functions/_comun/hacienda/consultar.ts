/*
 * Looks up one document at the authority by issuer, type and generation code, through a token that
 * conFicha obtains.
 */
import type { Ambiente } from '@/lib/fiscal/ambientes';
import type { RespuestaDelMH } from '@/lib/fiscal/documentos/respuestaDelMH';
import { conFicha, type SinFicha } from './conFicha';
import { pedirAHacienda } from './servicio';

export interface Pregunta {
  companyId: string;
  nit: string;
  ambiente: Ambiente;
  tipo: string;
  codigoGeneracion: string;
}

/** What the authority holds under a generation code of this business; null for nothing. */
export async function consultar({
  companyId,
  nit,
  ambiente,
  tipo,
  codigoGeneracion,
}: Pregunta): Promise<{ sellado: RespuestaDelMH | null } | { falta: SinFicha }> {
  // May run twice: conFicha calls it again with another token when the first is refused.
  const contestacion = await conFicha(companyId, ambiente, (ficha) =>
    pedirAHacienda(ambiente, ficha, 'consulta', { nitEmisor: nit, tdte: tipo, codigoGeneracion }),
  );
  if ('falta' in contestacion) return contestacion;
  // An answer without a seal becomes null, unlike falta, which means no usable answer came.
  return { sellado: contestacion.cuerpo.selloRecibido ? contestacion.cuerpo : null };
}
