import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import { diaEnPalabras } from '@/lib/utils/fechas/fechaEnPalabras';
import { adjuntar, mandarCorreo, sinCupoDeCorreo } from '../_comun/correo';
import { correoDe } from '../_comun/destinos';
import { delNegocio } from '../_comun/documentos/delNegocio';
import { enLaImprenta } from '../_comun/documentos/enLaImprenta';
import { enlaceDelRecibo } from '../_comun/documentos/enlaceDelRecibo';
import { leerFsv, pdfDeFsv } from '../_comun/documentos/leerFsv';
import { numeroDeFsv } from '../_comun/representacion/representarFsv';
import { json, rehusar } from '../_comun/respuesta';

/** Mails a simplified invoice. The app notes the delivery. */
export default async function sendFsvEmail(request: Request): Promise<Response> {
  const pedido = await delNegocio(request, 'fsvId');
  if (pedido instanceof Response) return pedido;
  const para = correoDe(pedido.cuerpo.recipientEmail);
  if (!para) return rehusar('Ese correo no está bien escrito.');
  const sinCupo = await sinCupoDeCorreo(pedido.empresa.id, para);
  if (sinCupo) return rehusar(sinCupo);
  const { fila, pdf } = await enLaImprenta(pedido.empresa.id, async () => {
    const fila = (await leerFsv({ id: pedido.id }))!;
    return { fila, pdf: await pdfDeFsv(fila) };
  });
  const negocio = fila.commercial_name || fila.legal_name;
  const numero = numeroDeFsv(fila);
  await mandarCorreo({
    para,
    responderA: fila.email ?? undefined,
    asunto: `Tu comprobante de ${negocio}`,
    texto: [
      'Hola.',
      `${negocio} te envía la Factura Simplificada N.º ${numero} del ${diaEnPalabras(fila.fecha_sv)}, por ${formatCurrency(fila.total)}.`,
      `También puedes abrirla en tu navegador: ${enlaceDelRecibo(fila.token)}`,
      '¡Gracias por tu preferencia!',
    ].join('\n\n'),
    datos: { fsv: fila.id },
    adjuntos: [adjuntar(`Factura-Simplificada-${numero}.pdf`, 'application/pdf', pdf)],
  });
  return json({ success: true });
}
