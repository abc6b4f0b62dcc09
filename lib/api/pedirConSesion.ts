import { BACKEND_URL } from '../config';
import { fetchQueEscucha } from './peticion';
import { supabase } from './supabase';

/**
 * A plain POST to one of the edge functions that are called outside the backend client, in the name
 * of who is signed in. Null: nobody is, and nothing was asked.
 */
export async function pedirConSesion(funcion: string, cuerpo: object): Promise<Response | null> {
  const { data } = await supabase.auth.getSession();
  if (!data.session) return null;
  return fetchQueEscucha(`${BACKEND_URL}/functions/v1/${funcion}`, {
    method: 'POST',
    headers: {
      'Content-Type': 'application/json',
      Authorization: `Bearer ${data.session.access_token}`,
    },
    body: JSON.stringify(cuerpo),
  });
}
