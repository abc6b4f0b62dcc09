import { useEffect, useRef, useState } from 'react';
import { showAlert } from '@/lib/device/showAlert';
import type { NavegacionApp, PropsDe } from '@/lib/navegacion';
import { useAuthStore } from '@/stores/useAuthStore';
import { codigoCompleto } from '@/ui/codigo/entradaDeCodigo';
import { abrirCuenta } from './abrirCuenta';

type Puerta = PropsDe<'OTPVerify'>['route']['params'];

/**
 * The typed code, checked by itself once it is complete. From there to the first screen nothing
 * checks a second time: the code is still in its boxes while the account loads.
 */
export function useIngreso(navigation: NavegacionApp, puerta: Puerta) {
  const { correo, phoneNumber = '', prefillEmail } = puerta;
  const [codigo, setCodigo] = useState('');
  const [entrando, setEntrando] = useState(false);
  const enCurso = useRef(false);
  const ocupada = useAuthStore((s) => s.loading);

  const soltar = () => {
    enCurso.current = false;
    setCodigo('');
    setEntrando(false);
  };

  async function pasar(otraVez = false) {
    try {
      const destino = await abrirCuenta(prefillEmail);
      const params =
        destino === 'CompanyInfo' || destino === 'Invitacion' ? { prefillEmail } : undefined;
      navigation.reset({ index: 0, routes: [{ name: destino, params }] });
    } catch (error) {
      console.warn('[ingreso] el código pasó y la cuenta no cargó:', error);
      // The session ended meanwhile, and whoever ended it has told the person.
      if (!useAuthStore.getState().session) return soltar();
      if (otraVez) {
        soltar();
        return showAlert('Error', 'Aún no pudimos cargar tu perfil. Por favor contacta soporte.');
      }
      showAlert(
        'Error al cargar perfil',
        'Tu código fue correcto pero no pudimos cargar tu perfil. ¿Reintentar?',
        [
          {
            text: 'Cancelar',
            style: 'cancel',
            onPress: () => {
              soltar();
              if (navigation.canGoBack()) navigation.goBack();
            },
          },
          { text: 'Reintentar', onPress: () => pasar(true) },
        ],
      );
    }
  }

  async function verificar() {
    if (enCurso.current) return;
    enCurso.current = true;
    setEntrando(true);
    const { verifyOTPCorreo, verifyOTP } = useAuthStore.getState();
    try {
      await (correo ? verifyOTPCorreo(correo, codigo) : verifyOTP(phoneNumber, codigo));
    } catch (error) {
      console.warn('[ingreso] el código no pasó:', error);
      return soltar();
    }
    await pasar();
  }

  // biome-ignore lint/correctness/useExhaustiveDependencies: only these two start a check.
  useEffect(() => {
    if (codigoCompleto(codigo) && !ocupada) verificar();
  }, [codigo, ocupada]);

  return { codigo, setCodigo, entrando };
}
