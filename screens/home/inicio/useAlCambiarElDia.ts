import { useEffect, useRef } from 'react';
import { useHoy } from '@/lib/hooks/useHoy';
import { useSenalDeRed } from '@/ui';

/** Calls `releer` when a screen that stays open sees a new day begin, or the line return. */
export function useAlCambiarElDia(releer: () => unknown): void {
  const hoy = useHoy();
  const senal = useSenalDeRed();
  const antes = useRef({ hoy, senal });
  const ultimo = useRef(releer);
  ultimo.current = releer;
  useEffect(() => {
    const volvio = senal === 'ok' && antes.current.senal !== 'ok';
    const cambioElDia = hoy !== antes.current.hoy;
    antes.current = { hoy, senal };
    if (volvio || cambioElDia) ultimo.current();
  }, [hoy, senal]);
}
