export async function impacto(fuerza: 'leve' | 'medio'): Promise<void> {
  try {
    navigator.vibrate?.(fuerza === 'medio' ? 14 : 8);
  } catch {
    // A browser that forbids it.
  }
}

export async function pulsoDe(final: 'exito' | 'error'): Promise<void> {
  try {
    navigator.vibrate?.(final === 'exito' ? [10, 60, 10] : [20, 40, 20, 40, 20]);
  } catch {
    // A browser that forbids it.
  }
}
