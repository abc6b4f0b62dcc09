/** Functions of the sign-in that are called before there is a session. */
import { BACKEND_ANON_KEY, BACKEND_URL } from '@/lib/config';

const LIMITE_MS = 15_000;

async function pedir(funcion: string, cuerpo: object, ficha?: string): Promise<Response> {
  const corte = new AbortController();
  const plazo = setTimeout(() => corte.abort(), LIMITE_MS);
  try {
    return await fetch(`${BACKEND_URL}/functions/v1/${funcion}`, {
      method: 'POST',
      headers: {
        'Content-Type': 'application/json',
        apikey: BACKEND_ANON_KEY,
        ...(ficha && { Authorization: `Bearer ${ficha}` }),
      },
      body: JSON.stringify(cuerpo),
      signal: corte.signal,
    });
  } finally {
    clearTimeout(plazo);
  }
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
