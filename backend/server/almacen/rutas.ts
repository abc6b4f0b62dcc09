/*
 * Serves storage over HTTP, turning requests into calls on the AlmacenLocal and failures into one
 * JSON shape. The order of registration carries the access rules: the public and signed GET routes
 * come first and read as EL_RESPALDO once the bucket or the token has been checked. The middleware
 * after them sets quien, on which the remaining routes base what they read, save or delete.
 * Handlers throw Rehusado or let database errors through, and onError picks the status and the
 * words.
 */
import { type Context, Hono } from 'hono';
import { cuerpoDe } from '@/backend/functions/_comun/cuerpoDe';
import { faltaConocida } from '@/backend/functions/_comun/faltaConocida';
import { esPngSano } from '@/backend/functions/_comun/pdf/esPngSano';
import { PedidoMalo } from '@/backend/functions/_comun/pedidoMalo';
import { tipoDeImagen } from '@/lib/utils/tipoDeImagen';
import type { Persona } from '../base';
import type { Contexto } from '../contexto';
import { personaDe } from '../fichas';
import { limitarCuerpo } from '../limitarCuerpo';
import { type AlmacenLocal, type Archivo, EL_RESPALDO, type Objeto } from './almacen';

interface Cubo {
  public: boolean;
  /**
   * Null sets no limit here, though the body limit on the upload routes still holds.
   */
  file_size_limit: number | null;
  /**
   * Null admits every type.
   */
  allowed_mime_types: string[] | null;
}

class Rehusado extends Error {
  constructor(
    readonly estado: 400 | 403 | 404 | 409 | 413 | 415 | 503 | 504 | 507,
    mensaje: string,
  ) {
    super(mensaje);
  }
}

const MEGA = 1024 * 1024;
/**
 * Shared by a missing file, an unknown bucket and a private bucket asked for publicly, so the
 * answer does not tell them apart.
 */
const noEsta = () => new Rehusado(404, 'Ese archivo no existe.');
const muyGrande = () => new Rehusado(413, 'La imagen pesa más de 5 MB. Elige una más liviana.');

/** Folders and a name: no way up, no empty step. */
const esRutaSana = (ruta: string) =>
  ruta.length <= 500 && !ruta.includes('..') && /^[^/\\\p{Cc}]+(\/[^/\\\p{Cc}]+)*$/u.test(ruta);

/** A whole number of a request, within its bounds. */
function enteroDe(valor: unknown, desde: number, hasta: number): number {
  // Number turns '20' into 20 and a missing value into NaN, which is refused. Null becomes 0 and
  // so passes where desde is 0.
  const numero = Number(valor);
  if (Number.isInteger(numero) && numero >= desde && numero <= hasta) return numero;
  throw new PedidoMalo();
}

/**
 * 10 × 365 days × 86,400 seconds.
 */
const DIEZ_ANIOS_S = 315_360_000;

/** The raw body, or the one part of a form that is a file. */
async function bytesDe(c: Context): Promise<Uint8Array> {
  if (!c.req.header('content-type')?.startsWith('multipart/form-data')) {
    return new Uint8Array(await c.req.arrayBuffer());
  }
  // A form that cannot be parsed counts as empty and ends in the 400 below. The field's name does
  // not matter; the first File found is taken.
  const partes = Object.values(await c.req.parseBody().catch(() => ({})));
  const archivo = partes.find((parte) => parte instanceof File);
  if (!archivo) throw new Rehusado(400, 'No llegó ninguna imagen.');
  return new Uint8Array(await archivo.arrayBuffer());
}

function servir(c: Context, archivo: Archivo | null, publico: boolean) {
  if (!archivo) throw noEsta();
  // Even an empty download parameter asks for an attachment; a missing one leaves the header out.
  // Encoding turns 'foto 1.png' into 'foto%201.png', which fits in a header.
  const descarga = c.req.query('download');
  return c.body(archivo.bytes, 200, {
    'content-type': archivo.tipo,
    'content-length': String(archivo.bytes.length),
    'cache-control': publico ? 'public, max-age=3600' : 'private, no-store',
    // The app's page admits only pictures that say they may be embedded.
    'cross-origin-resource-policy': 'cross-origin',
    'x-content-type-options': 'nosniff',
    ...(descarga !== undefined && {
      'content-disposition': `attachment; filename*=UTF-8''${encodeURIComponent(descarga)}`,
    }),
  });
}

