import { alertService, type BotonDeAlerta } from './alertService';

/** Browsers have no native alert with buttons: the kit's `WebAlertModal` draws it. */
export function showAlert(
  title: string,
  message = '',
  buttons: BotonDeAlerta[] = [{ text: 'OK' }],
): void {
  alertService.emit({ title, message, buttons });
}
