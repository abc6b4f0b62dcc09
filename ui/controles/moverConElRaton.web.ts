/** Less than this is a click with an unsteady hand. */
const ARRASTRE_PX = 6;

/** The `ref` of a horizontal strip without scroll bar: a mouse drags it, or turns its wheel over it. */
export function moverConElRaton(tira: { getScrollableNode(): HTMLElement } | null) {
  const nodo = tira?.getScrollableNode();
  if (!nodo) return;
  const fin = new AbortController();
  const { signal } = fin;
  let arrastrada = false;

  const agarrar = ({ pointerType, button, clientX: x }: PointerEvent) => {
    arrastrada = false;
    if (pointerType !== 'mouse' || button !== 0) return;
    const corrido = nodo.scrollLeft;
    const mover = ({ clientX, buttons }: PointerEvent) => {
      if (!buttons) return window.removeEventListener('pointermove', mover);
      arrastrada ||= Math.abs(clientX - x) > ARRASTRE_PX;
      if (arrastrada) nodo.scrollLeft = corrido + x - clientX;
    };
    // Only while the mouse holds the strip: what the window keeps, it keeps with the whole screen.
    window.addEventListener('pointermove', mover);
  };
  // Letting go over a card doesn't pick it.
  const pulsar = (evento: MouseEvent) => {
    if (arrastrada) evento.stopPropagation();
    arrastrada = false;
  };
  // At the strip's end the wheel is the page's again.
  const rodar = (evento: WheelEvent) => {
    if (evento.ctrlKey || Math.abs(evento.deltaX) >= Math.abs(evento.deltaY)) return;
    const antes = nodo.scrollLeft;
    nodo.scrollLeft += evento.deltaY;
    if (nodo.scrollLeft !== antes) evento.preventDefault();
  };

  nodo.style.userSelect = 'none';
  nodo.addEventListener('pointerdown', agarrar, { signal });
  nodo.addEventListener('click', pulsar, { signal, capture: true });
  nodo.addEventListener('dragstart', (evento) => evento.preventDefault(), { signal });
  nodo.addEventListener('wheel', rodar, { signal, passive: false });
  return () => fin.abort();
}
