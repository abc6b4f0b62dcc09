import { StackActions } from '@react-navigation/native';
import { navegacionRaiz } from '@/lib/navegacion';

/**
 * What takes the phone's back button takes Escape in a browser: an alert, an open sheet, the step
 * of a form.
 */
function alguienLoToma(): boolean {
  let libre = false;
  const alLlegar = (tecla: Event) => {
    libre = !tecla.defaultPrevented;
  };
  window.addEventListener('keyup', alLlegar);
  document.body.dispatchEvent(
    new KeyboardEvent('keyup', { key: 'Escape', bubbles: true, cancelable: true }),
  );
  window.removeEventListener('keyup', alLlegar);
  return !libre;
}

/**
 * Makes the browser's back button do what the phone's does. The browser's history holds only how
 * deep each of its entries stands, never a screen: what was reset away has no way back, and
 * "forward" leads nowhere. Answers the function that stops it.
 */
export function escucharBotonDelNavegador(): () => void {
  /** One entry more than screens lets the first screen hear of the button too. */
  let deMas = 0;
  let viajando = false;
  const entrada = (): number => window.history.state?.entrada ?? 0;
  const falta = () => {
    const pantallas = navegacionRaiz.isReady() ? navegacionRaiz.getRootState()?.index : 0;
    return (pantallas ?? 0) + deMas - entrada();
  };
  const viajar = (pasos: number) => {
    viajando = true;
    window.history.go(pasos);
  };
  const ajustar = () => {
    if (viajando) return;
    if (falta() < 0) viajar(falta());
    while (falta() > 0) window.history.pushState({ entrada: entrada() + 1 }, '');
  };
  const alMoverse = () => {
    if (viajando) {
      viajando = false;
      return ajustar();
    }
    if (falta() > 0 && !alguienLoToma()) {
      if (!navegacionRaiz.canGoBack()) return window.history.back();
      navegacionRaiz.dispatch(StackActions.pop(falta()));
    }
    // Who asks before leaving stays where it is, and so does the browser.
    if (falta() > 0) viajar(falta());
    else ajustar();
  };
  // Browsers skip entries that a page made before anybody touched it.
  const alTocar = () => {
    deMas = 1;
    ajustar();
  };

  window.history.replaceState({ entrada: entrada() }, '', '/');
  ajustar();
  const dejarDeVer = navegacionRaiz.addListener('state', ajustar);
  window.addEventListener('popstate', alMoverse);
  document.addEventListener('click', alTocar, { capture: true, once: true });
  return () => {
    dejarDeVer();
    window.removeEventListener('popstate', alMoverse);
    document.removeEventListener('click', alTocar, { capture: true });
  };
}
