type Estilo = Partial<CSSStyleDeclaration>;

/** The app's faces have one weight each: a browser would embolden the plain one by itself. */
export const LETRA_FUERTE: Estilo = {
  fontFamily: 'Geist_600SemiBold, system-ui, sans-serif',
  fontWeight: 'normal',
};

/** A page element with its style and attributes in one go. */
export function elemento<K extends keyof HTMLElementTagNameMap>(
  etiqueta: K,
  estilo: Estilo = {},
  atributos: Record<string, string> = {},
  ...hijos: (Node | string)[]
): HTMLElementTagNameMap[K] {
  const nuevo = document.createElement(etiqueta);
  Object.assign(nuevo.style, estilo);
  for (const [nombre, valor] of Object.entries(atributos)) nuevo.setAttribute(nombre, valor);
  nuevo.append(...hijos);
  return nuevo;
}
