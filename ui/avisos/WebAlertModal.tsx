/** Draws the alerts of `showAlert` in browsers; the phone has its own. */
export function WebAlertModal() {
  return null;
}