/**
 * Reads are not recorded, so last_accessed_at repeats updated_at.
 */
const ficha = ({ id, name, created_at, updated_at, metadata }: Objeto) => ({
  id,
  name,
  created_at,
  updated_at,
  last_accessed_at: updated_at,
  metadata,
});

/** Mounted at `/storage/v1`. */
export function rutasDeAlmacen(
  contexto: Contexto,
  almacen: AlmacenLocal,
): Hono<{ Variables: { quien: Persona } }> {
  const { base } = contexto;
  const rutas = new Hono<{ Variables: { quien: Persona } }>();

  // Later matches override earlier ones, so faltaConocida has the last word. What nobody
  // recognises is logged and answered with 500 and a general sentence, which keeps the inner
  // message out of the reply.
  rutas.onError((error, c) => {
    let rehusado = error instanceof Rehusado ? error : null;
    const { code } = error as { code?: string };
    if (code === '42501') rehusado = new Rehusado(403, 'No puedes guardar archivos ahí.');
    // Raised by our own rules, in words for a person.
    if (code === 'P0001') rehusado = new Rehusado(413, error.message);
    if (code === '23505') rehusado = new Rehusado(409, 'Ya hay un archivo con ese nombre.');
    const conocida = faltaConocida(error);
    if (conocida) rehusado = new Rehusado(...conocida);
    if (!rehusado) console.error(error);
    const estado = rehusado?.estado ?? 500;
    const mensaje = rehusado?.message ?? 'No se pudo usar el archivo. Inténtalo de nuevo.';
    return c.json({ statusCode: String(estado), error: mensaje, message: mensaje }, estado);
  });

  async function cuboDe(id: string): Promise<Cubo> {
    const [cubo] = await base.consulta<Cubo>('select * from storage.buckets where id = $1', [id]);
    if (!cubo) throw noEsta();
    return cubo;
  }

  rutas.get('/object/public/:cubo/:ruta{.+}', async (c) => {
    const { cubo, ruta } = c.req.param();
    // This check has to come before the read, which runs as EL_RESPALDO and asks about no person.
    if (!(await cuboDe(cubo)).public) throw noEsta();
    return servir(c, await almacen.leerComo(EL_RESPALDO, cubo, ruta), true);
  });

  rutas.get('/object/sign/:cubo/:ruta{.+}', async (c) => {
    const { cubo, ruta } = c.req.param();
    // The token is the whole permission here. A missing one becomes an empty string and gets the
    // same 400 as an expired one or one for another path.
    if (!(await almacen.abreEnlace(cubo, ruta, c.req.query('token') ?? ''))) {
      throw new Rehusado(400, 'Este enlace ya venció. Pide uno nuevo.');
    }
    return servir(c, await almacen.leerComo(EL_RESPALDO, cubo, ruta), false);
  });

  // From here on a request speaks for a person, whose rights decide.
  rutas.use(async (c, seguir) => {
    const quien = await personaDe(contexto, c.req.raw);
    // personaDe hands back a ready Response when it turns the caller away; returning it without
    // seguir keeps the later handlers from running.
    if (quien instanceof Response) return quien;
    c.set('quien', quien);
    await seguir();
  });

  const firmar = async (quien: Persona, cubo: string, ruta: string, segundos: unknown) => {
    // Runs as the person, because the finished link asks no more about rights: one can sign what
    // one can see. The query selects no columns; the number of rows is the answer.
    const visto = await base.como(quien, (tx) =>
      tx.consulta('select from storage.objects where bucket_id = $1 and name = $2', [cubo, ruta]),
    );
    if (!visto.length) throw noEsta();
    return almacen.enlace(cubo, ruta, enteroDe(segundos, 1, DIEZ_ANIOS_S));
  };

  rutas.post('/object/sign/:cubo/:ruta{.+}', async (c) => {
    const { cubo, ruta } = c.req.param();
    const { expiresIn } = await cuerpoDe(c.req.raw);
    return c.json({ signedURL: await firmar(c.get('quien'), cubo, ruta, expiresIn) });
  });

  rutas.post('/object/list/:cubo', async (c) => {
    const { prefix = '', limit = 100, offset = 0 } = await cuerpoDe(c.req.raw);
    // '/fotos//2024/' becomes 'fotos/2024/'. The closing slash keeps 'fotos' from matching
    // 'fotos2/a.png'.
    const carpeta = prefix ? `${String(prefix).split('/').filter(Boolean).join('/')}/` : '';
    // Whose a file is gets asked of one page's files alone, and not of all that come before.
    const pagina = await base.consulta<Pick<Objeto, 'id'>>(
      `select id from storage.objects where bucket_id = $1 and starts_with(name, $2)
        order by name limit $3 offset $4`,
      [c.req.param('cubo'), carpeta, enteroDe(limit, 0, 2000), enteroDe(offset, 0, 1e9)],
    );
    // The ids were picked without regard to rights, and those the person may not see drop out
    // here. A page can therefore hold fewer than limit entries, or none, while more files follow.
    const objetos = await base.como(c.get('quien'), (tx) =>
      tx.consulta<Objeto>('select * from storage.objects where id = any ($1) order by name', [
        pagina.map(({ id }) => id),
      ]),
    );
    const dentro = new Map<string, object>();
    for (const objeto of objetos) {
      // Under 'fotos/', the name 'fotos/2024/a.png' splits into '2024' and a rest, so it is listed
      // as a folder with a null id. The Map folds further files of that folder into the same
      // entry.
      const [nombre, ...resto] = objeto.name.slice(carpeta.length).split('/');
      dentro.set(
        nombre!,
        resto.length ? { id: null, name: nombre } : { ...ficha(objeto), name: nombre },
      );
    }
    return c.json([...dentro.values()]);
  });

  // Makes the handler for both POST and PUT; they differ in how reemplaza is decided for a
  // request.
  const subir = (reemplaza: (c: Context) => boolean) => async (c: Context) => {
    const { cubo, ruta } = c.req.param() as { cubo: string; ruta: string };
    const { allowed_mime_types: admitidos, file_size_limit } = await cuboDe(cubo);
    if (!esRutaSana(ruta)) throw new Rehusado(400, 'Ese nombre de archivo no se admite.');
    const bytes = await bytesDe(c);
    if (file_size_limit && bytes.length > file_size_limit) throw muyGrande();
    // Only the backend's word on a file's type counts.
    const dicho = c.get('quien').rol === 'service_role' && c.req.header('content-type');
    // For a person dicho is false, so the type comes from the bytes: a PNG sent as text/plain is
    // still stored as image/png, and unrecognised bytes become application/octet-stream.
    const tipo = dicho || (tipoDeImagen(bytes)?.tipo ?? 'application/octet-stream');
    if (admitidos && !admitidos.includes(tipo)) {
      throw new Rehusado(415, 'La imagen tiene que ser PNG, JPEG o WebP.');
    }
    if (!dicho && tipo === 'image/png' && !esPngSano(bytes)) {
      throw new Rehusado(
        413,
        'La imagen es demasiado grande o está dañada. Elige una más pequeña.',
      );
    }
    const { id, name } = await almacen.guardarComo(c.get('quien'), {
      cubo,
      ruta,
      bytes,
      tipo,
      reemplaza: reemplaza(c),
    });
    return c.json({ Id: id, Key: `${cubo}/${name}` });
  };
  // Lies above the 5 MB of the message because a form's boundaries and headers count in the body
  // too. The bucket's file_size_limit then measures the file's bytes alone.
  const limite = limitarCuerpo(6 * MEGA, () => {
    throw muyGrande();
  });
  // Has to follow the sign and list routes, whose paths fit this pattern too. Without x-upsert a
  // taken name ends in 409.
  rutas.post(
    '/object/:cubo/:ruta{.+}',
    limite,
    subir((c) => c.req.header('x-upsert') === 'true'),
  );
  rutas.put(
    '/object/:cubo/:ruta{.+}',
    limite,
    subir(() => true),
  );

  rutas.get('/object/:cubo/:ruta{.+}', async (c) => {
    const { cubo, ruta } = c.req.param();
    return servir(c, await almacen.leerComo(c.get('quien'), cubo, ruta), false);
  });

  // Despite their name, prefixes are matched as whole names: a folder's name deletes nothing
  // inside it, and an empty list answers with an empty list.
  rutas.delete('/object/:cubo', async (c) => {
    const { prefixes } = await cuerpoDe(c.req.raw);
    if (!Array.isArray(prefixes) || prefixes.some((ruta) => typeof ruta !== 'string'))
      throw new Rehusado(400, 'Faltan los archivos por borrar.');
    const borrados = await almacen.borrarComo(c.get('quien'), c.req.param('cubo'), prefixes);
    return c.json(borrados.map(ficha));
  });

  return rutas;
}
