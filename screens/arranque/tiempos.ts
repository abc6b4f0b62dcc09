/** How long the brand shows at least, and takes to leave. */
export const MARCA_MS = 3_000;
export const SALIDA_MS = 450;
