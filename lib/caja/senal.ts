/** How a verdict is lit: grey where there is nothing to judge. */
export type Senal = 'verde' | 'ambar' | 'rojo' | 'gris';
