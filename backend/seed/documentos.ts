/*
 * Plays the orders of `PEDIDOS` through the real issuing code, one at a time. Each is built,
 * saved, signed and sent, then paid, annulled or returned as its `desenlace` says; drafts stop
 * early and contingency documents wait until the loop is over. `hechos` gathers what has been
 * issued so that later orders can build on it. When all is sent, one transaction moves the
 * recorded times, adds the half-paid order and the drawer's history, and clears up.
 */
import {
  firmarYGuardar,
  guardarDocumento,
} from '@/backend/functions/_comun/emision/guardarDocumento';
import { prepararVenta } from '@/backend/functions/_comun/emision/prepararVenta';
import { entornoActual } from '@/backend/functions/_comun/entorno';
import { transmitir } from '@/backend/functions/_comun/hacienda/transmitir';
import { apartar } from '@/backend/functions/_comun/hacienda/transmitirContingencia';
import anularDte from '@/backend/functions/anular-dte';
import eventoRetorno from '@/backend/functions/evento-retorno';
import type { Consultable } from '@/backend/server/base';
import { type ClaimsDeFicha, firmarFicha } from '@/backend/server/fichas';
import type { Servidor } from '@/backend/server/servidor';
import { columnasDeLaSolicitud, columnasDelDocumento } from '@/emission/builders/fila';
import { CONTINGENCIA } from '@/lib/fiscal/catalogos/contingencia';
import { tiposDte } from '@/lib/fiscal/tiposDte';
import { diaSV, inicioDelDiaSV } from '@/lib/utils/fechas/diaSV';
import { sembrarCaja } from './caja';
import { abrirSesion, insertar } from './crear';
import { sembrarDeclaracion } from './declaracion';
import { DEMO } from './ids';
import { type Desenlace, PEDIDOS, type Pedido } from './pedidos';
import { type Hecho, leerNegocio, solicitudDelPedido } from './solicitudDelPedido';

const HORA = 3_600_000;
const DIA = 24 * HORA;
/**
 * Has to be the NIT under which the bakery issues, or the number planted by `preparar` would not
 * collide with the document's.
 */
const NIT_DE_LA_PANADERIA = '06141503121015';
/**
 * Passed whole to the annulment, beside the document's id.
 */
const QUIEN_ANULA = {
  tipo_anulacion: 2,
  motivo: 'El cliente cambió su pedido y se facturó de nuevo.',
  nombre_responsable: 'Marta Ejemplo',
  tip_doc_responsable: '13',
  num_doc_responsable: '034567898',
  nombre_solicita: 'José Antonio Rivas',
  tip_doc_solicita: '13',
  num_doc_solicita: '045678903',
};

/** The authority and the backend noted the moment of the demo's making: back to that of each sale. */
const A_SU_DIA = [
  `update public.dtes set mh_submitted_at = created_at + interval '2 seconds',
      mh_responded_at = created_at + interval '4 seconds',
      invalidation_date = case when invalidation_date is not null then created_at + interval '3 hours' end
    where company_id = $1 and mh_responded_at is not null`,
  `update public.dte_events e set created_at = d.created_at + interval '3 hours'
     from public.dtes d where d.id = e.dte_id and e.company_id = $1`,
  `update public.dte_events e set created_at = c.end_time from public.contingency_events c
    where c.company_id = $1 and e.company_id = $1 and e.event_type = 'contingencia'`,
  `update public.contingency_events set sello_recibido_at = end_time where company_id = $1`,
  `update simulador.documentos s set recibido_en = d.created_at + interval '4 seconds'
     from public.dtes d where d.generation_code = s.codigo_generacion and d.company_id = $1`,
];

/** Half of a cake is paid and has its Factura, the newest one: the rest is still to be charged. */
const A_MEDIAS = `
  insert into public.encargos (id, company_id, total, created_at, venta)
  select id, company_id, total * 2, created_at, json_build_object('documento', '01', 'canal', 'pos',
           'correo', coalesce(client_email, ''), 'lineas', json_build_array(json_build_object('id', 'pastel',
             'name', 'Pastel de quince años', 'price', total * 2, 'qty', 1, 'tax_type', 'GRAVADO', 'esSuelto', true)))
    from public.dtes where company_id = $1 and document_type = '01' and status = 'accepted'
   order by created_at desc limit 1`;

