/*
 * Runs the three deliveries of an issued document: WhatsApp, mail and file. Each is a `useAccion`
 * whose work throws on a failed result, so that the reason reaches an alert, and whose return
 * value goes to `alTerminar`. WhatsApp and file finish through `entregado`, which closes the
 * sheet, registers the delivery of a simplified invoice and then tells the caller. Mail finishes
 * on its own path, without registering anything here.
 */
import { compartirTexto } from '@/lib/device/compartirTexto';
import { showAlert } from '@/lib/device/showAlert';
import { compartirFSV } from '@/lib/entrega/compartirFSV';
import { createWhatsAppMessage } from '@/lib/entrega/createWhatsAppMessage';
import { type DocumentoDeEntrega, nombreDelArchivo } from '@/lib/entrega/documentoDeEntrega';
import { entregarPorCorreo } from '@/lib/entrega/entregarPorCorreo';
import { getOrGeneratePDF } from '@/lib/entrega/getOrGeneratePDF';
import { registrarEntregaFSV, type ViaDeEntrega } from '@/lib/entrega/registrarEntregaFSV';
import { sharePDF } from '@/lib/entrega/sharePDF';
import { shareToWhatsApp } from '@/lib/entrega/shareToWhatsApp';
import { useAccion } from '@/lib/hooks/useAccion';

export interface PorEntregar {
  documento: DocumentoDeEntrega;
  /** The company's legal name. */
  negocio: { nombre?: string | null };
  /** Draws a simplified invoice's ticket into a PNG file, for when its PDF can't be had. */
  capturarImagen?: () => Promise<string | null | undefined>;
  /** Called once a simplified invoice's row has been told, so a reload shows the delivery. */
  alEntregar?: (via: ViaDeEntrega, destino?: string) => void;
  alCerrar: () => void;
}

/** The three ways out of the delivery sheet. Only what was opened or sent counts as delivered. */
export function useEnvios({
  documento,
  negocio,
  capturarImagen,
  alEntregar,
  alCerrar,
}: PorEntregar) {
  const esDte = documento.tipo === 'dte';
  const mensaje = {
    negocio: negocio.nombre,
    token: documento.token,
    cliente: esDte ? documento.cliente : null,
  };

  // The sheet closes at once instead of waiting for the registration. `alEntregar` comes after it,
  // so that a reload finds the row already updated.
  const entregado = (via: ViaDeEntrega, destino?: string) => {
    alCerrar();
    // Only a simplified invoice that has an id is registered; for the rest `nota` is null and the
    // chain goes straight on.
    const nota = !esDte && documento.id ? registrarEntregaFSV(documento.id, via, destino) : null;
    // The catch sits before the last `then`, so a failed registration is only logged and
    // `alEntregar` is still called.
    Promise.resolve(nota)
      .catch((error) => console.warn(error))
      .then(() => alEntregar?.(via, destino));
  };

  const whatsapp = useAccion(
    async (numero: string) => {
      const envio = await shareToWhatsApp(numero, mensaje);
      if (!envio.success) throw new Error(envio.error);
      // Becomes the `destino` of the delivery: "50371234567" is passed on as "+50371234567".
      return `+${numero}`;
    },
    {
      alTerminar: (destino) => entregado('whatsapp', destino),
      alFallar: (motivo) => showAlert('No se pudo abrir WhatsApp', motivo),
    },
  );

  // Takes the id as an argument because a document's id may be absent; the caller checks it before
  // calling.
  const correo = useAccion(
    async (id: string, direccion: string) => {
      const envio = await entregarPorCorreo(
        esDte ? { tipo: 'dte', id, nombreCliente: documento.cliente ?? null } : { tipo: 'fsv', id },
        direccion,
      );
      if (!envio.ok) throw new Error(envio.motivo);
      return envio.destinatario;
    },
    {
      // Uses the address that came back in the result, not the typed one, for both the caller and
      // the alert.
      alTerminar: (direccion) => {
        alEntregar?.('correo', direccion);
        alCerrar();
        showAlert(esDte ? 'Factura enviada' : 'Comprobante enviado', `Le llegó a ${direccion}.`);
      },
      alFallar: (motivo) => showAlert('No se pudo enviar', motivo),
    },
  );

  const archivo = useAccion(
    async () => {
      // A simplified invoice has its own route, with the image and a plain text message handed
      // over as other ways to share it. A rejection there turns into false, so it ends without an
      // alert and without counting as delivered.
      if (!esDte) {
        return compartirFSV({
          fsvId: documento.id,
          correlativo: documento.correlativo,
          capturarImagen,
          compartirTexto: () => compartirTexto(createWhatsAppMessage(mensaje)),
        }).then(
          ({ compartido }) => compartido,
          () => false,
        );
      }
      const pdf = await getOrGeneratePDF(documento.id);
      if (!pdf.success) throw new Error(pdf.error);
      const envio = await sharePDF(pdf.pdfUrl, nombreDelArchivo(documento));
      if (!envio.success) throw new Error(envio.error);
      return true;
    },
    {
      // False means nothing was shared, so the sheet stays open for another try.
      alTerminar: (compartido) => compartido && entregado('otro'),
      alFallar: (motivo) => showAlert('No se pudo preparar el PDF', motivo),
      siFalla: 'Inténtalo de nuevo en unos segundos.',
    },
  );

  return { whatsapp, correo, archivo };
}
