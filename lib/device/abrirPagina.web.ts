/** In a browser that is another tab. */
export { abrirFuera as abrirPagina } from './abrirFuera';
