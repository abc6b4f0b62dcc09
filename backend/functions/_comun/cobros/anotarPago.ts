/*
 * Turns an approved payment into rows, all in one transaction, so a failure anywhere leaves
 * nothing half noted. The charge is locked first and a payment already in the register ends the
 * work. Then it is settled whether the money is surplus and whether a simplified invoice can be
 * numbered, because both the payment and the charge store that number. Notices to people are asked
 * for last, on the same transaction.
 */
import { randomUUID } from 'node:crypto';
import type { Consultable } from '@/backend/server/base';
import { comoSeAnotaElCobro } from '@/lib/cobros/comoSeAnotaElCobro';
import { construirDocumentoFSV } from '@/lib/fiscal/documentos/documentoFSV';
import { diaSV } from '@/lib/utils/fechas/diaSV';
import { correoDeEntregaDeWompi } from '@/validation/correoDeEntregaDeWompi';
import { entorno } from '../entorno';
import { rechazoDeLaBase } from '../rechazoDeLaBase';
import type { AvisoDeWompi } from '../wompi/servicio';
import { avisarAlDueno, avisarDelPago, PAGADA_DOS_VECES } from './avisos';
import type { Cobro } from './Cobro';

/**
 * What the sale of a simplified charge got by another road meanwhile: a document of that much at least, or one
 * that is not out yet, and that `emitirCobro` deals with.
 */
async function suDocumento(tx: Consultable, { company_id, venta_id, amount }: Cobro) {
  // The lock under which receipts are numbered: one of this instant is either seen here or refused.
  await tx.consulta(
    `select from public.correlative_authorizations
      where company_id = $1 and tipo_documento = '02' and is_active order by id for update`,
    [company_id],
  );
  // Three places can hold the sale's other document: a tax document, a numbered receipt, or
  // another paid charge that is no part of a split. Only a tax document can be half done. This
  // charge can't find itself, as the caller asks only while it is not yet paid.
  const documentos = await tx.consulta<{ a_medias: boolean }>(
    `select status in ('draft', 'rejected') as a_medias from public.dtes
      where company_id = $1 and id = $2 and total >= $3
     union all select false from public.fsv_documentos
      where company_id = $1 and solicitud_id = $2 and total >= $3
     union all select false from public.payment_intents
      where company_id = $1 and venta_id = $2 and status = 'paid' and amount >= $3
        and mode is distinct from 'porcion_dividida'`,
    [company_id, venta_id, amount],
  );
  // One finished document outweighs any number of drafts: rows of true and false give 'fuera', a
  // lone true gives 'aMedias'.
  if (documentos.some(({ a_medias }) => !a_medias)) return 'fuera';
  return documentos.length > 0 ? 'aMedias' : null;
}

/** Null when no number is to be had: the sale then gets a Factura. */
async function numerarSimplificada(tx: Consultable, cobro: Cobro) {
  const { id, company_id, amount, location_id, solicitud } = cobro;
  const [company] = await tx.consulta('select * from public.companies where id = $1', [company_id]);
  const documento = construirDocumentoFSV({
    company,
    total: amount,
    metodoPago: '02',
    items: solicitud?.items.map(({ description, quantity, unitPrice }) => ({
      descripcion: description,
      cantidad: quantity,
      precioUnitario: unitPrice,
    })),
  });
  // In PostgreSQL a failed statement spoils the whole transaction. Going back to this savepoint
  // undoes only the numbering, so the payment can still be noted afterwards.
  await tx.consulta('savepoint recibo');
  try {
    const [hecho] = await tx.consulta<{ recibo: { id: string; correlativo: number } }>(
      'select privado.exigir_en_marcha($1), privado.numerar_fsv($1, $2, $3, $4, $5, $6) as recibo',
      [company_id, amount, documento, diaSV(Date.now()), location_id, id],
    );
    return hecho!.recibo;
  } catch (error) {
    // Only a refusal by the database means "no number"; any other error goes up and rolls back
    // everything.
    if (!rechazoDeLaBase(error)) throw error;
    await tx.consulta('rollback to savepoint recibo');
    return null;
  }
}

