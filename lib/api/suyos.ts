import { ambienteDeLaEmpresa } from '../fiscal/ambientes';
import type { Empresa } from './filas';

/** For `.match(…)`: the rows of this business in its environment. Tests and real documents never mix. */
export function suyos(empresa: Pick<Empresa, 'id' | 'mh_environment'>): Record<string, string> {
  const environment = ambienteDeLaEmpresa(empresa);
  return { company_id: empresa.id, ...(environment && { environment }) };
}
