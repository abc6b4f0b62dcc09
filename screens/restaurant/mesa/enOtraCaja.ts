import { showAlert } from '@/lib/device/showAlert';
import { soltarCuentaDeMesa } from '../servidor';

/** The account that a refusal found at somebody else's register. */
const cuentaEnCaja = (error: unknown) =>
  /^en_caja:(.+)$/.exec((error as { hint?: string | null } | null)?.hint ?? '')?.[1];

/** What goes on once the question about an account is answered: several quick taps ask it once. */
const porSeguir = new Map<string, (() => void)[]>();

/** Asks whether to go on with an account that is at another register: that phone may have died. */
export function preguntarSiSigue(frase: string, cuentaId: string, seguir: () => void): void {
  const otros = porSeguir.get(cuentaId);
  if (otros) {
    otros.push(seguir);
    return;
  }
  porSeguir.set(cuentaId, [seguir]);
  const responder = () => {
    const todos = porSeguir.get(cuentaId) ?? [];
    porSeguir.delete(cuentaId);
    return todos;
  };
  showAlert(
    frase,
    'Pregúntale antes: puede que ya la haya cobrado sin conexión. Si no la cobró, puedes seguir.',
    [
      { text: 'Cancelar', style: 'cancel', onPress: responder },
      {
        text: 'Seguir',
        style: 'destructive',
        onPress: () => {
          const todos = responder();
          soltarCuentaDeMesa(cuentaId, true).then(
            () => todos.forEach((uno) => void uno()),
            () => showAlert('No se pudo seguir', 'Revisa tu conexión e inténtalo de nuevo.'),
          );
        },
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
