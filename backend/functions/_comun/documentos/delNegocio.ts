import { cuerpoDe } from '../cuerpoDe';
import { type EmpresaDeQuienLlama, empresaDe, SIN_ACCESO } from '../empresaDe';
import { entorno } from '../entorno';
import { quienLlama } from '../persona';
import { rehusar } from '../respuesta';
import { uuidDe } from '../uuid';

const TABLAS = { dteId: 'public.dtes', fsvId: 'public.fsv_documentos' } as const;

export interface Pedido {
  id: string;
  empresa: EmpresaDeQuienLlama;
  cuerpo: Record<string, unknown>;
}

/** The document that a request names, once it is known to be of the caller's business. */
export async function delNegocio(
  request: Request,
  clave: keyof typeof TABLAS,
): Promise<Pedido | Response> {
  const quien = await quienLlama(request);
  if (quien instanceof Response) return quien;
  const cuerpo = await cuerpoDe(request);
  const id = uuidDe(cuerpo[clave]);
  const [fila] = await entorno().consulta<{ company_id: string }>(
    `select company_id from ${TABLAS[clave]} where id = $1`,
    [id],
  );
  const empresa = fila && (await empresaDe(quien, fila.company_id));
  return id && empresa ? { id, empresa, cuerpo } : rehusar(SIN_ACCESO);
}
