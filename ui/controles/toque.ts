import { impacto } from '@/lib/device/haptica';

/** The kit's haptic tick: buttons play it themselves, screens never add a second one. */
export function toque(fuerza: 'leve' | 'medio' = 'leve'): void {
  void impacto(fuerza);
}