/**
 * Notes approved money in one transaction: the charge is paid, its payment stands in the register and,
 * where one is due, its simplified invoice has its number. Money wins over however the charge had ended.
 */
export const anotarPago = (cobroId: string, aviso: AvisoDeWompi): Promise<void> =>
  entorno().transaccion(async (tx) => {
    // The row lock makes two notices for one charge take turns, so the second does not decide on a
    // status that the first is about to change.
    const [leido] = await tx.consulta<Cobro>(
      'select * from public.payment_intents where id = $1 for update',
      [cobroId],
    );
    const cobro = leido!;
    const { IdTransaccion: txId, CodigoAutorizacion: authCode } = aviso;
    // A notice without a transaction id lends the charge's own id instead, so there is still
    // something to look for among the payments.
    const referencias = comoSeAnotaElCobro({ txId: txId || cobroId, authCode }, authCode || txId);
    const { wompi_transaction_id, wompi_authorization_code, reference } = referencias;
    const repetido = await tx.consulta(
      'select from public.payments where company_id = $1 and wompi_transaction_id = $2',
      [cobro.company_id, wompi_transaction_id],
    );
    if (repetido.length > 0) return;

    const yaPagado = cobro.status === 'paid';
    const otro = cobro.simplificada && !yaPagado ? await suDocumento(tx, cobro) : null;
    // Surplus money is noted but gets no document. A half-done one is not surplus: it gets no
    // receipt number either, yet the charge stays unattended so that its document can be finished.
    const deMas = yaPagado || otro === 'fuera';
    const recibo =
      cobro.simplificada && !deMas && !otro ? await numerarSimplificada(tx, cobro) : null;
    // A part of a split that was cancelled or declined before its money came. If it was already
    // paid, the surplus case takes precedence below.
    const aDeshora = cobro.mode === 'porcion_dividida' && cobro.status !== 'pending';
    const correo = correoDeEntregaDeWompi(aviso.cliente?.Email);
    // The first payment takes the charge's id; a second one needs a fresh id, since that one is
    // used. The left join keeps the row when there is no receipt.
    await tx.consulta(
      `insert into public.payments (id, company_id, location_id, amount, payment_method, channel,
         created_by, notes, payer_email, reference, wompi_transaction_id, wompi_authorization_code,
         wompi_link_id, venta_id, fsv_documento_id, correlativo, correlative_authorization_id)
       select $2, i.company_id, i.location_id, amount, '02', canal, created_by, 'Wompi', $3, $4, $5, $6,
              id_enlace, venta_id, f.id, f.correlativo, f.correlative_authorization_id
         from public.payment_intents i left join public.fsv_documentos f on f.id = $7 where i.id = $1`,
      [
        cobroId,
        yaPagado ? randomUUID() : cobroId,
        correo,
        reference,
        wompi_transaction_id,
        wompi_authorization_code,
        recibo?.id ?? null,
      ],
    );
    // A charge already paid keeps the data of its first payment. `atendido_en` is filled when no
    // document remains to be issued: surplus, late, or already numbered. Otherwise it is null. A
    // notice that doesn't say whether it is productive counts as real money.
    await tx.consulta(
      `update public.payment_intents set status = 'paid', payer_email = $2, referencia = $3,
              wompi_tx_id = $4, wompi_authorization_code = $5, es_productivo = $6,
              fsv_documento_id = $7, correlativo = $8,
              atendido_en = case when $9 or $7::uuid is not null then now() end
        where id = $1 and status <> 'paid'`,
      [
        cobroId,
        correo,
        reference,
        wompi_transaction_id,
        wompi_authorization_code,
        aviso.EsProductiva !== false,
        recibo?.id ?? null,
        recibo?.correlativo ?? null,
        deMas || aDeshora,
      ],
    );
    await avisarDelPago(tx, cobro);
    if (deMas) await avisarAlDueno(tx, cobro, ...PAGADA_DOS_VECES);
    else if (aDeshora)
      await avisarAlDueno(
        tx,
        cobro,
        'Entró un pago que ya no se esperaba',
        'era una parte de un pago dividido y se pagó cuando ya no estaba activo. Quedó anotado sin documento: revisa si hay que devolverlo.',
      );
  });
