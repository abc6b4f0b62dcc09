import { html, raw } from 'hono/html';

export type Html = ReturnType<typeof html>;

const ESTILO = raw(`
  :root { color-scheme: dark; }
  body { margin: 0 auto; max-width: 640px; padding: 24px 20px 48px; background: #121212;
    color: #f5f7f6; font: 16px/1.5 system-ui, sans-serif; }
  h1 { font-size: 24px; line-height: 1.25; margin: 0 0 16px; }
  h2 { font-size: 17px; margin: 28px 0 6px; }
  p { margin: 0 0 12px; color: #a7a7a7; }
  a { color: #4be38a; }
  article { background: #1c1c1c; border: 1px solid rgba(255,255,255,.07); border-radius: 16px;
    padding: 14px 16px; margin: 0 0 12px; }
  article p { color: #f5f7f6; margin: 6px 0 0; white-space: pre-line; overflow-wrap: anywhere; }
  article small { color: #a7a7a7; }
  button { font: inherit; font-weight: 600; border: 0; border-radius: 999px; padding: 12px 22px;
    background: #22c55e; color: #04110a; cursor: pointer; }
`);

/** Frame of every page that the backend shows by itself. */
export const pagina = (titulo: string, cuerpo: Html): Html => html`<!doctype html>
<html lang="es-SV">
<head>
<meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1">
<title>${titulo} · Quintavela</title>
<link rel="icon" href="data:,">
<style>${ESTILO}</style>
</head>
<body><main><h1>${titulo}</h1>${cuerpo}</main></body>
</html>`;
