import { cuerpoDe } from '../_comun/cuerpoDe';
import { empresaDe, SIN_ACCESO } from '../_comun/empresaDe';
import { entorno } from '../_comun/entorno';
import { quienLlama } from '../_comun/persona';
import { json } from '../_comun/respuesta';

/**
 * Sales are counted as reports count them: credit notes take away and are no sale of their own. The
 * month is El Salvador's, and tests never mix with real documents.
 */
const NUMEROS = `
  with suyos as (
    select d.*, privado.signo_de_venta(d.document_type) as signo,
           d.status in ('accepted', 'transitorio') as cuenta,
           date_trunc('month', privado.dia_sv(d.created_at)) =
             date_trunc('month', privado.dia_sv(now())) as "esteMes",
           d.created_by_user_id = $2 as propio
      from public.dtes d join public.companies c on c.id = d.company_id
     where d.company_id = $1 and d.environment is not distinct from c.mh_environment
  ), sumas as (
    select coalesce(sum(total * signo) filter (where cuenta and "esteMes"), 0) as "totalBilled",
           count(*) filter (where cuenta and signo > 0 and "esteMes") as "businessInvoicesThisMonth",
           count(*) filter (where cuenta and signo > 0 and "esteMes" and propio) as "personalInvoices",
           coalesce(sum(total * signo) filter (where cuenta and "esteMes" and propio), 0) as "personalBilled",
           count(*) filter (where cuenta) as "allTimeInvoices",
           coalesce(sum(total * signo) filter (where cuenta), 0) as "allTimeBilled",
           json_build_object(
             'accepted', count(*) filter (where status = 'accepted'),
             'draft', count(*) filter (where status = 'draft'),
             'rejected', count(*) filter (where status = 'rejected'),
             'anulado', count(*) filter (where status in ('cancelled', 'anulado'))) as "allTimeByStatus"
      from suyos
  )
  select *, "businessInvoicesThisMonth" as "invoicesCreated",
         (select count(*) from public.dte_events e join public.companies c on c.id = e.company_id
           where e.company_id = $1 and e.event_type = '18' and e.status = 'accepted'
             and e.environment is not distinct from c.mh_environment) as "allTimeRetornos"
    from sumas`;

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
