import { pagoDeLaVenta } from '@/emission/builders/pagoDeLaVenta';
import type { DTERequest } from '@/lib/fiscal/documentos/solicitud';
import { fichaDte } from '@/lib/fiscal/tiposDte';
import { entorno } from '../entorno';
import type { FilaDeEnvio } from './filaDeEnvio';

type Paso = (fila: FilaDeEnvio, solicitud: DTERequest) => Promise<unknown>;

const enlazarLosPagos: Paso = async ({ id }, { cierre }) =>
  cierre?.cobrada &&
  entorno().consulta(
    `update public.payments p set dte_id = d.id from public.dtes d
      where d.id = $1 and p.company_id = d.company_id and p.id = any ($2) and p.dte_id is null
        and privado.cubre(d, p.id)`,
    [id, cierre.pagos],
  );

/**
 * The money that comes in with a document: the rest, when it names some that was taken before. A refused one
 * adds nothing to a sale that went out under another meanwhile, or whose money was handed back.
 */
const anotarElPago: Paso = async ({ id, documento }, solicitud) => {
  const pago = pagoDeLaVenta(JSON.parse(documento!), solicitud);
  if (!pago) return;
  await entorno().consulta(
    `insert into public.payments (id, company_id, location_id, dte_id, environment,
       created_by, created_at, amount, payment_method, payment_status, channel, payer_email,
       payer_name, payment_date)
     select d.id, d.company_id, d.location_id, d.id, d.environment, d.created_by_user_id,
            privado.hora_del_pago(d, d.created_by_user_id),
            d.total - cobrado, p.payment_method, p.payment_status, p.channel, p.payer_email,
            p.payer_name, p.payment_date
       from public.dtes d, json_populate_record(null::public.payments, $2) p,
            privado.ya_cobrado(d) cobrado
      where d.id = $1 and d.total > cobrado and not exists (select from privado.su_dinero_en(d))
        and (d.status <> 'rejected' or not exists (select from public.payments
          where id = any (privado.pagos_nombrados(d.solicitud)) and devuelto_en is not null))
     on conflict (id) do nothing`,
    [id, pago],
  );
};

const bajarExistencias: Paso = async ({ id, document_type }) =>
  fichaDte(document_type)?.cobra &&
  entorno().consulta('select privado.bajar_existencias($1)', [id]);

const unirLaCuentaDeMesa: Paso = async ({ id }, { cierre }) =>
  cierre?.cuentaDeMesa &&
  entorno().consulta(
    `update public.mesa_cuentas c set dte_id = d.id from public.dtes d
      where d.id = $1 and c.id = d.id and c.company_id = d.company_id and c.dte_id is null`,
    [id],
  );

/** None depends on another, and one that fails takes no other with it. */
const AL_SELLAR = [enlazarLosPagos, anotarElPago, bajarExistencias, unirLaCuentaDeMesa];

const anotarFallo = (error: unknown) =>
  console.error('The sale of a document was not settled:', error);

async function dar(pasos: Paso[], fila: FilaDeEnvio): Promise<void> {
  const ventas = await entorno()
    .consulta<{ solicitud: DTERequest | null }>('select solicitud from public.dtes where id = $1', [
      fila.id,
    ])
    .catch(anotarFallo);
  const solicitud = ventas?.[0]?.solicitud;
  if (!solicitud?.cierre) return;
  for (const paso of pasos) await paso(fila, solicitud).catch(anotarFallo);
}

/**
 * Settles the sale of a sealed document: its money is noted, its goods leave the stock and its
 * restaurant account counts as paid. The phone does so too when it hands a document over, but it may
 * have had no connection then, and may never hear of the seal. Each happens once, whoever comes
 * first, so every send of the document makes up for what an earlier one left undone.
 */
export const cerrarVenta = (fila: FilaDeEnvio): Promise<void> => dar(AL_SELLAR, fila);

/** The money of a refused sale is in the drawer all the same, and stays in the day that took it. */
export const anotarCobroRechazado = (fila: FilaDeEnvio): Promise<void> => dar([anotarElPago], fila);