/** What the authority is told to do with the next document. */
async function preparar(
  base: Consultable,
  desenlace: Desenlace | undefined,
  numero: string,
  cuando: Date,
) {
  // `veces: 1` limits the refusal to one document, which has to be the next one sent.
  if (desenlace === 'nrcRechazado')
    await insertar(base, 'simulador.hacienda', {
      company_id: DEMO.panaderia,
      modo: 'rechaza',
      codigo_msg: '020',
      descripcion_msg: '[receptor.nrc] NO CORRESPONDE AL NIT DEL RECEPTOR',
      observaciones: ['[receptor.nrc] NO CORRESPONDE AL NIT DEL RECEPTOR'],
      veces: 1,
    });
  // Puts the document's own control number in the authority's records beforehand, so that the real
  // one arrives second and is refused.
  if (desenlace === 'numeroTomado')
    await insertar(base, 'simulador.documentos', {
      nit: NIT_DE_LA_PANADERIA,
      numero_control: numero,
      // Numbers begin anew each year.
      recibido_en: cuando,
    });
}

/**
 * Issues a month of documents on the backend's own road: built by the app's rules, numbered, signed and sent to
 * the simulated authority, one after the other. Then everything moves to the day it tells of.
 */
export async function sembrarDocumentos(servidor: Servidor, ahora = Date.now()): Promise<void> {
  const { base, ajustes, entorno } = servidor;
  const negocio = await leerNegocio(base);
  const duena = await abrirSesion(base, { id: DEMO.duena, correo: 'duena@ejemplo.test' }, 'Demo');
  // The token carries the claims of the session opened just above, so that session has to last
  // until the final `pedir`.
  const ficha = await firmarFicha(ajustes, duena.claims as ClaimsDeFicha);
  // Midnight in El Salvador, the point from which the days of the orders are counted back.
  const hoy = inicioDelDiaSV(diaSV(ahora)).getTime();
  // Grows in the order of issue: an order can only build on documents that come before it in the
  // list.
  const hechos: Hecho[] = [];

  // Calls the function directly with a `Request` made here, so nothing goes over the network. An
  // `error` in the answer becomes an exception and ends the seeding.
  const pedir = async (funcion: (pedido: Request) => Promise<Response>, cuerpo: object) => {
    const respuesta = await funcion(
      new Request(servidor.url, {
        method: 'POST',
        headers: { authorization: `Bearer ${ficha}` },
        body: JSON.stringify(cuerpo),
      }),
    );
    const { error } = await respuesta.json();
    if (error) throw new Error(error);
  };

  /** Handed over without their seal: one report names them all. */
  const sinSello: string[] = [];

  // Both surprises stop the seeding: a refusal where acceptance was due, and an acceptance where a
  // refusal was due. In the second case the message says "accepted".
  async function enviar(dteId: string, seAcepta = true): Promise<void> {
    const envio = await transmitir({ dteId, companyId: DEMO.panaderia, ambiente: '00' });
    if (envio.success !== seAcepta)
      throw new Error(`${dteId}: ${envio.success ? 'accepted' : envio.error}`);
  }

  /** What happened to it once it was out. */
  async function rematar(desenlace: Desenlace | undefined, dte_id: string, codigo: string) {
    if (desenlace === 'anulado') await pedir(anularDte, { dte_id, ...QUIEN_ANULA });
    // The 12 include the tax: 12 - 12 / 1.13 = 1.38.
    if (desenlace === 'retorno')
      await pedir(eventoRetorno, {
        dte_id,
        motivo: 'retorno_bienes',
        items: [{ codigoGeneracion: codigo, compra: 12, ivaItem: 1.38 }],
      });
  }

  // Takes one order from its plan to its ending. Any objection along the way is thrown with the
  // reason, since later orders may depend on this one.
  async function emitir(pedido: Pedido, id: string): Promise<void> {
    // With `hace` 3 and `hora` 9 the sale falls three days ago at 09:00. With `hace` 0 the hour is
    // scaled to the time elapsed: at 10:00, `hora` 12 becomes 05:00, so that no sale lies in the
    // future.
    const { hace, hora, tipo, desenlace } = pedido;
    // Today is only as long as it has lasted.
    const cuando = new Date(
      hace ? hoy - hace * DIA + hora * HORA : hoy + ((ahora - hoy) * hora) / 24,
    );
    const solicitud = solicitudDelPedido(pedido, negocio, hechos, cuando);
    const contingencia =
      desenlace === 'contingencia'
        ? { tipo_contingencia: CONTINGENCIA.internet, id: DEMO.contingencia }
        : null;
    const lista = await prepararVenta(DEMO.panaderia, solicitud, contingencia, cuando);
    if ('reparo' in lista) throw new Error(`${id}: ${lista.reparo}`);
    // The cashier has the sales before 14:00; from 14 on they are the owner's.
    const creadoPor = hora < 14 ? DEMO.caja : DEMO.duena;
    // Takes number, code, date and the document itself out of the columns, so that `montos` holds
    // only what a draft may also have.
    const {
      dte_json,
      control_number,
      generation_code: codigo,
      emission_date,
      emission_time,
      ...montos
    } = columnasDelDocumento(lista.documento);
    // A draft is stored with its request and amounts only. It gets no number, signature or
    // payment, and does not enter `hechos`.
    if (desenlace === 'borrador') {
      await insertar(base, 'public.dtes', {
        id,
        company_id: DEMO.panaderia,
        location_id: solicitud.locationId,
        created_by_user_id: creadoPor,
        created_at: cuando,
        ...columnasDeLaSolicitud(solicitud),
        ...montos,
      });
      return;
    }

    // The control number is read from what this answers, so saving comes before `preparar`, which
    // may have to plant that number.
    const documento = await guardarDocumento(id, lista, creadoPor, cuando);
    const reparo = await firmarYGuardar(id, DEMO.panaderia);
    if (reparo) throw new Error(reparo);
    const { numeroControl, fecEmi } = documento.identificacion;
    const rechazado = desenlace === 'nrcRechazado' || desenlace === 'numeroTomado';
    // Signed but held back: the document is sent after the loop.
    if (contingencia) sinSello.push(id);
    else {
      // The authority must have its instruction before the document reaches it.
      await preparar(base, desenlace, numeroControl, cuando);
      await enviar(id, !rechazado);
    }
    const total = montos.total ?? 0;
    hechos.push({ tipo, codigo, dia: fecEmi, total });
    // Only types that charge, and only with payment condition 1, leave a payment. It takes the
    // document's id as its own, one payment for each document.
    if (tiposDte[tipo].cobra && solicitud.paymentCondition === 1)
      await insertar(base, 'public.payments', {
        id,
        company_id: DEMO.panaderia,
        location_id: solicitud.locationId,
        amount: total,
        payment_method: solicitud.paymentMethod,
        channel: 'directo',
        dte_id: id,
        payer_email: solicitud.clientEmail,
        payer_name: solicitud.clientName,
        created_by: creadoPor,
        payment_date: fecEmi,
        created_at: cuando,
      });
    // An annulment or return needs a document that has already been sent, hence last.
    await rematar(desenlace, id, codigo);
  }

  // `prepararVenta`, `guardarDocumento` and `transmitir` are not handed a base or settings; they
  // run inside this call so that this server's environment is the current one.
  await entornoActual.run(entorno, async () => {
    await apartar(DEMO.contingencia, 600);
    // Strictly one after the other: `hechos` and the refusal meant for a single document both
    // depend on it. The place in the list gives the id, the first being `DEMO.documento(1)`.
    for (const [i, pedido] of PEDIDOS.entries()) await emitir(pedido, DEMO.documento(i + 1));
    for (const id of sinSello) await enviar(id);
    await sembrarDeclaracion(base, pedir, ahora);
  });
  // Comes after all the sending, which would otherwise write the present moment over these times.
  // The dates move before `sembrarCaja`, and a failure in one step fails the whole block.
  await base.transaccion(async (tx) => {
    for (const sentencia of A_SU_DIA) await tx.consulta(sentencia, [DEMO.panaderia]);
    await tx.consulta(A_MEDIAS, [DEMO.panaderia]);
    await sembrarCaja(tx, ahora);
    // Leaves no instruction behind that would refuse a later document.
    await tx.consulta('delete from simulador.hacienda');
    // Only the session opened for the seeding goes; others of the owner stay.
    await tx.consulta('delete from auth.sessions where id = $1', [duena.claims.session_id]);
  });
}
