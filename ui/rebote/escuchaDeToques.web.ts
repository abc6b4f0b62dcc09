import { anotarToque } from './cederElPaso';

/** A mouse clicks twice as well. */
export const escuchaDeToques = { onPointerDown: anotarToque };
