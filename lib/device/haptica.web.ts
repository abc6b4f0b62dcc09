export async function impacto(fuerza: 'leve' | 'medio'): Promise<void> {
  try {
    navigator.vibrate?.(fuerza === 'medio' ? 14 : 8);
  } catch {
    // A browser that forbids it.
  }
}

const PULSOS = { exito: [10, 60, 10], aviso: [20, 40, 20], error: [20, 40, 20, 40, 20] };

export async function pulsoDe(final: keyof typeof PULSOS): Promise<void> {
  try {
    navigator.vibrate?.(PULSOS[final]);
  } catch {
    // A browser that forbids it.
  }
}
