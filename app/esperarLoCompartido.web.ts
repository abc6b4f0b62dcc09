// It installs the loader that is wrapped here, and would replace it if it ran later.
import 'expo';
import { PaginaVieja } from '@/lib/actualizacion/PaginaVieja';
import { fetchConLimite } from '@/lib/api/fetchConLimite';
import { SIN_CONEXION } from '@/lib/api/respuestas';

type Cargar = (ruta: string) => Promise<void>;

const PACIENCIA_MS = 6_000;
/** The bundler puts a digest of the whole app into this name. */
const ENTRADA = /\/entrada-[0-9a-f]+\.js/;

/** Whether the server has another build than the one that runs here. */
async function hayOtraVersion(): Promise<boolean> {
  const respuesta = await fetchConLimite('/', { cache: 'no-store' }, PACIENCIA_MS);
  const [entrada] = ENTRADA.exec(await respuesta.text()) ?? [];
  return !!entrada && !document.querySelector(`script[src$="${entrada}"]`);
}

/**
 * What several screens share is one file of its own, and the first screen needs none of it: the
 * page names it, and it comes before the first file that is loaded later. One that doesn't come fails
 * with what a person should read.
 */
export function esperarLoCompartido(): void {
  const compartido = document.querySelector<HTMLMetaElement>('meta[name=compartido]')?.content;
  // The bundler's own loader, which remembers what it has brought.
  const paquete = globalThis as unknown as { __loadBundleAsync: Cargar };
  const cargar = paquete.__loadBundleAsync;
  paquete.__loadBundleAsync = async (ruta) => {
    try {
      if (compartido) await cargar(compartido);
      await cargar(ruta);
    } catch {
      throw (await hayOtraVersion().catch(() => false))
        ? new PaginaVieja()
        : new Error(SIN_CONEXION);
    }
  };
}
