import { delNegocio } from '../_comun/documentos/delNegocio';
import { enLaImprenta } from '../_comun/documentos/enLaImprenta';
import { leerFsv, pdfDeFsv } from '../_comun/documentos/leerFsv';

/** A simplified invoice as PDF. A failure has a failure's status: the app then shares a picture. */
export default async function generateFsvPdf(request: Request): Promise<Response> {
  const pedido = await delNegocio(request, 'fsvId');
  if (pedido instanceof Response)
    return pedido.ok ? new Response(pedido.body, { status: 403, headers: pedido.headers }) : pedido;
  const pdf = await enLaImprenta(pedido.empresa.id, async () =>
    pdfDeFsv((await leerFsv({ id: pedido.id }))!),
  );
  return new Response(new Uint8Array(pdf), {
    headers: { 'content-type': 'application/pdf' },
  });
}
