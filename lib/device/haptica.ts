/** A short tick under the finger; the facility loads with the first one. Never fails. */
export async function impacto(fuerza: 'leve' | 'medio'): Promise<void> {
  try {
    const { ImpactFeedbackStyle, impactAsync } = await import('expo-haptics');
    await impactAsync(fuerza === 'medio' ? ImpactFeedbackStyle.Medium : ImpactFeedbackStyle.Light);
  } catch {
    // A device without haptics.
  }
}
