/*
 * Asks for the check in a modal dialog over the page and resolves with the result. The widget's
 * script is fetched before anything is drawn, so a failed load gives `sin_verificar` without a
 * dialog. From then on the box, the cancel button and the Escape key all lead to `terminar`, which
 * takes everything down and settles the promise.
 */
import type { FichaHumana } from '@/lib/otp/paginaDeVerificacion';
import { elemento, LETRA_FUERTE } from './elemento';
import { montarCajaHumana } from './montarCajaHumana';
import { cargarTurnstile, type Turnstile } from './turnstile';

/** Shows the vendor's widget in a dialog over the page. The first answer of all wins. */
export async function pedirFichaEnLaPagina(): Promise<FichaHumana> {
  let turnstile: Turnstile;
  try {
    turnstile = await cargarTurnstile();
  } catch {
    return { estado: 'sin_verificar' };
  }
  return new Promise((listo) => {
    const lugar = elemento('div');
    const cancelar = elemento(
      'button',
      {
        border: 'none',
        background: 'none',
        padding: '8px',
        justifySelf: 'center',
        font: 'inherit',
        color: '#A7A7A7',
        textDecoration: 'underline',
        cursor: 'pointer',
      },
      { type: 'button' },
      'Cancelar',
    );
    const tarjeta = elemento(
      'div',
      {
        display: 'grid',
        gap: '16px',
        width: '100%',
        maxWidth: '380px',
        boxSizing: 'border-box',
        padding: '24px',
        borderRadius: '24px',
        background: '#1A1A1A',
        color: '#F5F7F6',
      },
      {},
      elemento(
        'h2',
        { margin: '0', fontSize: '20px', ...LETRA_FUERTE },
        {},
        'Antes de mandarte el código',
      ),
      elemento(
        'p',
        { margin: '0', color: '#A7A7A7', lineHeight: '1.45' },
        {},
        'Confirma que eres una persona: así nadie puede pedir códigos a tu nombre con un programa.',
      ),
      lugar,
      cancelar,
    );
    const dialogo = elemento(
      'div',
      {
        position: 'fixed',
        inset: '0',
        zIndex: '9999',
        display: 'grid',
        placeItems: 'center',
        padding: '16px',
        background: 'rgba(0,0,0,0.72)',
        fontFamily: 'Geist_400Regular, system-ui, sans-serif',
      },
      { role: 'dialog', 'aria-modal': 'true', 'aria-label': 'Verificación' },
      tarjeta,
    );

    let abierto = true;
    // Still undefined while `montarCajaHumana` runs, which can answer before it returns; hence the
    // `?.` in `terminar`.
    let desmontar: (() => void) | undefined;
    // Closing the flag first makes later calls return at once, such as a key pressed after the box
    // has answered.
    const terminar = (ficha: FichaHumana) => {
      if (!abierto) return;
      abierto = false;
      document.removeEventListener('keyup', alTeclear);
      desmontar?.();
      dialogo.remove();
      listo(ficha);
    };
    const alTeclear = (tecla: KeyboardEvent) => {
      if (tecla.key !== 'Escape') return;
      // Taken here: nothing behind the dialog hears of it.
      tecla.stopPropagation();
      terminar({ estado: 'cancelada' });
    };

    document.addEventListener('keyup', alTeclear);
    cancelar.onclick = () => terminar({ estado: 'cancelada' });
    // The dialog joins the page before the box is mounted, because the box measures its width on
    // mounting.
    document.body.append(dialogo);
    // If the box answered at once, `terminar` had nothing to unmount yet, so the function is
    // called here as soon as it is known.
    desmontar = montarCajaHumana(lugar, turnstile, terminar);
    // It may have answered while it was being built.
    if (abierto) lugar.querySelector('button')?.focus();
    else desmontar();
  });
}
