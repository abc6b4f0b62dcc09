import { entorno } from './entorno';
import type { QuienLlama } from './persona';
import { uuidDe } from './uuid';

export interface EmpresaDeQuienLlama {
  id: string;
  rol: 'owner' | 'supervisor' | 'employee';
  puedeAnular: boolean;
}

export const SIN_ACCESO = 'No tienes acceso a este negocio.';
export const SOLO_EL_DUENO = 'Sólo el dueño del negocio puede hacer este cambio.';

/**
 * The business named in a request, when the caller belongs to it. Functions read with every right:
 * each id that comes from outside passes through here or is looked up together with this company.
 */
export async function empresaDe(
  quien: Pick<QuienLlama, 'id'>,
  companyId: unknown,
): Promise<EmpresaDeQuienLlama | null> {
  const [empresa] = await entorno().consulta<EmpresaDeQuienLlama>(
    `select c.id, case when c.owner_id = $2 then 'owner' else m.role end as rol,
            c.owner_id = $2 or m.can_cancel_dtes as "puedeAnular"
       from public.companies c
       left join public.company_users m on m.company_id = c.id and m.user_id = $2 and m.is_active
      where c.id = $1 and (c.owner_id = $2 or m.id is not null)
      limit 1`,
    [uuidDe(companyId), quien.id],
  );
  return empresa ?? null;
}
