import { showAlert } from '@/lib/device/showAlert';
import { soltarCuentaDeMesa } from '../servidor';

/** The account that a refusal found at somebody else's register. */
const cuentaEnCaja = (error: unknown) =>
  /^en_caja:(.+)$/.exec((error as { hint?: string | null } | null)?.hint ?? '')?.[1];

/** Asks whether to go on with an account that is at another register: that phone may have died. */
export function preguntarSiSigue(frase: string, cuentaId: string, seguir: () => void): void {
  showAlert(
    frase,
    'Pregúntale antes: puede que ya la haya cobrado sin conexión. Si no la cobró, puedes seguir.',
    [
      { text: 'Cancelar', style: 'cancel' },
      {
        text: 'Seguir',
        style: 'destructive',
        onPress: () =>
          soltarCuentaDeMesa(cuentaId, true).then(seguir, () =>
            showAlert('No se pudo seguir', 'Revisa tu conexión e inténtalo de nuevo.'),
          ),
      },
    ],
  );
}

/** True when the failure was such an account, and the person has been asked. */
export function seDecideSeguir(error: unknown, seguir: () => void): boolean {
  const cuentaId = cuentaEnCaja(error);
  if (cuentaId) preguntarSiSigue((error as Error).message, cuentaId, seguir);
  return !!cuentaId;
}
