import { Alert } from 'react-native';
import type { BotonDeAlerta } from './alertService';

/** Asks or tells in a dialog and returns at once; a press closes it and runs that button's `onPress`. */
export function showAlert(
  title: string,
  message = '',
  buttons: BotonDeAlerta[] = [{ text: 'OK' }],
): void {
  Alert.alert(title, message, buttons);
}
