import { abrirFuera } from './abrirFuera';

/** Shows a web page over the app, which is there again when the page is closed. */
export function abrirPagina(direccion: string): void {
  import('expo-web-browser')
    .then(({ openBrowserAsync }) => openBrowserAsync(direccion))
    .catch(() => abrirFuera(direccion));
}
