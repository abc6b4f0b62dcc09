import { cuerpoDe } from '../_comun/cuerpoDe';
import { empresaDe } from '../_comun/empresaDe';
import { entorno } from '../_comun/entorno';
import { quienLlama } from '../_comun/persona';
import { json, rehusar } from '../_comun/respuesta';
import { armarLibros } from './armarLibros';
import { movimientosDelMes } from './movimientos';

const DEL_NEGOCIO = `
  select c.legal_name as nombre, c.nit, c.nrc, c.mh_environment = '00' as "dePruebas",
         c.fiscal_profile = 'control_interno' as "conCajaRegistradora", iva.debito, iva.credito,
         privado.remanente_al(c.id, $2) as remanente,
         (select count(*) from public.dtes d where d.company_id = c.id and d.status = 'transitorio'
             and d.environment = c.mh_environment and date_trunc('month', d.emission_date)::date = $2) as "sinSello"
    from public.companies c, privado.iva_del_mes(c.id, $2) iva where c.id = $1`;

/** A month's VAT books and annexes, for the owner's accountant. */
export default async function librosDeIva(request: Request): Promise<Response> {
  const quien = await quienLlama(request);
  if (quien instanceof Response) return quien;
  const { companyId, mes } = await cuerpoDe(request);
  const empresa = await empresaDe(quien, companyId);
  if (empresa?.rol !== 'owner') return rehusar('Sólo el dueño del negocio puede ver esto.');
  if (typeof mes !== 'string' || !/^20\d\d-(0[1-9]|1[0-2])$/.test(mes)) return rehusar('Elige un mes.');
  const [negocio] = await entorno().consulta(DEL_NEGOCIO, [empresa.id, `${mes}-01`]);
  return json({ success: true, negocio, ...armarLibros(await movimientosDelMes(empresa.id, `${mes}-01`)) });
}
