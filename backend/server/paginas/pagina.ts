import { readFileSync } from 'node:fs';
import { html, raw } from 'hono/html';

export type Html = ReturnType<typeof html>;

const SELLO = raw(readFileSync(new URL('../../../public/sello.svg', import.meta.url), 'utf8'));

const ESTILO = raw(`
  @font-face { font-family: Geist; font-weight: 400; font-display: swap; src: url(/letras/normal.ttf); }
  @font-face { font-family: Geist; font-weight: 600; font-display: swap; src: url(/letras/fuerte.ttf); }
  :root { color-scheme: dark; }
  * { box-sizing: border-box; }
  body { margin: 0 auto; max-width: 640px; min-height: 100dvh; padding: 20px 20px 28px;
    display: flex; flex-direction: column; background: #121212; color: #f5f7f6;
    font: 16px/1.5 Geist, system-ui, sans-serif; -webkit-text-size-adjust: 100%; }
  main { flex: 1; width: 100%; }
  .marca { display: flex; align-items: center; gap: 9px; margin-bottom: 28px; font-weight: 600;
    font-size: 16px; letter-spacing: -.01em; }
  .marca svg { width: 26px; height: 26px; }
  h1 { font-size: 28px; font-weight: 600; line-height: 1.18; letter-spacing: -.025em; margin: 0 0 16px; }
  h2 { font-size: 17px; font-weight: 600; letter-spacing: -.01em; margin: 28px 0 6px; }
  b { font-weight: 600; }
  p { margin: 0 0 12px; color: #a7a7a7; }
  a { color: #4be38a; }
  article { background: #1c1c1c; border: 1px solid rgba(255,255,255,.07); border-radius: 16px;
    padding: 14px 16px; margin: 0 0 12px; }
  article p { color: #f5f7f6; margin: 6px 0 0; white-space: pre-line; overflow-wrap: anywhere; }
  article small { color: #a7a7a7; }
  button, .boton { font: inherit; font-weight: 600; border: 0; border-radius: 999px;
    padding: 13px 22px; background: #22c55e; color: #04110a; cursor: pointer; text-decoration: none;
    text-align: center; display: inline-block; }
  .boton.suave { background: #242424; color: #f5f7f6; }
  a:focus-visible, button:focus-visible { outline: 2px solid #4be38a; outline-offset: 2px; }
  footer { margin-top: 40px; font-size: 13px; color: #7a7a7a; }
  footer a { color: inherit; }
`);

interface Opciones {
  /** In place of the brand and the title: a page that speaks for somebody else. */
  encabezado?: Html;
}

/** Frame of every page that the backend shows by itself. */
export const pagina = (
  titulo: string,
  cuerpo: Html,
  { encabezado }: Opciones = {},
): Html => html`<!doctype html>
<html lang="es-SV">
<head>
<meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1">
<meta name="theme-color" content="#121212">
<title>${titulo} · Quintavela</title>
<link rel="icon" href="data:,">
<style>${ESTILO}</style>
</head>
<body>${
  encabezado ?? html`<div class="marca">${SELLO}Quintavela</div>`
}<main>${encabezado ? '' : html`<h1>${titulo}</h1>`}${cuerpo}</main>
<footer>${encabezado ? 'Emitido con Quintavela · ' : ''}<a href="/terminos">Términos</a> · <a href="/privacidad">Privacidad</a></footer>
</body>
</html>`;
