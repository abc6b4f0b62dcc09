/*
 * Builds the page on which a business owner uploads a signing certificate. The markup here holds
 * three steps, and `conEntradaDelDueno` puts the sign-in before them and the browser script after
 * them. That script finds its places by `id` and by `data-` attributes, shows one step at a time
 * and fills in names, dates and errors. Nothing is uploaded or checked on this side: the server
 * only renders.
 */
import { readFileSync } from 'node:fs';
import { html, raw } from 'hono/html';
import type { Ajustes } from '../ajustes';
import { casillaDeCodigo, conEntradaDelDueno } from './entrada';
import { pagina } from './pagina';

/**
 * Read once, when the module loads, so a change to the script shows after a restart.
 */
const GUION = readFileSync(new URL('./certificado.navegador.js', import.meta.url), 'utf8');

/**
 * `encima` and `lleno` are put on by the script, while a file hovers over the box and once one is
 * taken. The input is stretched over the box and made transparent, which makes all of the box
 * clickable and a target for dropping.
 */
const ESTILO = raw(`<style>
  .archivo { position: relative; display: grid; justify-items: center; gap: 4px; text-align: center;
    background: #1c1c1c; border: 1.5px dashed rgba(255,255,255,.22); border-radius: 18px;
    padding: 30px 18px; color: #a7a7a7; cursor: pointer; }
  .archivo.encima, .archivo.lleno { border-color: #22c55e; border-style: solid; }
  .archivo b { color: #f5f7f6; font-size: 17px; overflow-wrap: anywhere; }
  .archivo input { position: absolute; inset: 0; opacity: 0; cursor: pointer; }
  .sello { width: 84px; height: 84px; border-radius: 50%; margin: 8px auto 22px; display: grid;
    place-items: center; background: rgba(34,197,94,.14); color: #4be38a; }
  #listo { text-align: center; }
  #listo h2 { font-size: 22px; margin: 0 0 8px; }
</style>`);

/**
 * Where the owner uploads the signing certificate: signs in, chooses the file, confirms with a second
 * code. With the simulated authority at hand it can also make a certificate for tests.
 */
export function paginaDelCertificado(ajustes: Ajustes) {
  // Each `id` is a name that the script passes to `ir`, and `data-nombre`, `data-nit`,
  // `data-archivo`, `data-correo` and `data-hasta` are filled by `poner`; renaming one here means
  // renaming it there. The first button stays disabled until there is a certificate.
  const vistas = html`
    <form id="archivo" data-vista="1" hidden>
      <div class="negocio"><b data-nombre></b>NIT <span data-nit></span></div>
      <div class="archivo">
        <b data-archivo>Elige tu certificado</b>
        <span>El archivo .crt del portal de Hacienda</span>
        <input name="archivo" type="file" accept=".crt,.xml" aria-label="Certificado de Hacienda">
      </div>
      <label data-clave hidden>Contraseña del certificado
        <input name="clave" type="password" autocomplete="off"></label>
      <button disabled>Continuar</button>
      ${ajustes.real ? '' : html`<button type="button" class="suave" id="prueba">Crear un certificado de prueba</button>`}
      <p><small>Se guarda cifrado. Nadie más puede firmar a nombre de tu negocio.</small></p>
    </form>

    <form id="confirmar" data-vista="2" hidden>
      <p>Tu certificado está en orden. Para guardarlo, escribe el código nuevo que mandamos a
        <b data-correo></b>.</p>
      ${casillaDeCodigo('codigo')}
      <button>Guardar mi firma</button>
      <button type="button" class="suave" data-ir="archivo">Elegir otro archivo</button>
    </form>

    <section id="listo" data-vista="3" hidden>
      <div class="sello"><svg width="40" height="40" viewBox="0 0 24 24" fill="none"
        stroke="currentColor" stroke-width="2.5" stroke-linecap="round" stroke-linejoin="round"
        aria-hidden="true"><path d="M5 13l4.5 4.5L19 7"/></svg></div>
      <h2 tabindex="-1">Tu firma está activa</h2>
      <p>Vale hasta el <span data-hasta></span>. Vuelve a la app: ya puedes firmar y enviar facturas
        a Hacienda.</p>
    </section>`;
  // The items of the list match `data-vista` 0, 1 and 2. The last view is number 3, one past the
  // end, so on reaching it all three steps are marked as done.
  return pagina(
    'Tu firma electrónica',
    html`${ESTILO}
    <ol class="pasos" aria-label="Pasos"><li>Entra</li><li>Elige el archivo</li><li>Confirma</li></ol>
    ${conEntradaDelDueno(ajustes, vistas, GUION)}`,
  );
}
