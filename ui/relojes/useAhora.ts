import { useEffect, useState } from 'react';

/** The current time, read anew every `ms` milliseconds. */
export function useAhora(ms = 1_000): Date {
  const [ahora, setAhora] = useState(() => new Date());
  useEffect(() => {
    const reloj = setInterval(() => setAhora(new Date()), ms);
    return () => clearInterval(reloj);
  }, [ms]);
  return ahora;
}
