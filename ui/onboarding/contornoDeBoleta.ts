const RADIO = 14;
const CORTE = 20;

/** The card's outline: three round corners and the top right one cut off, half a unit inside the box. */
export function contornoDeBoleta(ancho: number, alto: number): string {
  const [derecha, abajo] = [ancho - 0.5, alto - 0.5];
  return [
    `M${RADIO} 0.5`,
    `L${ancho - CORTE} 0.5`,
    `L${derecha} ${CORTE}`,
    `L${derecha} ${alto - RADIO}`,
    `Q${derecha} ${abajo} ${ancho - RADIO} ${abajo}`,
    `L${RADIO} ${abajo}`,
    `Q0.5 ${abajo} 0.5 ${alto - RADIO}`,
    `L0.5 ${RADIO}`,
    `Q0.5 0.5 ${RADIO} 0.5Z`,
  ].join('');
}
