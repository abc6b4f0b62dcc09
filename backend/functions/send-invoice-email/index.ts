import { fichaDte } from '@/lib/fiscal/tiposDte';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import { diaDeOperacion } from '@/lib/utils/fechas/diaSV';
import { diaEnPalabras } from '@/lib/utils/fechas/fechaEnPalabras';
import { nombreDeAlguien } from '@/lib/utils/texto/nombreDeAlguien';
import { adjuntar, mandarCorreo, sinCupoDeCorreo } from '../_comun/correo';
import { correoDe } from '../_comun/destinos';
import { jsonDelDte, nombreDeArchivo } from '../_comun/documentos/archivosDelDte';
import { delNegocio } from '../_comun/documentos/delNegocio';
import { enlaceDelRecibo } from '../_comun/documentos/enlaceDelRecibo';
import { type DteGuardado, leerDte } from '../_comun/documentos/leerDte';
import { pdfDeFila } from '../_comun/documentos/pdfDeFila';
import { entorno } from '../_comun/entorno';
import { json, rehusar } from '../_comun/respuesta';

/** These have not left the business, or came back. */
const SIN_EMITIR = ['draft', 'rejected', 'pending', 'signed', 'error'];

function textoPara(fila: DteGuardado, nombre: string, negocio: string): string {
  const { cobra, nombres } = fichaDte(fila.document_type)!;
  const dia = diaEnPalabras(diaDeOperacion(fila.emission_date, fila.created_at));
  return [
    nombre ? `Hola, ${nombre}.` : 'Hola.',
    `${negocio} te envía ${nombres.frase} del ${dia}${cobra ? `, por ${formatCurrency(fila.total)}` : ''}.`,
    'Aquí tienes el PDF y el archivo JSON, que es el que vale ante Hacienda.',
    `También puedes abrir el documento en tu navegador: ${enlaceDelRecibo(fila.token)}`,
    '¡Gracias por tu preferencia!',
  ].join('\n\n');
}

/** Mails an issued document, PDF and JSON, and notes to whom. */
export default async function sendInvoiceEmail(request: Request): Promise<Response> {
  const pedido = await delNegocio(request, 'dteId');
  if (pedido instanceof Response) return pedido;
  const { recipientEmail, recipientName } = pedido.cuerpo;
  const para = correoDe(recipientEmail);
  if (!para) return rehusar('Ese correo no está bien escrito.');
  const sinCupo = await sinCupoDeCorreo(pedido.empresa.id, para);
  if (sinCupo) return rehusar(sinCupo);
  const guardado = (await leerDte(pedido.id))!;
  if (SIN_EMITIR.includes(guardado.status) || !guardado.signature)
    return rehusar('Este documento todavía no se ha emitido: no se puede mandar.');
  const { fila, bytes: pdf } = await pdfDeFila(guardado);

  const negocio = fila.commercial_name || fila.legal_name;
  const nombre = typeof recipientName === 'string' ? nombreDeAlguien(recipientName) : '';
  const comoSeLlama = nombreDeArchivo(fila);
  const adjuntos = [
    adjuntar(`${comoSeLlama}.pdf`, 'application/pdf', pdf),
    adjuntar(`${comoSeLlama}.json`, 'application/json', jsonDelDte(fila)!),
  ];
  const emailId = await entorno().transaccion(async (tx) => {
    const id = await mandarCorreo(
      {
        para,
        responderA: fila.email ?? undefined,
        asunto: `${fichaDte(fila.document_type)!.nombres.oficial} de ${negocio}`,
        texto: textoPara(fila, nombre.slice(0, 80), negocio),
        datos: { dte: fila.id },
        adjuntos,
      },
      tx,
    );
    await tx.consulta(
      'update public.dtes set email_sent_at = now(), email_sent_to = $2 where id = $1',
      [fila.id, para],
    );
    return id;
  });
  return json({ success: true, emailId: String(emailId) });
}
