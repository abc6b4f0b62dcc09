import { fichaDe, leerFicha } from '@/backend/server/fichas';
import { entorno } from './entorno';
import type { Funcion } from './llamarFuncion';
import { json } from './respuesta';

/** A function that a hosted project's scheduler calls with the service key, and nobody else. */
export const paraElReloj =
  (hacer: () => Promise<void>): Funcion =>
  async (request) => {
    const persona = await leerFicha(entorno().ajustes, fichaDe(request));
    if (persona instanceof Response) return persona;
    if (persona.rol !== 'service_role')
      return json({ error: 'Esto sólo lo pide el servidor.' }, 401);
    await hacer();
    return json({ success: true });
  };
