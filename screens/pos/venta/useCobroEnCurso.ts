import { useEffect, useRef, useState } from 'react';
import type { CobroCreado, PedidoDeCobro } from '@/lib/cobros/pedidoDeCobro';
import { showAlert } from '@/lib/device/showAlert';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import { type FinDelCobro, iniciarCobro } from './iniciarCobro';
import { type Cobro, leerCobroPagado } from './servidor';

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
  /** The last sale that was to be paid through the gateway. */
  const conCobro = useRef<string | null>(null);
  useEffect(() => () => actual.current?.mando.soltar(), []);
  const cambiar = (cambio: Partial<CobroEnCurso>) =>
    setEnCurso((antes) => antes && { ...antes, ...cambio });

  /** `canal` begins the name of its realtime channel. A second call while one is up ends at once. */
  async function cobrar(pedido: PedidoDeCobro, canal: string): Promise<FinDelCobro> {
    if (actual.current) return { clase: 'suelto' };
    const mando = iniciarCobro(pedido, canal, (creado) => cambiar({ creado }));
    actual.current = { mando, ocupado: false };
    conCobro.current = pedido.solicitud?.dteId ?? null;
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

  /**
   * Before a sale's money is taken in another way: a charge that was cancelled may have been paid at that
   * moment. Then the person hears so, and `alEstarPagada` goes on with that payment.
   */
  async function siNoSePago(
    ventaId: string,
    seguir: () => unknown,
    alEstarPagada: (cobro: Cobro) => unknown,
  ): Promise<void> {
    const cobro = conCobro.current === ventaId ? await leerCobroPagado(ventaId) : null;
    if (!cobro) return void (await seguir());
    showAlert(
      'Tu cliente ya pagó con tarjeta',
      `El cobro que cancelaste sí se pagó, por ${formatCurrency(cobro.amount)}. No le cobres otra vez: si te dio el dinero de otra forma, devuélveselo.`,
      [{ text: 'Entendido', onPress: () => void alEstarPagada(cobro) }],
    );
  }

  return {
    enCurso,
    cobrar,
    siNoSePago,
    cancelar: () => void pedir('cancelar'),
    dejarPorCobrar: () => void pedir('dejar'),
  };
}

export type Pasarela = ReturnType<typeof useCobroEnCurso>;
