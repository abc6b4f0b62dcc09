import { useEffect, useRef, useState } from 'react';
import type { CobroCreado, PedidoDeCobro } from '@/lib/cobros/pedidoDeCobro';
import { showAlert } from '@/lib/device/showAlert';
import { type FinDelCobro, iniciarCobro } from './iniciarCobro';

export interface CobroEnCurso {
  pedido: PedidoDeCobro;
  /** Null while it is being made. */
  creado: CobroCreado | null;
  /** The seller's request that waits for its answer. */
  pidiendo: 'cancelar' | 'dejar' | null;
}

type Mando = ReturnType<typeof iniciarCobro>;

const avisarQueSigue = (mando: Mando) =>
  showAlert(
    'No se canceló',
    'No hubo respuesta y tu cliente todavía puede pagar este cobro. Si cobras de otra forma, pídele que no lo pague.',
    [
      { text: 'Seguir esperando', style: 'cancel' },
      { text: 'Cobrar de otra forma', style: 'destructive', onPress: mando.abandonar },
    ],
  );

const avisarQueNoQuedo = () =>
  showAlert(
    'No quedó por cobrar',
    'No pudimos dejar este cobro para después. Revisa tu conexión e inténtalo de nuevo, o cancélalo.',
  );

/** The one gateway charge that a screen has up. Closing the screen ends its watch, not the charge. */
export function useCobroEnCurso() {
  const [enCurso, setEnCurso] = useState<CobroEnCurso | null>(null);
  const actual = useRef<{ mando: Mando; ocupado: boolean } | null>(null);
  useEffect(() => () => actual.current?.mando.soltar(), []);
  const cambiar = (cambio: Partial<CobroEnCurso>) =>
    setEnCurso((antes) => antes && { ...antes, ...cambio });

  /** `canal` begins the name of its realtime channel. A second call while one is up ends at once. */
  async function cobrar(pedido: PedidoDeCobro, canal: string): Promise<FinDelCobro> {
    if (actual.current) return { clase: 'suelto' };
    const mando = iniciarCobro(pedido, canal, (creado) => cambiar({ creado }));
    actual.current = { mando, ocupado: false };
    setEnCurso({ pedido, creado: null, pidiendo: null });
    const fin = await mando.fin;
    actual.current = null;
    setEnCurso(null);
    return fin;
  }

  async function pedir(pidiendo: 'cancelar' | 'dejar') {
    const suyo = actual.current;
    if (!suyo || suyo.ocupado) return;
    suyo.ocupado = true;
    cambiar({ pidiendo });
    const cancela = pidiendo === 'cancelar';
    const hecho = await (cancela ? suyo.mando.cancelar() : suyo.mando.dejarPorCobrar());
    suyo.ocupado = false;
    if (actual.current !== suyo) return;
    cambiar({ pidiendo: null });
    if (hecho) return;
    if (cancela) avisarQueSigue(suyo.mando);
    else avisarQueNoQuedo();
  }

  return {
    enCurso,
    cobrar,
    cancelar: () => void pedir('cancelar'),
    dejarPorCobrar: () => void pedir('dejar'),
  };
}

export type Pasarela = ReturnType<typeof useCobroEnCurso>;
