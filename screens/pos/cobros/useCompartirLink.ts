import { useEffect, useState } from 'react';
import { mensajeDelLink } from '@/lib/cobros/links';
import { copiarTexto } from '@/lib/device/copiarTexto';
import { mandarMensaje } from '@/lib/device/mandarMensaje';
import { anotarLinkMandado } from './servidor';

const COPIADO_MS = 2000;

/** Sends a link with its message; nothing happens without an address. */
export function mandarLink({ monto, url }: { monto: number; url: string | null }): void {
  if (url) mandarMensaje(mensajeDelLink(monto, url));
}

/**
 * Sending and copying one link. The marks belong to its address: another link starts without them.
 * `cobroId` names a charge that waits at the till, and from then on is its customer's.
 */
export function useCompartirLink(monto: number, url: string | null, cobroId?: string) {
  const [mandada, setMandada] = useState<string | null>(null);
  const [copia, setCopia] = useState<{ url: string } | null>(null);
  useEffect(() => {
    if (!copia) return;
    const plazo = setTimeout(() => setCopia(null), COPIADO_MS);
    return () => clearTimeout(plazo);
  }, [copia]);
  return {
    compartido: !!url && mandada === url,
    copiado: copia?.url === url,
    mandar() {
      setMandada(url);
      mandarLink({ monto, url });
      if (url && cobroId) void anotarLinkMandado(cobroId);
    },
    copiar() {
      if (!url) return;
      if (cobroId) void anotarLinkMandado(cobroId);
      copiarTexto(url).then(
        () => setCopia({ url }),
        () => undefined,
      );
    },
  };
}
