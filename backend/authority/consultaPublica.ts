/*
 * Answers a public lookup with a small page: the three values of the address must all match one
 * stored document, or the page says that there is none and the status is 404.
 */
import type { Context } from 'hono';
import { html } from 'hono/html';
import type { Contexto } from '@/backend/server/contexto';
import { pagina } from '@/backend/server/paginas/pagina';
import { TIPO_DTE_LABELS } from '@/lib/fiscal/documentos/etiquetasDte';

/**
 * A rejected document has no label because the query leaves it out; any further state that it lets
 * through needs one here.
 */
const ESTADOS: Record<string, string> = {
  aceptado: 'Transmitido y recibido',
  anulado: 'Invalidado',
};

/** Where the code on each document leads: whether the simulated authority holds it, and how. */
export const consultaPublica =
  ({ base }: Pick<Contexto, 'base'>) =>
  async (c: Context) => {
    const { ambiente, codGen, fechaEmi } = c.req.query();
    // Without a match this is undefined, which selects the message, the missing details and the
    // status below.
    const [hallado] = await base.consulta<{
      estado: string;
      sello: string;
      tipo: string;
      emisor: string;
    }>(
      `select estado, sello, documento -> 'identificacion' ->> 'tipoDte' as tipo,
              documento -> 'emisor' ->> 'nombre' as emisor
         from simulador.documentos
        where codigo_generacion = $1 and ambiente = $2 and estado <> 'rechazado'
          and documento -> 'identificacion' ->> 'fecEmi' = $3`,
      [codGen, ambiente, fechaEmi],
    );
    // The template escapes the values put into it, which matters for the code taken straight from
    // the address, and it prints nothing for undefined.
    return c.html(
      pagina(
        'Consulta pública',
        html`<p>Es una Hacienda simulada, para probar en este equipo.</p>
          <article>
            <small>Código de generación ${codGen}</small>
            <p><b>${hallado ? ESTADOS[hallado.estado] : 'No hay un documento con esos datos'}</b></p>
            ${
              hallado &&
              html`<p>${TIPO_DTE_LABELS[hallado.tipo]} de ${hallado.emisor}</p>
                <p>Sello ${hallado.sello}</p>`
            }
          </article>`,
      ),
      hallado ? 200 : 404,
    );
  };
