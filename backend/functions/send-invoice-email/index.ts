import { sinCupoDeCorreo } from '../_comun/correo';
import { correoDe } from '../_comun/destinos';
import { delNegocio } from '../_comun/documentos/delNegocio';
import { enLaImprenta } from '../_comun/documentos/enLaImprenta';
import { leerDte } from '../_comun/documentos/leerDte';
import { mandarDte } from '../_comun/documentos/mandarDte';
import { json, rehusar } from '../_comun/respuesta';

/** These came back, or nobody knows what became of them. */
const SIN_EMITIR = ['rejected', 'pending', 'signed', 'error'];

/** Mails an issued document, or a draft that is marked as one. */
export default async function sendInvoiceEmail(request: Request): Promise<Response> {
  const pedido = await delNegocio(request, 'dteId');
  if (pedido instanceof Response) return pedido;
  const { recipientEmail, recipientName } = pedido.cuerpo;
  const para = correoDe(recipientEmail);
  if (!para) return rehusar('Ese correo no está bien escrito.');
  const sinCupo = await sinCupoDeCorreo(pedido.empresa.id, para);
  if (sinCupo) return rehusar(sinCupo);
  return enLaImprenta(pedido.empresa.id, async () => {
    const guardado = (await leerDte(pedido.id))!;
    const { status, signature } = guardado;
    if (status !== 'draft' && (SIN_EMITIR.includes(status) || !signature))
      return rehusar('Este documento todavía no se ha emitido: no se puede mandar.');
    const emailId = await mandarDte(guardado, para, recipientName);
    return json({ success: true, emailId: String(emailId) });
  });
}
