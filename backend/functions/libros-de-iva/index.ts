import { cuerpoDe } from '../_comun/cuerpoDe';
import { empresaDe } from '../_comun/empresaDe';
import { entorno } from '../_comun/entorno';
import { quienLlama } from '../_comun/persona';
import { json, rehusar } from '../_comun/respuesta';
import { armarLibros } from './armarLibros';
import { movimientosDelMes } from './movimientos';

/** A month without movements has no VAT position of its own, and still carries what was in favour. */
const DEL_NEGOCIO = `
  select c.legal_name as nombre, c.nit, c.nrc, c.mh_environment = '00' as "dePruebas",
         c.fiscal_profile = 'control_interno' as "conCajaRegistradora",
         coalesce(iva.debito_fiscal, 0) as debito, coalesce(iva.credito_fiscal, 0) as credito,
         coalesce(iva.iva_retenido, 0) as retenido,
         coalesce((select remanente_generado from public.fiscal_period_summary
                    where company_id = $1 and period_month < $2 order by period_month desc limit 1), 0) as remanente,
         (select sin_sello from privado.meses
           where company_id = $1 and ambiente = c.mh_environment and to_char(mes, 'YYYY-MM') = $2) as "sinSello"
    from public.companies c
    left join public.fiscal_period_summary iva on iva.company_id = $1 and iva.period_month = $2
   where c.id = $1`;

/** A month's VAT books and annexes, for the owner's accountant. */
export default async function librosDeIva(request: Request): Promise<Response> {
  const quien = await quienLlama(request);
  if (quien instanceof Response) return quien;
  const { companyId, mes } = await cuerpoDe(request);
  const empresa = await empresaDe(quien, companyId);
  if (empresa?.rol !== 'owner') return rehusar('Sólo el dueño del negocio puede ver esto.');
  if (typeof mes !== 'string' || !/^20\d\d-(0[1-9]|1[0-2])$/.test(mes))
    return rehusar('Elige un mes.');
  const [negocio] = await entorno().consulta(DEL_NEGOCIO, [empresa.id, mes]);
  return json({
    success: true,
    negocio,
    ...armarLibros(await movimientosDelMes(empresa.id, `${mes}-01`)),
  });
}
