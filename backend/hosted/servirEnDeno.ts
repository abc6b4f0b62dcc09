import { Hono } from 'hono';
import { type Funcion, llamarFuncion } from '@/backend/functions/_comun/llamarFuncion';
import { json } from '@/backend/functions/_comun/respuesta';
import { ajustesLocales } from '@/backend/server/ajustes';
import { abrirPostgres } from '@/backend/server/datos/postgres';
import { AjusteMalo, leerAjustes } from '@/backend/server/leerAjustes';
import { limitarCuerpo } from '@/backend/server/limitarCuerpo';
import { permisoDeOrigen } from '@/backend/server/permisoDeOrigen';
import { puerta } from '@/backend/server/puerta';
import { entornoDelProyecto, FUNCIONES_LARGAS } from './entornoDelProyecto';
import { pasarA } from './pasarA';

declare const Deno: {
  env: { toObject(): Record<string, string> };
  createHttpClient(opciones: { poolMaxIdlePerHost: number }): unknown;
  serve(atender: (request: Request) => Response | Promise<Response>): void;
};

/** Many copies run at once, and all share the project's connections. */
const CONEXIONES = 3;
const CUERPO_MAXIMO = 4 * 1024 * 1024;

/** The entry of every function in a hosted project, which calls each at `/<its name>`. */
export function servirEnDeno(funciones: Map<string, () => Promise<{ default: Funcion }>>): void {
  const dados = leerAjustes(Deno.env.toObject());
  if (!dados.proyectoUrl) throw new AjusteMalo('Falta el ajuste SUPABASE_URL.');
  const ajustes = ajustesLocales(dados.webHost!, dados);

  // Deno silently repeats a request, also a POST, when a connection that it reused drops: the authority
  // would get a document twice, and the gateway a charge. So no connection is reused.
  const client = Deno.createHttpClient({ poolMaxIdlePerHost: 0 });
  const pedir: typeof fetch = (url, opciones) => fetch(url, { ...opciones, client } as RequestInit);
  const entorno = entornoDelProyecto(ajustes, abrirPostgres(ajustes.baseUrl!, CONEXIONES), pedir);

  const rutas = new Hono();
  rutas.use(permisoDeOrigen);
  rutas.use(
    limitarCuerpo(CUERPO_MAXIMO, () =>
      json({ error: 'Eso es más de lo que se puede mandar de una vez.' }, 413),
    ),
  );
  rutas.use(puerta(ajustes));
  rutas.all('/:nombre', async (c) => {
    const nombre = c.req.param('nombre');
    const cargar = funciones.get(nombre);
    if (!cargar) return json({ error: `No existe la función «${nombre}».` }, 404);
    if (FUNCIONES_LARGAS.includes(nombre))
      return pasarA(`${ajustes.webHost}/functions/v1/${nombre}`, c.req.raw, pedir);
    const headers = new Headers(c.req.raw.headers);
    // The project's edge writes this one itself; the start of the other is the caller's own word.
    const direccion =
      headers.get('cf-connecting-ip') ?? headers.get('x-forwarded-for')?.split(',').at(-1);
    headers.set('x-forwarded-for', direccion?.trim() ?? '');
    return llamarFuncion(entorno, (await cargar()).default, new Request(c.req.raw, { headers }));
  });
  Deno.serve((request) => rutas.fetch(request));
}
