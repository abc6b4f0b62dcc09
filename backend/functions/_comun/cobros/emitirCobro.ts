import { randomUUID } from 'node:crypto';
import type { Fila } from '@/lib/api/filas';
import { correoDeEntregaDeWompi } from '@/validation/correoDeEntregaDeWompi';
import { sinCupoDeCorreo } from '../correo';
import { enLaImprenta } from '../documentos/enLaImprenta';
import { leerDte } from '../documentos/leerDte';
import { mandarDte } from '../documentos/mandarDte';
import { contingenciaAbierta, type Entrega, entregar } from '../emision/entregar';
import { guardarDocumento } from '../emision/guardarDocumento';
import { prepararVenta } from '../emision/prepararVenta';
import { entorno } from '../entorno';
import { EN_ELIMINACION, negocioDe } from '../hacienda/negocioDe';
import { apartarVenta } from './apartarVenta';
import { avisarAlDueno, PAGADA_DOS_VECES } from './avisos';
import { type CobroConVenta, leerCobro } from './Cobro';

interface Previa extends Pick<Fila<'dtes'>, 'status' | 'control_number' | 'solicitud'> {
  /** A sale of the business that comes to this money at least. */
  alcanza: boolean;
  /** Is out, names this money, and is not its document all the same. */
  quedaCorta: boolean;
}

/** `otroPago`: the sale was paid twice. `otraVenta`: its id went to a document that can't be this money's. */
type Salida = Entrega | 'otroPago' | 'otraVenta';

/** Goes on with the sale's row from wherever a phone, or an earlier pass, left it. */
async function sacarDocumento(cobro: CobroConVenta): Promise<Salida> {
  const { id, company_id, venta_id, created_by } = cobro;
  const [previa] = await entorno().consulta<Previa>(
    `select status, control_number, solicitud,
            company_id = $2 and total >= $3 and privado.cobra(document_type) as alcanza,
            status in ('accepted', 'transitorio') and not coalesce(privado.cubre(d, $4), false) as "quedaCorta"
       from public.dtes d where id = $1`,
    [venta_id, company_id, cobro.amount, id],
  );
  if (previa) {
    if (!previa.solicitud?.cierre?.pagos?.includes(id)) {
      if (!previa.alcanza) return 'otraVenta';
      return ['draft', 'rejected'].includes(previa.status)
        ? { reparo: 'Su venta tiene un documento a medias, con otro pago.' }
        : 'otroPago';
    }
    if (previa.quedaCorta) return 'otraVenta';
    if (previa.status === 'rejected') return { reparo: 'Hacienda la rechazó.' };
    if (previa.status !== 'draft') return 'salio';
  }
  const [recibo] = await entorno().consulta<{ total: number | null }>(
    'select (privado.recibo_de_la_venta($1, $2)).total',
    [company_id, venta_id],
  );
  if (recibo?.total) return recibo.total >= cobro.amount ? 'otroPago' : 'otraVenta';
  const negocio = await negocioDe(company_id);
  if (negocio.enEliminacion) return { reparo: EN_ELIMINACION };
  if (cobro.es_productivo === false && negocio.ambiente === '01')
    return { reparo: 'Fue un pago de prueba de Wompi, y tu negocio ya factura en producción.' };
  if (!previa?.control_number) {
    const solicitud = {
      ...(previa?.solicitud ?? { ...cobro.solicitud, paymentReference: cobro.referencia }),
      // A stored draft says what its phone wrote; the money is in this drawer.
      locationId: cobro.location_id,
    };
    const lista = await prepararVenta(company_id, solicitud, await contingenciaAbierta(company_id));
    if ('reparo' in lista) return lista;
    await guardarDocumento(venta_id, lista, created_by);
  }
  return entregar(venta_id, company_id);
}

/** To the address taken at the counter, else to the one typed at the gateway, unless a mail has left. */
async function mandarAlCliente(cobro: CobroConVenta): Promise<void> {
  const { company_id, venta_id, solicitud, payer_email, es_productivo } = cobro;
  const para = correoDeEntregaDeWompi(solicitud.clientEmail) ?? payer_email;
  // Whoever really paid gets the document; test payments cost nothing and could flood an address.
  if (!para || (es_productivo === false && (await sinCupoDeCorreo(company_id, para)))) return;
  const sinMandar = await entorno().consulta(
    `select from public.dtes
      where id = $1 and email_sent_at is null and status in ('accepted', 'transitorio')`,
    [venta_id],
  );
  if (sinMandar.length > 0)
    await enLaImprenta(company_id, async () =>
      mandarDte((await leerDte(venta_id))!, para, solicitud.clientName),
    );
}

async function atender(cobro: CobroConVenta): Promise<void> {
  const { id } = cobro;
  const final = await sacarDocumento(cobro);
  if (final === 'luego') return;
  if (final === 'otraVenta') return apartarVenta(cobro);
  if (final === 'salio') {
    if (!(await leerCobro(id))?.dte_id) throw new Error(`The payment ${id} was not linked`);
    await mandarAlCliente(cobro);
  }
  await entorno().transaccion(async (tx) => {
    await tx.consulta('update public.payment_intents set atendido_en = now() where id = $1', [id]);
    if (final === 'otroPago') await avisarAlDueno(tx, cobro, ...PAGADA_DOS_VECES);
    else if (final !== 'salio')
      await avisarAlDueno(
        tx,
        cobro,
        'Un pago entró y su factura no salió',
        final.reparo === EN_ELIMINACION
          ? 'el dinero entró, pero tu cuenta está por eliminarse y no salió su factura. Devuélvelo o, si conservas tu cuenta, emítela desde el cierre de caja de ese día.'
          : `el dinero entró, pero su factura no se pudo emitir.\n\n${final.reparo}\n\nBúscala en Mis facturas o, si no está, emítela desde el cierre de caja de ese día.`,
      );
  });
}

/**
 * Issues the document of a charge that the backend has claimed, in the document's turn as a phone
 * would. What is left undone is taken up again when the claim has lapsed.
 */
export async function emitirCobro(cobro: CobroConVenta): Promise<void> {
  const { consulta } = entorno();
  const turno = [cobro.venta_id, `servidor ${randomUUID()}`];
  const [pedido] = await consulta<{ mio: boolean }>(
    'select privado.tomar_emision($1, $2) as mio',
    turno,
  );
  if (!pedido!.mio) return;
  try {
    await atender(cobro);
  } finally {
    await consulta('select public.soltar_emision($1, $2)', turno);
  }
}
