import { invocar } from '@/lib/api/invocar';
import { mensajeDe } from '@/lib/api/respuestas';
import { getOrGeneratePDF } from './getOrGeneratePDF';
import { registrarEntregaFSV } from './registrarEntregaFSV';

export type DocumentoPorCorreo =
  { tipo: 'dte'; id: string; nombreCliente: string | null } | { tipo: 'fsv'; id: string };

export type EntregaPorCorreo =
  { ok: true; via: 'correo'; destinatario: string } | { ok: false; motivo: string };

const SIN_ENVIAR = 'No se pudo enviar el correo.';

async function mandarDte(dteId: string, recipientEmail: string, nombre: string | null) {
  // Always drawn anew: the document may have been sealed a moment ago.
  const pdf = await getOrGeneratePDF(dteId);
  if (!pdf.success) throw new Error(pdf.error || 'El PDF todavía se está generando.');
  const recipientName = nombre?.trim() || 'Consumidor Final';
  await invocar('send-invoice-email', { dteId, recipientEmail, recipientName }, SIN_ENVIAR);
}

async function mandarFsv(fsvId: string, recipientEmail: string) {
  await invocar('send-fsv-email', { fsvId, recipientEmail }, SIN_ENVIAR);
  // The receipt has gone out; only its note is missing.
  await registrarEntregaFSV(fsvId, 'correo', recipientEmail).catch((error) => console.warn(error));
}

/** Mails any issued document to its client: the PDF first, then the mail, then its record. */
export async function entregarPorCorreo(
  documento: DocumentoPorCorreo,
  correo: string | null | undefined,
): Promise<EntregaPorCorreo> {
  const destinatario = (correo ?? '').trim().toLowerCase();
  if (!destinatario) return { ok: false, motivo: 'No hay correo a dónde mandarlo.' };
  try {
    if (documento.tipo === 'fsv') await mandarFsv(documento.id, destinatario);
    else await mandarDte(documento.id, destinatario, documento.nombreCliente);
    return { ok: true, via: 'correo', destinatario };
  } catch (error) {
    return { ok: false, motivo: mensajeDe(error, SIN_ENVIAR) };
  }
}
