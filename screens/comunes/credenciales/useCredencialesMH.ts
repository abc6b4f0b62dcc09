import { useState } from 'react';
import type { Empresa } from '@/lib/api/filas';
import { invocar } from '@/lib/api/invocar';
import type { Ambiente } from '@/lib/fiscal/ambientes';
import { useAccion } from '@/lib/hooks/useAccion';
import { formatoDeNit } from '@/lib/utils/texto/mascaras';
import { esNit } from '@/lib/utils/texto/numerosDeHacienda';
import { useProfileStore } from '@/stores/useProfileStore';

export interface CredencialesMH {
  usuario: string;
  ambiente: Ambiente;
  clave: string;
  codigo: string;
}

interface Opciones {
  /** Belongs to the saving: the button stays busy until it is done. */
  alGuardar?: () => Promise<void>;
  /** Not called when the screen has closed meanwhile. */
  alTerminar: () => void;
  /** Where stored credentials are not changed: says where they are, in place of asking for a code. */
  siYaHabia?: string;
}

/**
 * The form of the authority's credentials without its look: the sign-up journey and the settings
 * draw it, each with its own kit. The password lives here and nowhere else on the phone. Whoever
 * changes stored credentials is asked for a code from the mail; a refusal is told with its reason,
 * since the authority blocks its user at the third wrong password.
 */
export function useCredencialesMH(
  empresa: Empresa,
  { alGuardar, alTerminar, siYaHabia }: Opciones,
) {
  const [datos, setDatos] = useState<CredencialesMH>({
    usuario: formatoDeNit(empresa.mh_username ?? ''),
    ambiente: empresa.mh_environment === '01' ? '01' : '00',
    clave: '',
    codigo: '',
  });
  const [pideCodigo, setPideCodigo] = useState(false);
  const [error, setError] = useState<string | null>(null);
  const cambiar = (cambios: Partial<CredencialesMH>) =>
    setDatos((antes) => ({ ...antes, ...cambios }));

  const mandarCodigo = async () => {
    setError(null);
    cambiar({ codigo: '' });
    await invocar(
      'pedir-confirmacion',
      { companyId: empresa.id, operacion: 'credenciales_mh' },
      'No pudimos mandar el código. Intenta de nuevo.',
    );
  };
  const pedirCodigo = useAccion(mandarCodigo, { alFallar: setError });

  const guardar = useAccion(
    async () => {
      setError(null);
      const { confirmacionRequerida } = await invocar<{ confirmacionRequerida?: boolean }>(
        'guardar-credenciales-mh',
        {
          companyId: empresa.id,
          mhUsername: datos.usuario.trim(),
          mhPassword: datos.clave.trim(),
          mhEnvironment: datos.ambiente,
          ...(datos.codigo && { codigo: datos.codigo }),
        },
        'No se pudo guardar la contraseña API. Intenta de nuevo.',
      );
      if (confirmacionRequerida) {
        if (siYaHabia) throw new Error(siYaHabia);
        setPideCodigo(true);
        await mandarCodigo();
        return false;
      }
      await Promise.all([useProfileStore.getState().loadCompany(), alGuardar?.()]);
      return true;
    },
    { alTerminar: (guardadas) => guardadas && alTerminar(), alFallar: setError },
  );

  return {
    datos,
    cambiar,
    usuarioBien: esNit(datos.usuario),
    pideCodigo,
    pedirCodigo,
    guardar,
    error,
  };
}
