import { anotarToque } from './cederElPaso';

/** Props of the app's outermost view. */
export const escuchaDeToques = { onTouchStartCapture: anotarToque };
