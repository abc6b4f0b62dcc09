/*
 * The main kit: every in-app screen draws with it and takes its components from here.
 * (Sign-in and sign-up screens take theirs from `@/ui/onboarding`; never mix the two.)
 *
 *   tokens.ts       palette, colour families, text styles, sizes: `@/ui/tokens`
 *   familia.ts      the five faces; cargarFuentes.ts registers them
 *   movimiento/     reduced motion, native driver or not, loops, entrances
 *   dibujo/         vector elements, the icon and picture renderers, gradients
 *   iconos/ ilustraciones/   the drawings
 *   marco/          screen frame, texts, headers, tab bar
 *   marcas/ listas/ controles/ avisos/ hojas/
 *   onboarding/     the sign-up kit with tokens of its own
 *   older/          controls of a few older screens, taken one by one
 */
export { Icono } from './iconos/Icono';
export { Ilustracion } from './ilustraciones/Ilustracion';
