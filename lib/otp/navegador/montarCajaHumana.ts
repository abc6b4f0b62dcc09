/*
 * Builds the box that a person taps and runs the Turnstile widget behind it. `estado` governs the
 * whole: a tap moves it from waiting to measuring, a token to ready, and an answer or a removal to
 * the end, after which no answer goes out. The widget is rendered at the start, but its challenge
 * runs on the tap. A first failure brings the box back to waiting; the second ends it with
 * `sin_verificar`.
 */
import type { FichaHumana } from '@/lib/otp/paginaDeVerificacion';
import { elemento, LETRA_FUERTE } from './elemento';
import { opcionesDelWidget, type Turnstile } from './turnstile';

/** Colours of the box: on a panel of its own, or on the dark screens of the sign-in. */
const ASPECTOS = {
  panel: {
    borde: '#2D2D2D',
    fondo: '#121212',
    texto: '#F5F7F6',
    suave: '#A7A7A7',
    tenue: '#7A7A7A',
    verde: '#22C55E',
    sobreVerde: '#0A0A0A',
    rojo: '#F87171',
  },
  noche: {
    borde: 'rgba(214,255,228,0.16)',
    fondo: '#0B1210',
    texto: '#F2F6F3',
    suave: '#A7B5AD',
    tenue: '#6F7D75',
    verde: '#4BE38A',
    sobreVerde: '#04110A',
    rojo: '#FF8A80',
  },
} as const;

export type AspectoDeLaCaja = keyof typeof ASPECTOS;

const ESPERA = ['Soy una persona', 'Toca el recuadro para seguir'] as const;

/**
 * The box that a person taps to be checked. It answers exactly once; the function it returns takes
 * it away without an answer.
 */
