/*
 * Reads a company's certificate and keeps it fresh: when the app returns to the front, on request,
 * and on a timer while a sent link awaits its file. Sharing or copying sets enlace, which together
 * with the last reading decides whether the timer runs.
 */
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
import { useToast } from '@/ui';

const CADA_CUANTO_SE_MIRA_MS = 20_000;
const PENDIENTE = { color: 'amarillo', icono: 'reloj' } as const;

/** The signing certificate's state, and the ways of sending its page to a computer. */
export function useFirma(companyId: string | undefined) {
  const [enlace, setEnlace] = useState<'compartido' | 'copiado' | null>(null);
  const { toast, avisar } = useToast();

  // revisar needs the result right after its await, when datos still belongs to the earlier
  // render. It is emptied before each reading, so a failed one can't pass for the previous answer.
  const leido = useRef<EstadoDelCertificado>(undefined);
  const { datos, error, recargar } = useCarga(async () => {
    leido.current = undefined;
    if (!companyId) return null;
    leido.current = estadoDelCertificado(await leerCertificado(companyId), Date.now());
    return leido.current;
  }, [companyId]);
  // The owner comes back from the computer.
  useAlVolverAlFrente(recargar);
  // Strictly false: before the first reading there is no answer, and no timer starts.
  const esperando = !!enlace && datos?.hasCertificate === false;
  useEffect(() => {
    if (!esperando) return;
    const reloj = setInterval(recargar, CADA_CUANTO_SE_MIRA_MS);
    // Stops the timer when the wait ends or the screen goes away.
    return () => clearInterval(reloj);
  }, [esperando, recargar]);

  const revisar = useAccion(async () => {
    avisar(null);
    await recargar();
    if (!leido.current) avisar('No pudimos revisar. Mira tu conexión', PENDIENTE);
    else if (!leido.current.isValid) avisar('Todavía no vemos tu certificado', PENDIENTE);
  });

  const copiar = async () => {
    try {
      await copiarTexto(PAGINA_DEL_CERTIFICADO);
      setEnlace('copiado');
      avisar('Enlace copiado');
    } catch {
      // The link doesn't count as sent here: enlace stays as it was.
      avisar(`Escríbelo en tu computadora: ${PAGINA_DEL_CERTIFICADO_CORTA}`, PENDIENTE);
    }
  };
  const compartir = async () => {
    try {
      const salio = await compartirTexto(
        `Sube aquí el certificado de Hacienda de tu negocio (desde una computadora): ${PAGINA_DEL_CERTIFICADO}`,
      );
      // A share that reports false changes nothing; one that throws falls back to copying.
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
