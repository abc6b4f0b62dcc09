import { type Entorno, entornoActual } from './entorno';
import { faltaConocida } from './faltaConocida';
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
    const [estado, frase] = faltaConocida(error) ?? [];
    if (estado) return json({ success: false, error: frase }, estado);
    console.error(`${new URL(request.url).pathname}:`, error);
    return json({ error: 'Algo falló de nuestro lado. Inténtalo de nuevo.' }, 500);
  }
}
