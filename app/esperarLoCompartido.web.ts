// It installs the loader that is wrapped here, and would replace it if it ran later.
import 'expo';

type Cargar = (ruta: string) => Promise<void>;

/**
 * What several screens share is one file of its own, and the first screen needs none of it: the
 * page names it, and it comes before the first file that is loaded later.
 */
export function esperarLoCompartido(): void {
  const compartido = document.querySelector<HTMLMetaElement>('meta[name=compartido]')?.content;
  // The bundler's own loader, which remembers what it has brought.
  const paquete = globalThis as unknown as { __loadBundleAsync: Cargar };
  const cargar = paquete.__loadBundleAsync;
  if (compartido)
    paquete.__loadBundleAsync = async (ruta) => {
      await cargar(compartido);
      await cargar(ruta);
    };
}
