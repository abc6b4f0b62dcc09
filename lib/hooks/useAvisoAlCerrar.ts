import { useEffect } from 'react';
import { avisarAlCerrar } from '@/lib/device/avisarAlCerrar';

/** While something would be lost, the browser asks before it reloads or closes the page. */
export function useAvisoAlCerrar(pendiente: boolean): void {
  useEffect(() => (pendiente ? avisarAlCerrar() : undefined), [pendiente]);
}
