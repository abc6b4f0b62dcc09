import { cuerpoDe } from '../_comun/cuerpoDe';
import { empresaDe, SIN_ACCESO } from '../_comun/empresaDe';
import { entorno } from '../_comun/entorno';
import { quienLlama } from '../_comun/persona';
import { json } from '../_comun/respuesta';

/**
 * Sales are counted as reports count them: credit notes take away and are no sale of their own. The
 * month is El Salvador's and that of the document's own date, and tests never mix with real documents.
 */
const NUMEROS = `
  with del_mes as (
    select privado.signo_de_venta(d.document_type) as signo, d.total, d.created_by_user_id = $2 as propio
      from public.dtes d join public.companies c on c.id = d.company_id
     where d.company_id = $1 and d.environment = c.mh_environment and d.status in ('accepted', 'transitorio')
       and coalesce(d.emission_date, privado.dia_sv(d.created_at)) >= date_trunc('month', privado.dia_sv(now())::timestamp)::date
  ), mes as (
    select coalesce(sum(total * signo), 0) as "totalBilled",
           count(*) filter (where signo > 0) as "businessInvoicesThisMonth",
           count(*) filter (where signo > 0) as "invoicesCreated",
           count(*) filter (where signo > 0 and propio) as "personalInvoices",
           coalesce(sum(total * signo) filter (where propio), 0) as "personalBilled"
      from del_mes
  ), siempre as (
    select coalesce(sum(aceptados + sin_sello), 0) as "allTimeInvoices",
           coalesce(sum(facturado), 0) as "allTimeBilled", coalesce(sum(retornos), 0) as "allTimeRetornos",
           json_build_object(
             'accepted', coalesce(sum(aceptados), 0), 'draft', coalesce(sum(borradores + sin_sello), 0),
             'rejected', coalesce(sum(rechazados), 0), 'anulado', coalesce(sum(anulados), 0)) as "allTimeByStatus"
      from privado.meses m join public.companies c on c.id = m.company_id
     where m.company_id = $1 and m.ambiente = coalesce(c.mh_environment, '')
  )
  select * from mes, siempre`;

/** The figures of the home screen. */
export default async function numerosDelNegocio(request: Request): Promise<Response> {
  const quien = await quienLlama(request);
  if (quien instanceof Response) return quien;
  const empresa = await empresaDe(quien, (await cuerpoDe(request)).companyId);
  if (!empresa) return json({ success: false, message: SIN_ACCESO, error: SIN_ACCESO });
  const [numeros] = await entorno().consulta(NUMEROS, [empresa.id, quien.id]);
  return json({
    success: true,
    message: '',
    callerRole: empresa.rol === 'owner' ? 'owner' : 'employee',
    ...numeros,
  });
}
