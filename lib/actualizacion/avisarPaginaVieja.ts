import { recargarPagina } from '@/lib/device/recargarPagina';
import { showAlert } from '@/lib/device/showAlert';
import { PaginaVieja } from './PaginaVieja';

/** Where a press lacks its code since the server was updated: trying again never helps. False for other failures. */
export function avisarPaginaVieja(error: unknown): boolean {
  if (!(error instanceof PaginaVieja)) return false;
  showAlert('Falta cargar la versión nueva', error.message, [
    { text: 'Ahora no', style: 'cancel' },
    { text: 'Cargar de nuevo', onPress: recargarPagina },
  ]);
  return true;
}
