import { html, raw } from 'hono/html';
import { FICHA_HUMANA_DE_PRUEBA } from '../auth/rutas';
import { pagina } from './pagina';

/**
 * The human check that a phone shows before it asks for a code. Without a vendor there is nobody to
 * ask: a press is enough, and not even that while the check is off.
 */
export function paginaDeVerificacion(exigida: boolean) {
  const mensaje = JSON.stringify({
    sobre: 'quintavela/ficha',
    estado: 'ok',
    token: FICHA_HUMANA_DE_PRUEBA,
  });
  const guion = raw(`<script>
    const mensaje = ${JSON.stringify(mensaje)};
    const avisar = () => window.ReactNativeWebView
      ? window.ReactNativeWebView.postMessage(mensaje)
      : location.assign('/verificacion/lista#' + encodeURIComponent(mensaje));
    document.querySelector('button').onclick = avisar;
    if (${!exigida}) avisar();
  </script>`);
  return pagina('¿Eres una persona?', html`<button>Sí, soy una persona</button>${guion}`);
}
