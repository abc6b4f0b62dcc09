import { useEffect, useRef, useState } from 'react';
import {
  type EstadoDelCertificado,
  estadoDelCertificado,
  leerCertificado,
  PAGINA_DEL_CERTIFICADO,
  PAGINA_DEL_CERTIFICADO_CORTA,
} from '@/lib/api/certificado';
import { compartirTexto } from '@/lib/device/compartirTexto';
import { copiarTexto } from '@/lib/device/copiarTexto';
import { useAccion } from '@/lib/hooks/useAccion';
import { useAlVolverAlFrente } from '@/lib/hooks/useAlVolverAlFrente';
import { useCarga } from '@/lib/hooks/useCarga';

const CADA_CUANTO_SE_MIRA_MS = 20_000;
const TOAST_MS = 2_600;

/** The signing certificate's state, and the ways of sending its page to a computer. */
export function useFirma(companyId: string | undefined) {
  const [enlace, setEnlace] = useState<'compartido' | 'copiado' | null>(null);
  const [toast, setToast] = useState<string | null>(null);
  useEffect(() => {
    if (!toast) return;
    const fin = setTimeout(() => setToast(null), TOAST_MS);
    return () => clearTimeout(fin);
  }, [toast]);

  const leido = useRef<EstadoDelCertificado>(undefined);
  const { datos, error, recargar } = useCarga(async () => {
    leido.current = undefined;
    if (!companyId) return null;
    leido.current = estadoDelCertificado(await leerCertificado(companyId), Date.now());
    return leido.current;
  }, [companyId]);
  // The owner comes back from the computer.
  useAlVolverAlFrente(recargar);
  const esperando = !!enlace && datos?.hasCertificate === false;
  useEffect(() => {
    if (!esperando) return;
    const reloj = setInterval(recargar, CADA_CUANTO_SE_MIRA_MS);
    return () => clearInterval(reloj);
  }, [esperando, recargar]);

  const revisar = useAccion(async () => {
    setToast(null);
    await recargar();
    if (!leido.current) setToast('No pudimos revisar. Mira tu conexión');
    else if (!leido.current.isValid) setToast('Todavía no vemos tu certificado');
  });

  const copiar = async () => {
    try {
      await copiarTexto(PAGINA_DEL_CERTIFICADO);
      setEnlace('copiado');
      setToast('Enlace copiado');
    } catch {
      setToast(`Escríbelo en tu computadora: ${PAGINA_DEL_CERTIFICADO_CORTA}`);
    }
  };
  const compartir = async () => {
    try {
      const salio = await compartirTexto(
        `Sube aquí el certificado de Hacienda de tu negocio (desde una computadora): ${PAGINA_DEL_CERTIFICADO}`,
      );
      if (salio) setEnlace('compartido');
    } catch {
      await copiar();
    }
  };

  return {
    estado: datos,
    sinLeer: !datos && !!error,
    enlace,
    olvidarEnlace: () => setEnlace(null),
    toast,
    revisar,
    copiar,
    compartir,
  };
}

export type Firma = ReturnType<typeof useFirma>;
