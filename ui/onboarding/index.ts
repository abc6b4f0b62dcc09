/*
 * The sign-up kit: splash, sign-in and sign-up screens draw with it and take its components from
 * here; colours and text styles come from `@/ui/onboarding/tokens`. Never mix it with `@/ui`.
 */
export { Boton } from './Boton';
export { Cabecera } from './Cabecera';
export { Campo } from './Campo';
export { Icono } from './Icono';
export { Luz } from './Luz';
export { Cuerpo, Pantalla, Pie } from './Pantalla';
export { Progreso, SECCIONES_DEL_ALTA } from './Progreso';
