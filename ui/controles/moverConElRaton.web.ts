/** Less than this is a click with an unsteady hand. */
const ARRASTRE_PX = 6;

/** The `ref` of a horizontal strip without scroll bar: a mouse drags it, or turns its wheel over it. */
export function moverConElRaton(tira: { getScrollableNode(): HTMLElement } | null) {
  const nodo = tira?.getScrollableNode();
  if (!nodo) return;
  const fin = new AbortController();
  const { signal } = fin;
  let agarre: { x: number; corrido: number } | null = null;
  let arrastrada = false;

  const agarrar = ({ pointerType, button, clientX }: PointerEvent) => {
    arrastrada = false;
    if (pointerType === 'mouse' && button === 0) agarre = { x: clientX, corrido: nodo.scrollLeft };
  };
  const mover = ({ clientX, buttons }: PointerEvent) => {
    if (!buttons) agarre = null;
    if (!agarre) return;
    arrastrada ||= Math.abs(clientX - agarre.x) > ARRASTRE_PX;
    if (arrastrada) nodo.scrollLeft = agarre.corrido + agarre.x - clientX;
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
  window.addEventListener('pointermove', mover, { signal });
  nodo.addEventListener('click', pulsar, { signal, capture: true });
  nodo.addEventListener('dragstart', (evento) => evento.preventDefault(), { signal });
  nodo.addEventListener('wheel', rodar, { signal, passive: false });
  return () => fin.abort();
}
