import { useEffect, useState } from 'react';
import { mensajeDelLink } from '@/lib/cobros/links';
import { copiarTexto } from '@/lib/device/copiarTexto';
import { mandarMensaje } from '@/lib/device/mandarMensaje';

const COPIADO_MS = 2000;

/** Sends a link with its message; nothing happens without an address. */
export function mandarLink({ monto, url }: { monto: number; url: string | null }): void {
  if (url) mandarMensaje(mensajeDelLink(monto, url));
}

/** Sending and copying one link. The marks belong to its address: another link starts without them. */
export function useCompartirLink(monto: number, url: string | null) {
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
    },
    copiar() {
      if (!url) return;
      copiarTexto(url).then(
        () => setCopia({ url }),
        () => undefined,
      );
    },
  };
}