export function montarCajaHumana(
  lugar: HTMLElement,
  turnstile: Turnstile,
  alTerminar: (ficha: FichaHumana) => void,
  aspecto: AspectoDeLaCaja = 'panel',
): () => void {
  const color = ASPECTOS[aspecto];
  let estado: 'espera' | 'midiendo' | 'lista' | 'fin' = 'espera';
  // Counts for the whole life of the box: going back to waiting does not clear it, and an expired
  // check does not add to it.
  let fallas = 0;
  let widget: string | undefined;
  let giro: Animation | undefined;

  const marca = elemento('span', {
    width: '26px',
    height: '26px',
    flexShrink: '0',
    boxSizing: 'border-box',
    display: 'grid',
    placeItems: 'center',
    fontWeight: '700',
  });
  const linea1 = elemento('span', { color: color.texto, fontSize: '16px', ...LETRA_FUERTE });
  const linea2 = elemento('span', { color: color.suave, fontSize: '13px' });
  const boton = elemento(
    'button',
    {
      display: 'flex',
      alignItems: 'center',
      gap: '14px',
      width: '100%',
      padding: '16px',
      textAlign: 'left',
      font: 'inherit',
      cursor: 'pointer',
      borderRadius: '16px',
      border: `1px solid ${color.borde}`,
      background: color.fondo,
    },
    { type: 'button' },
    marca,
    elemento('span', { display: 'grid', gap: '2px' }, {}, linea1, linea2),
  );
  // `aria-live` has a screen reader speak each new notice without moving the focus.
  const aviso = elemento('p', { margin: '0', fontSize: '13px' }, { 'aria-live': 'polite' });
  // `render` and `execute` must both get this same element, since the widget is found by the place
  // it was rendered in.
  const reto = elemento('div');
  const pie = elemento(
    'p',
    { margin: '0', fontSize: '11px', color: color.tenue },
    {},
    'Protegido por Cloudflare Turnstile',
  );
  const caja = elemento('div', { display: 'grid', gap: '12px' }, {}, boton, aviso, reto, pie);

  function decir(texto: string, tono: string = color.suave) {
    aviso.textContent = texto;
    aviso.style.color = tono;
    aviso.hidden = !texto;
  }

  function pintarMarca(cual: 'vacia' | 'gira' | 'lista') {
    // The spin repeats without end, so it has to be cancelled before another mark is drawn.
    giro?.cancel();
    giro = undefined;
    marca.textContent = cual === 'lista' ? '✓' : '';
    // `border` has to come before `borderTopColor`: the shorthand sets all four sides and would
    // wipe out the green arc of the ring.
    Object.assign(marca.style, {
      borderRadius: cual === 'gira' ? '50%' : '8px',
      border: cual === 'lista' ? 'none' : `2px solid ${color.tenue}`,
      borderTopColor: cual === 'gira' ? color.verde : color.tenue,
      background: cual === 'lista' ? color.verde : 'transparent',
      color: color.sobreVerde,
    });
    boton.style.borderColor = cual === 'lista' ? color.verde : color.borde;
    // Where the element has no `animate`, the ring just stands still.
    if (cual === 'gira')
      giro = marca.animate?.([{ rotate: '0deg' }, { rotate: '360deg' }], {
        duration: 800,
        iterations: Number.POSITIVE_INFINITY,
      });
  }

  function escribir([primera, segunda]: readonly [string, string]) {
    linea1.textContent = primera;
    linea2.textContent = segunda;
  }

  // The state changes before the caller is told, so that a second answer is dropped even if it
  // comes from inside `alTerminar`.
  function responder(ficha: FichaHumana) {
    if (estado === 'fin') return;
    estado = 'fin';
    alTerminar(ficha);
  }

  // Also paints the box for the first time; `widget` is still undefined then and there is nothing
  // to reset.
  function volverAEsperar(texto = '', tono?: string) {
    if (estado === 'fin') return;
    estado = 'espera';
    try {
      if (widget) turnstile.reset(widget);
    } catch {
      // The next tap runs the challenge on what there is.
    }
    pintarMarca('vacia');
    boton.disabled = false;
    boton.removeAttribute('aria-busy');
    escribir(ESPERA);
    decir(texto, tono);
  }

  // The code is the widget's own, or "ejecutar" when `execute` itself threw. It is shown after the
  // first failure only, since the second one answers instead of painting.
  function fallar(codigo?: string) {
    if (estado === 'fin') return;
    fallas += 1;
    if (fallas > 1) return responder({ estado: 'sin_verificar' });
    const detalle = codigo ? ` (código ${codigo})` : '';
    volverAEsperar(
      `No se pudo verificar${detalle}. Toca el recuadro para intentarlo de nuevo.`,
      color.rojo,
    );
  }

  boton.onclick = () => {
    if (estado !== 'espera') return;
    estado = 'midiendo';
    boton.disabled = true;
    boton.setAttribute('aria-busy', 'true');
    pintarMarca('gira');
    escribir([ESPERA[0], 'Verificando…']);
    decir('');
    try {
      turnstile.execute(reto);
    } catch {
      fallar('ejecutar');
    }
  };

  // The box must be in the page before the widget is rendered: `reto.clientWidth` chooses the
  // widget's size, and a detached element measures 0.
  lugar.append(caja);
  volverAEsperar();
  try {
    widget = turnstile.render(
      reto,
      opcionesDelWidget(
        {
          alToken: (token) => {
            if (estado === 'fin') return;
            estado = 'lista';
            pintarMarca('lista');
            escribir(['Verificado', 'Listo']);
            decir('');
            // Long enough for the person to see the tick.
            setTimeout(() => responder({ estado: 'ok', token }), 450);
          },
          alFallar: fallar,
          alVencer: () => volverAEsperar('Se venció la verificación. Toca el recuadro de nuevo.'),
          siNoSePuede: () => responder({ estado: 'sin_verificar' }),
          siFaltaAlgo: () => decir('Cloudflare necesita un paso más: complétalo abajo.'),
        },
        reto.clientWidth,
      ),
    );
  } catch {
    // This answer goes out before the caller holds the function that removes the box.
    responder({ estado: 'sin_verificar' });
  }

  return () => {
    // Set first, so that a token still waiting out its 450 ms is not reported after the box is
    // gone.
    estado = 'fin';
    giro?.cancel();
    try {
      if (widget) turnstile.remove(widget);
    } catch {
      // It leaves with the box.
    }
    caja.remove();
  };
}
