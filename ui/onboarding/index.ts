/*
 * The sign-up kit: splash, sign-in and sign-up screens draw with it and take its components from
 * here; colours and text styles come from `@/ui/onboarding/tokens`. Never mix it with `@/ui`.
 */
export { Boleta, BoletaLinea, BoletaNombre, BoletaVacia } from './Boleta';
export { Boton } from './Boton';
export { Cabecera } from './Cabecera';
export { Campo } from './Campo';
export { Crawl } from './Crawl';
export { Eleccion } from './Eleccion';
export { FRASES_DEL_CRAWL } from './frases';
export { HojaDeOpciones } from './HojaDeOpciones';
export { Icono } from './Icono';
export { Ilustracion } from './Ilustracion';
export { Lista, Opcion } from './Lista';
export { Luz } from './Luz';
export { Cuenta, Etapa, Nota, Reconoce, Tarjeta } from './notas';
export { Cuerpo, Pantalla, Pie } from './Pantalla';
export { Progreso, SECCIONES_DEL_ALTA } from './Progreso';
export { Segmento } from './Segmento';
export { Sello } from './Sello';
export { Ayuda, Bajada, Enlace, Etiqueta, Fuerte, Titulo } from './textos';
