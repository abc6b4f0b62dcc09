/** A short tick under the finger; the facility loads with the first one. Never fails. */
export async function impacto(fuerza: 'leve' | 'medio'): Promise<void> {
  try {
    const { ImpactFeedbackStyle, impactAsync } = await import('expo-haptics');
    await impactAsync(fuerza === 'medio' ? ImpactFeedbackStyle.Medium : ImpactFeedbackStyle.Light);
  } catch {
    // A device without haptics.
  }
}

/** Tells under the finger how an attempt ended. Never fails. */
export async function pulsoDe(final: 'exito' | 'aviso' | 'error'): Promise<void> {
  try {
    const { NotificationFeedbackType, notificationAsync } = await import('expo-haptics');
    const { Success, Warning, Error: Fallo } = NotificationFeedbackType;
    await notificationAsync({ exito: Success, aviso: Warning, error: Fallo }[final]);
  } catch {
    // A device without haptics.
  }
}
