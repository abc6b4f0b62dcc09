/*
 * Wraps any owner's page in a sign-in by mailed code. It renders the two sign-in forms, the
 * caller's own views and a shared place for errors, followed by a single script made of three
 * parts: the settings, the sign-in's code and the caller's code. The browser does the rest,
 * swapping views by their `id`. Callers share the styles and the code field from here too.
 */
import { readFileSync } from 'node:fs';
import { html, raw } from 'hono/html';
import type { Ajustes } from '../ajustes';
import { FICHA_HUMANA_DE_PRUEBA } from '../auth/rutas';
import type { Html } from './pagina';

const GUION = readFileSync(new URL('./entrada.navegador.js', import.meta.url), 'utf8');

const ESTILO = raw(`<style>
  main { max-width: 440px; margin: 0 auto; }
  [hidden] { display: none !important; }
  ol.pasos { display: flex; gap: 8px; list-style: none; margin: 0 0 28px; padding: 0; }
  ol.pasos li { flex: 1; border-top: 3px solid rgba(255,255,255,.12); padding-top: 8px;
    color: #8b8f8d; font-size: 13px; transition: border-color .2s, color .2s; }
  ol.pasos li.hecho { border-color: #22c55e; }
  ol.pasos li[aria-current] { border-color: #4be38a; color: #f5f7f6; }
  form { display: grid; gap: 14px; }
  form p { margin: 0; }
  label { display: grid; gap: 6px; font-size: 14px; color: #a7a7a7; }
  input:not([type=file]) { font: inherit; font-size: 17px; color: #f5f7f6; background: #1c1c1c;
    border: 1px solid rgba(255,255,255,.12); border-radius: 14px; padding: 14px 16px; width: 100%;
    box-sizing: border-box; }
  input.codigo { font-size: 26px; letter-spacing: .35em; text-align: center;
    font-variant-numeric: tabular-nums; }
  input:focus-visible, button:focus-visible, .archivo:focus-within { outline: 2px solid #4be38a;
    outline-offset: 2px; }
  button { padding: 15px 22px; width: 100%; }
  button:disabled { opacity: .55; cursor: default; }
  button.suave { background: none; color: #4be38a; padding: 10px; }
  .negocio { background: #1c1c1c; border-radius: 16px; padding: 14px 16px; color: #a7a7a7;
    font-size: 14px; }
  .negocio b { display: block; color: #f5f7f6; font-size: 17px; }
  #error { color: #ff8a80; margin: 0; }
  #error:empty { display: none; }
</style>`);

/**
 * The form's script reads the value by `nombre`, and the class `codigo` is what `alEnviar` looks
 * for when it selects a refused code. The field is text with a numeric keyboard, so leading zeros
 * are kept.
 */
export const casillaDeCodigo = (nombre: string) =>
  html`<label>Código de 6 dígitos
    <input class="codigo" name="${nombre}" inputmode="numeric" autocomplete="one-time-code"
      pattern="[0-9]{6}" maxlength="6" required></label>`;

/**
 * A page that the owner signs in to with a mailed code. Each of its `vistas` carries `data-vista`, the
 * number of its step; `guion` runs after the sign-in's script and reads `mas` in `AJUSTES`.
 */
export function conEntradaDelDueno(
  { claveAnonima, verificacionHumana }: Ajustes,
  vistas: Html,
  guion: string,
  mas: object = {},
) {
  // `mas` goes first, so it cannot replace `clave` or `fichaHumana`. When no human check is
  // configured the latter is undefined, and `JSON.stringify` leaves it out.
  const datos = {
    ...mas,
    clave: claveAnonima,
    fichaHumana: verificacionHumana ? FICHA_HUMANA_DE_PRUEBA : undefined,
  };
  // The three parts share one module, which is how the caller's script can use `AJUSTES`, `pedir`
  // or `ir` without importing them; the order must stay, since each part uses what the one before
  // declares. `raw` is needed because escaped quotes would not be valid JavaScript inside a script
  // element.
  return html`${ESTILO}
    <form id="correo" data-vista="0">
      <p>Usa el mismo correo con el que entras a Quintavela. Te mandamos un código para entrar.</p>
      <label>Correo
        <input name="correo" type="email" autocomplete="email" required></label>
      <button>Mandarme el código</button>
    </form>

    <form id="entrada" data-vista="0" hidden>
      <p>Escribe el código que mandamos a <b data-correo></b>.</p>
      ${casillaDeCodigo('codigo')}
      <button>Entrar</button>
      <button type="button" class="suave" data-ir="correo">Usar otro correo</button>
    </form>

    ${vistas}
    <p id="error" role="alert"></p>
    <script type="module">const AJUSTES = ${raw(JSON.stringify(datos))};
${raw(GUION)}
${raw(guion)}</script>`;
}
