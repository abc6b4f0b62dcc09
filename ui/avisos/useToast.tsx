/*
 * Keeps at most one toast in state and gives the screen both the element to draw and a stable
 * function to replace or clear it.
 */
import { useCallback, useEffect, useState } from 'react';
import type { NombreDeIcono } from '../iconos/trazos';
import type { ColorDeDisco } from '../tokens';
import { Toast } from './Toast';

interface Aspecto {
  color?: ColorDeDisco;
  icono?: NombreDeIcono;
  ms?: number;
}

/** A toast that goes by itself. The screen draws `toast` last; `avisar(null)` takes it away at once. */
export function useToast() {
  const [aviso, setAviso] = useState<(Aspecto & { texto: string }) | null>(null);
  // Each call to `avisar` stores a new object, so even the same text starts a full wait again.
  useEffect(() => {
    if (!aviso) return;
    const fin = setTimeout(() => setAviso(null), aviso.ms ?? 2_600);
    // Stops the older timer from removing a newer toast early.
    return () => clearTimeout(fin);
  }, [aviso]);
  // An empty text clears the toast just as null does.
  const avisar = useCallback(
    (texto: string | null, aspecto?: Aspecto) => setAviso(texto ? { texto, ...aspecto } : null),
    [],
  );
  const toast = aviso && (
    <Toast flota color={aviso.color ?? 'verde'} icono={aviso.icono}>
      {aviso.texto}
    </Toast>
  );
  return { toast, avisar };
}
