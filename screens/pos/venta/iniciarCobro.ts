import type { CobroCreado, PedidoDeCobro } from '@/lib/cobros/pedidoDeCobro';
import { aCentavos } from '@/lib/utils/dinero/centavos';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import { cancelarCobro, crearCobro } from '../cobros/servidor';
import { type Cobro, leerCobro, ponerPorCobrar, vigilarCobro } from './servidor';

export type FinDelCobro =
  | { clase: 'pagado'; cobro: Cobro }
  | { clase: 'fallo'; error: string }
  /** `suelto`: no longer watched, and perhaps still to be paid. */
  | { clase: 'rechazado' | 'cancelado' | 'porCobrar' | 'sinConectar' | 'suelto' };

/** A charge of the same sale that was given up, and whose money came all the same. */
async function finDelAnterior(id: string, monto: number, error: string): Promise<FinDelCobro> {
  const cobro = await leerCobro(id);
  if (!cobro) return { clase: 'fallo', error };
  if (aCentavos(cobro.amount) === aCentavos(monto)) return { clase: 'pagado', cobro };
  return {
    clase: 'fallo',
    error: `El cobro anterior de esta venta, por ${formatCurrency(cobro.amount)}, sí se pagó y su factura sale sola. Empieza otra venta para cobrar lo que falte.`,
  };
}

/**
 * One gateway charge, from its creation to its one end. Channel, poll and the seller's own requests
 * all report here, in any order and any number of times: the first end counts.
 */
export function iniciarCobro(
  pedido: PedidoDeCobro,
  canal: string,
  alCrear: (creado: CobroCreado) => void,
) {
  const empresaId = pedido.company_id;
  let id: string | null = null;
  let terminado = false;
  let dejarDeVigilar: (() => void) | undefined;
  let decir: (fin: FinDelCobro) => void;
  const fin = new Promise<FinDelCobro>((resolver) => {
    decir = resolver;
  });

  function terminar(como: FinDelCobro) {
    if (terminado) return;
    terminado = true;
    dejarDeVigilar?.();
    decir(como);
  }

  /** An expired or cancelled charge is still watched: its money may come late. */
  function ver(cobro: Cobro | null) {
    if (cobro?.status === 'paid') terminar({ clase: 'pagado', cobro });
    if (cobro?.status === 'declined') terminar({ clase: 'rechazado' });
  }

  crearCobro(pedido).then(async (respuesta) => {
    if (!respuesta.ok) {
      const { sinConectar, yaPagado, error } = respuesta;
      if (yaPagado) return terminar(await finDelAnterior(yaPagado, pedido.amount, error));
      return terminar(sinConectar ? { clase: 'sinConectar' } : { clase: 'fallo', error });
    }
    // Nobody has seen it, and nobody is to pay it.
    if (terminado) return void cancelarCobro(empresaId, respuesta.intentId);
    id = respuesta.intentId;
    dejarDeVigilar = vigilarCobro(id, canal, ver);
    alCrear(respuesta);
  });

  return {
    fin,

    /** False when the charge may still be paid: its watch goes on. */
    async cancelar(): Promise<boolean> {
      const respuesta = id ? await cancelarCobro(empresaId, id) : 'cancelado';
      if (respuesta === 'cancelado') terminar({ clase: 'cancelado' });
      else if (id) ver(await leerCobro(id));
      return terminado || respuesta === 'pagado';
    },

    /** False unless the backend is known to hold it as left for later, or it has ended otherwise. */
    async dejarPorCobrar(): Promise<boolean> {
      if (!id) return false;
      const escrito = await ponerPorCobrar(id);
      const cobro = escrito?.mode === 'cuenta_por_cobrar' ? escrito : await leerCobro(id);
      ver(cobro);
      if (cobro?.mode === 'cuenta_por_cobrar') terminar({ clase: 'porCobrar' });
      return terminado;
    },

    /** Stops watching. The charge stays with the backend, which notes its money if that comes. */
    soltar: () => terminar({ clase: 'suelto' }),

    /** Gives up a charge whose cancel got no answer, with one more try at it. */
    abandonar() {
      if (id && !terminado) void cancelarCobro(empresaId, id);
      terminar({ clase: 'cancelado' });
    },
  };
}
