import { Share } from 'react-native';

/** Hands a text to another app. False: the person closed the sheet, where the system tells it. */
export async function compartirTexto(message: string): Promise<boolean> {
  try {
    const { action } = await Share.share({ message });
    return action !== Share.dismissedAction;
  } catch (error) {
    // A browser tells a closed sheet as an error of this name.
    if ((error as Error).name === 'AbortError') return false;
    throw error;
  }
}
