import { readFileSync } from 'node:fs';
import { html, raw } from 'hono/html';
import type { Ajustes } from '../ajustes';
import { FICHA_HUMANA_DE_PRUEBA } from '../auth/rutas';
import { pagina } from './pagina';

const GUION = readFileSync(new URL('./certificado.navegador.js', import.meta.url), 'utf8');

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
  .archivo { position: relative; display: grid; justify-items: center; gap: 4px; text-align: center;
    background: #1c1c1c; border: 1.5px dashed rgba(255,255,255,.22); border-radius: 18px;
    padding: 30px 18px; color: #a7a7a7; cursor: pointer; }
  .archivo.encima, .archivo.lleno { border-color: #22c55e; border-style: solid; }
  .archivo b { color: #f5f7f6; font-size: 17px; overflow-wrap: anywhere; }
  .archivo input { position: absolute; inset: 0; opacity: 0; cursor: pointer; }
  .negocio { background: #1c1c1c; border-radius: 16px; padding: 14px 16px; color: #a7a7a7;
    font-size: 14px; }
  .negocio b { display: block; color: #f5f7f6; font-size: 17px; }
  #error { color: #ff8a80; margin: 0; }
  #error:empty { display: none; }
  .sello { width: 84px; height: 84px; border-radius: 50%; margin: 8px auto 22px; display: grid;
    place-items: center; background: rgba(34,197,94,.14); color: #4be38a; }
  #listo { text-align: center; }
  #listo h2 { font-size: 22px; margin: 0 0 8px; }
</style>`);

const casillaDeCodigo = (nombre: string) =>
  html`<label>Código de 6 dígitos
    <input class="codigo" name="${nombre}" inputmode="numeric" autocomplete="one-time-code"
      pattern="[0-9]{6}" maxlength="6" required></label>`;

/**
 * Where the owner uploads the signing certificate: signs in, chooses the file, confirms with a second
 * code. With the simulated authority at hand it can also make a certificate for tests.
 */
export function paginaDelCertificado({ claveAnonima, verificacionHumana, real }: Ajustes) {
  const datos = {
    clave: claveAnonima,
    fichaHumana: verificacionHumana ? FICHA_HUMANA_DE_PRUEBA : undefined,
  };
  return pagina(
    'Tu firma electrónica',
    html`${ESTILO}
    <ol class="pasos" aria-label="Pasos"><li>Entra</li><li>Elige el archivo</li><li>Confirma</li></ol>

    <form id="correo">
      <p>Usa el mismo correo con el que entras a Quintavela. Te mandamos un código para entrar.</p>
      <label>Correo
        <input name="correo" type="email" autocomplete="email" required></label>
      <button>Mandarme el código</button>
    </form>

    <form id="entrada" hidden>
      <p>Escribe el código que mandamos a <b data-correo></b>.</p>
      ${casillaDeCodigo('codigo')}
      <button>Entrar</button>
      <button type="button" class="suave" data-ir="correo">Usar otro correo</button>
    </form>

    <form id="archivo" hidden>
      <div class="negocio"><b data-nombre></b>NIT <span data-nit></span></div>
      <div class="archivo">
        <b data-archivo>Elige tu certificado</b>
        <span>El archivo .crt del portal de Hacienda</span>
        <input name="archivo" type="file" accept=".crt,.xml" aria-label="Certificado de Hacienda">
      </div>
      <label data-clave hidden>Contraseña del certificado
        <input name="clave" type="password" autocomplete="off"></label>
      <button disabled>Continuar</button>
      ${real ? '' : html`<button type="button" class="suave" id="prueba">Crear un certificado de prueba</button>`}
      <p><small>Se guarda cifrado. Nadie más puede firmar a nombre de tu negocio.</small></p>
    </form>

    <form id="confirmar" hidden>
      <p>Tu certificado está en orden. Para guardarlo, escribe el código nuevo que mandamos a
        <b data-correo></b>.</p>
      ${casillaDeCodigo('codigo')}
      <button>Guardar mi firma</button>
      <button type="button" class="suave" data-ir="archivo">Elegir otro archivo</button>
    </form>

    <section id="listo" hidden>
      <div class="sello"><svg width="40" height="40" viewBox="0 0 24 24" fill="none"
        stroke="currentColor" stroke-width="2.5" stroke-linecap="round" stroke-linejoin="round"
        aria-hidden="true"><path d="M5 13l4.5 4.5L19 7"/></svg></div>
      <h2 tabindex="-1">Tu firma está activa</h2>
      <p>Vale hasta el <span data-hasta></span>. Vuelve a la app: ya puedes firmar y enviar facturas
        a Hacienda.</p>
    </section>

    <p id="error" role="alert"></p>
    <script>const AJUSTES = ${raw(JSON.stringify(datos))};</script>
    <script>${raw(GUION)}</script>`,
  );
}
