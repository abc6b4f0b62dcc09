import { useEffect, useState } from 'react';
import { diaSV } from '../utils/fechas/diaSV';

const UN_MINUTO_MS = 60_000;

/** El Salvador's day, also on a screen that stays open past midnight. */
export function useHoy(): string {
  const [hoy, setHoy] = useState(() => diaSV(Date.now()));
  useEffect(() => {
    const reloj = setInterval(() => setHoy(diaSV(Date.now())), UN_MINUTO_MS);
    return () => clearInterval(reloj);
  }, []);
  return hoy;
}
