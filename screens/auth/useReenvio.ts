import { useEffect, useRef, useState } from 'react';
import { useAccion } from '@/lib/hooks/useAccion';
import { esperaAntesDelProximo } from './reglas/reenvio';

/**
 * When the code may be asked for again. It counts by the clock: the person leaves for the mail
 * app, and timers stand still meanwhile.
 */
export function useReenvio(enviar: () => Promise<void>) {
  const inicio = useRef(Date.now()).current;
  const [envios, setEnvios] = useState(1);
  const [libreEn, setLibreEn] = useState(inicio + esperaAntesDelProximo(1, 0) * 1000);
  const [ahora, setAhora] = useState(inicio);
  const faltan = Math.max(0, (libreEn - ahora) / 1000);

  useEffect(() => {
    if (faltan === 0) return;
    const reloj = setTimeout(() => setAhora(Date.now()), Math.min(1, faltan) * 1000);
    return () => clearTimeout(reloj);
  }, [faltan]);

  const reenviar = useAccion(enviar, {
    alTerminar: () => {
      const instante = Date.now();
      const espera = esperaAntesDelProximo(envios + 1, (instante - inicio) / 1000);
      setEnvios(envios + 1);
      setAhora(instante);
      setLibreEn(instante + espera * 1000);
    },
    alFallar: (_, error) => console.warn('[acceso] no salió otro código:', error),
  });
  return { envios, faltan, reenviar: reenviar.hacer };
}
