/*
 * What differs between the eleven document types, step by step. The steps read their row and never
 * ask for the type; a type without a row does not compile. Short names and all that documents
 * themselves need stand in `tiposDte`.
 */
export { ITEMS } from './items';
export { RECEPTOR } from './receptor';
export { RESUMEN } from './resumen';
export { GRUPOS_DE_TARJETAS, TARJETAS } from './tarjetas';
