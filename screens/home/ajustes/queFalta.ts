import type { Empresa } from '@/lib/api/filas';
import { revisarClaveApiMh } from '@/lib/fiscal/emisor/revisarClaveApiMh';
import { esNit } from '@/lib/utils/texto/numerosDeHacienda';
import { sinGuiones } from '@/lib/utils/texto/sinGuiones';
import type { CredencialesMH } from '@/screens/comunes/credenciales/useCredencialesMH';

/** Why credentials cannot be saved as they are typed; null when they can. */
export function queFalta(
  { usuario, clave }: Pick<CredencialesMH, 'usuario' | 'clave'>,
  guardadas: Pick<Empresa, 'has_mh_credentials' | 'mh_username'>,
): { titulo: string; texto: string } | null {
  const { puedeGuardar, avisos } = revisarClaveApiMh(clave.trim());
  if (clave && !puedeGuardar) return { titulo: 'Revisa la contraseña', texto: avisos.join(' ') };
  if (!esNit(usuario)) {
    return {
      titulo: 'Revisa el NIT',
      texto: 'Escríbelo con guiones (XXXX-XXXXXX-XXX-X), o sus 14 o 9 dígitos seguidos.',
    };
  }
  // The stored password belongs to the stored user.
  const mismoUsuario = sinGuiones(usuario) === sinGuiones(guardadas.mh_username);
  return clave || (guardadas.has_mh_credentials && mismoUsuario)
    ? null
    : { titulo: 'Falta la contraseña', texto: 'Escribe tu contraseña de Hacienda.' };
}
