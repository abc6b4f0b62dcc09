import { Hono } from 'hono';
import { html } from 'hono/html';
import type { Contexto } from '../contexto';
import { paginaDelCertificado } from './certificado';
import { rutasDeDescarga } from './descargar';
import { rutasDeLetras } from './letras';
import { paginaDelContador, VISTAS_DEL_CONTADOR } from './libros';
import { linkDeCobro } from './linkDeCobro';
import { pagina } from './pagina';
import { rutasDeRecibos } from './recibo';
import { TEXTOS } from './textos';
import { paginaDeVerificacion } from './verificacion';

/** Pages that stand on the backend's own host. */
export function rutasDePaginas(contexto: Contexto): Hono {
  const rutas = new Hono();
  rutas.route('/letras', rutasDeLetras());
  rutas.route('/r', rutasDeRecibos(contexto));
  rutas.get('/t/:empresa', linkDeCobro(contexto.base));
  rutas.route('/descargar', rutasDeDescarga(contexto));
  rutas.get('/certificado', (c) => c.html(paginaDelCertificado(contexto.ajustes)));
  for (const vista of ['libros', 'anexos'] as const)
    rutas.get(VISTAS_DEL_CONTADOR[vista].ruta, (c) =>
      c.html(paginaDelContador(contexto.ajustes, vista)),
    );
  rutas.get('/verificacion', (c) =>
    c.html(paginaDeVerificacion(contexto.ajustes.verificacionHumana)),
  );
  rutas.get('/verificacion/lista', (c) => c.html(pagina('Listo', html`<p>Vuelve a la app.</p>`)));
  for (const [ruta, { titulo, texto }] of Object.entries(TEXTOS)) {
    const partes = texto.trim().split('\n');
    const cuerpo = html`${partes.map((parte) =>
      parte.startsWith('# ') ? html`<h2>${parte.slice(2)}</h2>` : html`<p>${parte}</p>`,
    )}`;
    rutas.get(ruta, (c) => c.html(pagina(titulo, cuerpo)));
  }
  return rutas;
}
