/*
 * Shows what the program would have sent by mail, SMS or phone notice, read back from the table
 * `privado.buzon`. One query, `cartas`, serves both a JSON route and an HTML page, with the newest
 * first, at most a hundred, and optionally for one recipient. The page asks the database for
 * attachment names alone and links each to a route that fetches that one file by letter and
 * position. A script in the page fetches the same address again and replaces `main` when its
 * content differs, so the page needs no state on the server.
 */
import { Hono } from 'hono';
import { html, raw } from 'hono/html';
import type { Adjunto } from '@/backend/functions/_comun/correo';
import type { Contexto } from '../contexto';
import { pagina } from './pagina';

interface Carta {
  id: number;
  canal: 'correo' | 'sms' | 'aviso';
  para: string;
  asunto: string | null;
  texto: string;
  datos: Record<string, unknown>;
  adjuntos: { nombre?: string }[];
  creado: string;
  mandado_en: string | null;
}

/**
 * Indexed by a letter's `canal` when the page is drawn, so a channel added to `Carta` needs its
 * label here too.
 */
const CANALES = { correo: 'Correo', sms: 'SMS', aviso: 'Aviso al teléfono' };

/**
 * The zone is fixed so that the hour does not depend on where the server runs: 03:00 UTC shows as
 * 9 p.m. of the day before.
 */
const hora = (instante: string) =>
  new Date(instante).toLocaleString('es-SV', {
    timeZone: 'America/El_Salvador',
    dateStyle: 'medium',
    timeStyle: 'short',
  });

/**
 * The parentheses in the pattern make `split` keep the links, which therefore fall on odd
 * positions: "Entra: LINK ya" gives "Entra: ", LINK and " ya", and the one at index 1 becomes an
 * anchor. A full stop stuck to the end of a link counts as part of it, since the pattern runs up
 * to the next space.
 */
const conEnlaces = (texto: string) =>
  texto
    .split(/(https?:\/\/\S+)/)
    .map((parte, i) => (i % 2 ? html`<a href="${parte}" target="_blank">${parte}</a>` : parte));

/** Swaps the list in place, so that a selected code stays selected while nothing new arrives. */
const AL_DIA = raw(`<script>
  setInterval(async () => {
    const respuesta = await fetch(location.href).catch(() => null);
    if (!respuesta?.ok) return;
    const nueva = new DOMParser().parseFromString(await respuesta.text(), 'text/html');
    const [vieja, fresca] = [document, nueva].map((d) => d.querySelector('main'));
    if (vieja.innerHTML !== fresca.innerHTML) vieja.replaceWith(fresca);
  }, 2000);
</script>`);

/** What would leave this machine by mail, message or notice, for people and for tests. */
export function rutasDelBuzon({ base }: Contexto): Hono {
  const rutas = new Hono();
  const cartas = (para: string | undefined, adjuntos: string) =>
    base.consulta<Carta>(
      `select id, canal, para, asunto, texto, datos, ${adjuntos} as adjuntos, creado, mandado_en
         from privado.buzon where $1::text is null or para = $1 order by id desc limit 100`,
      [para ?? null],
    );
  /** The page asks every two seconds: the files themselves stay behind. */
  const SOLO_NOMBRES = `(select coalesce(json_agg(json_build_object('nombre', a -> 'nombre') order by i), '[]')
      from jsonb_array_elements(adjuntos) with ordinality x (a, i))`;

  // Unlike the page, this gives the attachments whole, contents included.
  rutas.get('/simulador/buzon', async (c) => c.json(await cartas(c.req.query('para'), 'adjuntos')));

  // Empties the mailbox for every recipient; `para` is not looked at here.
  rutas.delete('/simulador/buzon', async (c) => {
    await base.consulta('delete from privado.buzon');
    return c.body(null, 204);
  });

  rutas.get('/buzon', async (c) => {
    const lista = await cartas(c.req.query('para'), SOLO_NOMBRES);
    return c.html(
      pagina(
        'Buzón',
        html`<p>Todo lo que Quintavela manda desde este equipo queda aquí y no sale a ninguna parte.</p>
        ${lista.length ? '' : html`<p>Todavía no hay nada.</p>`}
        ${lista.map(
          ({ id, canal, para, asunto, texto, adjuntos, creado }) => html`<article>
            <small>${CANALES[canal]} para ${para} · ${hora(creado)}</small>
            ${asunto && html`<p><b>${asunto}</b></p>`}
            <p>${conEnlaces(texto)}</p>
            ${
              adjuntos.length
                ? html`<small>Adjuntos: ${adjuntos.map(
                    ({ nombre }, i) =>
                      html`${i ? ', ' : ''}<a href="/buzon/${id}/${i}" target="_blank">${nombre ?? 'archivo'}</a>`,
                  )}</small>`
                : ''
            }
          </article>`,
        )}
        ${AL_DIA}`,
      ),
    );
  });

  // `numero` counts from zero, as the page numbers the names, which it keeps in the array's own
  // order. Digits alone match the route, so both parameters can be read as numbers by the
  // database.
  rutas.get('/buzon/:id{[0-9]+}/:numero{[0-9]+}', async (c) => {
    const { id, numero } = c.req.param();
    const [hallado] = await base.consulta<{ adjunto: Adjunto | null }>(
      'select adjuntos -> $2::int as adjunto from privado.buzon where id = $1',
      [id, numero],
    );
    // Undefined when there is no such letter and null when the letter has fewer attachments; both
    // end in a 404.
    const adjunto = hallado?.adjunto;
    return adjunto
      ? c.body(new Uint8Array(Buffer.from(adjunto.base64, 'base64')), 200, {
          'content-type': adjunto.tipo,
          'content-disposition': `inline; filename="${adjunto.nombre}"`,
        })
      : c.notFound();
  });
  return rutas;
}
