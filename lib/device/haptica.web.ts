export async function impacto(fuerza: 'leve' | 'medio'): Promise<void> {
  try {
    navigator.vibrate?.(fuerza === 'medio' ? 14 : 8);
  } catch {
    // A browser that forbids it.
  }
}
