/*
 * Puts the demo's card charging into the database through the caller's `tx`. `conectarConWompi`
 * stores a business's keys and its owner's consent; `sembrarCobro` adds one charge of
 * `DEMO.panaderia` with its link and sale request. The order matters: `sembrarCobro` looks up the
 * stored row of keys and reads its `id`, so it throws if that business was not connected first.
 */
import { randomUUID } from 'node:crypto';
import { guardarLlaves } from '@/backend/functions/_comun/wompi/cuenta';
import { fichaDeComercio, guardarEnlace } from '@/backend/gateway/enlaces';
import type { Ajustes } from '@/backend/server/ajustes';
import type { Consultable, Fila } from '@/backend/server/base';
import { CONSENTIMIENTO_DE_COBROS } from '@/lib/cobros/tarifa';
import type { DTERequest } from '@/lib/fiscal/documentos/solicitud';
import { insertar } from './crear';
import { DEMO } from './ids';

/** The simulated gateway takes any keys; its rules for one business go by this App ID. */
export const llavesDePrueba = (companyId: string) => ({
  appId: companyId,
  apiSecret: `secreto-de-pruebas-${companyId}`,
});

/** All that a business needs before it can charge cards: its keys, and its owner's word on the fee. */
export async function conectarConWompi(tx: Consultable, ajustes: Ajustes, companyId: string) {
  await guardarLlaves(tx, ajustes, companyId, llavesDePrueba(companyId));
  // One statement does both, so the consent goes to the very owner that the update returns. An
  // unknown id updates no row and therefore records no consent, without an error.
  await tx.consulta(
    `with negocio as (
       update public.companies set cobros_enabled = true, cobros_terms_accepted_at = now()
        where id = $1 returning id, owner_id)
     insert into public.consent_records (company_id, user_id, consent_type, tos_version)
     select id, owner_id, $2, $3 from negocio`,
    [companyId, CONSENTIMIENTO_DE_COBROS.tipo, CONSENTIMIENTO_DE_COBROS.version],
  );
}

export type CobroDeLaDemo = { amount: number; descripcion: string; vence_en: Date } & Fila;

/** A charge of the demo with its link at the simulated gateway: one that waits can really be paid. */
export async function sembrarCobro(
  tx: Consultable,
  ajustes: Ajustes,
  id: string,
  cobro: CobroDeLaDemo,
) {
  const { appId, apiSecret } = llavesDePrueba(DEMO.panaderia);
  const enlace = await guardarEnlace(tx, ajustes, {
    referencia: id,
    ficha: fichaDeComercio(ajustes, { id: appId, secreto: apiSecret }),
    monto: cobro.amount,
    producto: cobro.descripcion,
    webhook: ajustes.wompiAvisoUrl,
    vence: cobro.vence_en,
  });
  // Finds the link by the `referencia` given above. Any other status leaves it as it was made.
  if (cobro.status === 'paid')
    await tx.consulta(`update simulador.enlaces set estado = 'pagado' where referencia = $1`, [id]);
  const [llaves] = await tx.consulta('select id from privado.llaves_wompi where company_id = $1', [
    DEMO.panaderia,
  ]);
  // Its `dteId` becomes the charge's `venta_id`, and `pagos` names the charge in turn, so each
  // leads to the other.
  const solicitud: DTERequest = {
    dteId: randomUUID(),
    companyId: DEMO.panaderia,
    locationId: DEMO.casaMatriz,
    documentType: '01',
    paymentCondition: 1,
    paymentMethod: '02',
    items: [
      { description: cobro.descripcion, quantity: 1, unitPrice: cobro.amount, iva_inclusive: true },
    ],
    cierre: { cobrada: true, pagos: [id], canal: 'pos' },
  };
  // `cobro` is spread last: its columns, `status` among them, win over any of the same name above.
  await insertar(tx, 'public.payment_intents', {
    id,
    company_id: DEMO.panaderia,
    location_id: DEMO.casaMatriz,
    created_by: DEMO.caja,
    rail: 'enlace',
    id_enlace: String(enlace.idEnlace),
    url_enlace: enlace.urlEnlace,
    url_qr: enlace.urlQrCodeEnlace,
    llaves_id: llaves!.id,
    solicitud,
    venta_id: solicitud.dteId,
    ...cobro,
  });
}
