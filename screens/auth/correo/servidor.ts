import { datosDe, esFaltaDeConexion, mensajeDe } from '@/lib/api/respuestas';
import { supabase } from '@/lib/api/supabase';
import { mensajeDeAcceso } from '@/lib/otp/mensajeDeAcceso';

/** Mails a code to the present address and another to the new one. */
export async function pedirElCambio(email: string): Promise<void> {
  const { error } = await supabase.auth.updateUser({ email });
  if (error?.status === 429) throw new Error(mensajeDeAcceso('429', 'enviar').texto);
  if (error) throw error;
}

/**
 * Proves one of the two addresses. The present one comes first. The answer to the second may be lost, and
 * the change stands all the same: a fresh look at the account tells.
 */
export async function comprobarCodigo(
  cual: 'anterior' | 'nuevo',
  email: string,
  token: string,
): Promise<void> {
  const { error } = await supabase.auth.verifyOtp({ email, token, type: 'email_change' });
  if (!error) return;
  if (cual === 'nuevo' && (await yaEntraCon(email))) return;
  const noSirvio = `El código del correo ${cual} no sirvió. Revisalo y prueba otra vez.`;
  throw new Error(esFaltaDeConexion(error) ? mensajeDe(error, noSirvio) : noSirvio);
}

async function yaEntraCon(email: string): Promise<boolean> {
  const { data } = await supabase.auth.getUser();
  if (data.user?.email !== email) return false;
  // The session that the phone keeps still names the old one.
  await supabase.auth.refreshSession();
  return true;
}

/** The contact address of the documents. The change of the sign-in address stands without it. */
export async function llevarALaEmpresa(companyId: string, email: string): Promise<void> {
  try {
    datosDe(
      await supabase.from('companies').update({ email }).eq('id', companyId).select('id').single(),
    );
  } catch (error) {
    console.warn('El correo de la empresa no siguió el cambio:', error);
  }
}
