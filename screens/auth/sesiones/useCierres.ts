import { useRef, useState } from 'react';
import { showAlert } from '@/lib/device/showAlert';

interface Cierre {
  /** Names the button that closes. */
  clave: string;
  titulo: string;
  mensaje: string;
  /** The word of the confirming button. */
  boton: string;
  cerrar: () => Promise<string | null>;
}

/** Closes sessions, one wish at a time: asks first, tells a failure, and reads the lists again. */
export function useCierres(recargar: () => Promise<void>) {
  const [clave, setClave] = useState<string | null>(null);
  const enCurso = useRef(false);

  async function hacer({ clave, cerrar }: Cierre) {
    if (enCurso.current) return;
    enCurso.current = true;
    setClave(clave);
    const queja = await cerrar();
    enCurso.current = false;
    setClave(null);
    if (queja) showAlert('No se pudo cerrar', queja);
    await recargar();
  }

  return {
    preguntar: (cierre: Cierre) =>
      showAlert(cierre.titulo, cierre.mensaje, [
        { text: 'Cancelar', style: 'cancel' },
        { text: cierre.boton, style: 'destructive', onPress: () => hacer(cierre) },
      ]),
    /** How the button of a key stands while a close runs. */
    estadoDe: (suya: string) => ({
      cargando: clave === suya,
      apagado: clave !== null && clave !== suya,
    }),
  };
}

export type Cierres = ReturnType<typeof useCierres>;
