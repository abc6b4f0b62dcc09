import { DISCO_LLENO, esDiscoLleno } from './discoLleno';
import { type Entorno, entornoActual } from './entorno';
import { esPedidoMalo, NO_SE_ENTIENDE } from './pedidoMalo';
import { json } from './respuesta';

export type Funcion = (request: Request) => Promise<Response>;

/** Runs a function for whichever server received the request; what it throws becomes an answer. */
export async function llamarFuncion(
  entorno: Entorno,
  funcion: Funcion,
  request: Request,
): Promise<Response> {
  try {
    return await entornoActual.run(entorno, () => funcion(request));
  } catch (error) {
    if (esPedidoMalo(error)) return json({ success: false, error: NO_SE_ENTIENDE }, 400);
    if (esDiscoLleno(error)) return json({ success: false, error: DISCO_LLENO }, 507);
    console.error(`${new URL(request.url).pathname}:`, error);
    return json({ error: 'Algo falló de nuestro lado. Inténtalo de nuevo.' }, 500);
  }
}
