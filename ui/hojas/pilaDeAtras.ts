/** Somebody who takes the back press. The newest one whose screen is in front gets it. */
export interface Oyente {
  enFrente: () => boolean;
  alVolver: () => void;
}

export function crearPilaDeAtras(escuchar: (atender: () => boolean) => () => void) {
  const oyentes: Oyente[] = [];
  let callar: (() => void) | undefined;
  const atender = () => {
    const oyente = oyentes.findLast((uno) => uno.enFrente());
    oyente?.alVolver();
    return !!oyente;
  };
  return function apuntar(oyente: Oyente): () => void {
    if (oyentes.push(oyente) === 1) callar = escuchar(atender);
    return () => {
      oyentes.splice(oyentes.indexOf(oyente), 1);
      if (oyentes.length === 0) callar?.();
    };
  };
}
