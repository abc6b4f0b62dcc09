/** Functions of the sign-in that are called before there is a session. */

import { fetchConLimite } from '@/lib/api/fetchConLimite';
import { BACKEND_ANON_KEY, BACKEND_URL } from '@/lib/config';

const LIMITE_MS = 15_000;

function pedir(funcion: string, cuerpo: object, ficha?: string): Promise<Response> {
  const peticion = {
    method: 'POST',
    headers: {
      'Content-Type': 'application/json',
      apikey: BACKEND_ANON_KEY,
      ...(ficha && { Authorization: `Bearer ${ficha}` }),
    },
    body: JSON.stringify(cuerpo),
  };
  return fetchConLimite(`${BACKEND_URL}/functions/v1/${funcion}`, peticion, LIMITE_MS);
}

export interface NumeroConocido {
  registered: boolean;
  hasEmail: boolean;
  isEmployee: boolean;
  /** The held address, masked. */
  correoPista: string | null;
}

/** What is known of a number. Throws when there is no answer: a failure says nothing of the person. */
export async function consultarNumero(phone: string): Promise<NumeroConocido> {
  const respuesta = await pedir('check-phone-registered', { phone });
  const cuerpo = await respuesta.json();
  if (!respuesta.ok || typeof cuerpo?.registered !== 'boolean')
    throw new Error(cuerpo?.error ?? 'No pudimos revisar tu número.');
  return cuerpo;
}

/** Names the address for the code of a number that has none yet. */
export async function prepararCorreoDelNumero(phone: string, email: string): Promise<void> {
  await pedir('pre-register-otp-email', { phone, email });
}

/** Completes a team member's entry with the address that the sign-in has proven. */
export async function guardarCorreoDelMiembro(email: string, ficha: string): Promise<void> {
  await pedir('save-employee-email', { email }, ficha);
}
