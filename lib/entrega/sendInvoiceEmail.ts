/*
 * Checks the address, then asks the backend to mail the document; a bad address, a failed call and
 * a refusal all reach the caller as `error`.
 */
import { invocar } from '@/lib/api/invocar';
import { esCorreo } from '@/lib/utils/texto/esCorreo';
import { type Resultado, resultadoDe } from './resultado';

export const validateEmail = (texto: string): boolean => esCorreo(texto.trim());

/** The backend mails the document, which needs its PDF already. */
export const sendInvoiceEmail = (
  dteId: string,
  recipientEmail: string,
  recipientName: string,
): Promise<Resultado<{ emailId?: string }>> =>
  resultadoDe('Error inesperado al enviar email', async () => {
    // Thrown inside `resultadoDe`, so it becomes the result's error and no request is made.
    if (!validateEmail(recipientEmail)) throw new Error('Formato de email inválido');
    const { success, emailId } = await invocar<{ success?: boolean; emailId?: string }>(
      'send-invoice-email',
      { dteId, recipientEmail, recipientName },
      'Error al enviar email',
    );
    // A call can go through and still not report `success`; that counts as a failure.
    if (!success) throw new Error('No se pudo enviar el email');
    return { emailId };
  });
