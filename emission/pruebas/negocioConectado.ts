import { vi } from 'vitest';
import { codigoPara } from '@/backend/pruebas/clienteDePrueba';
import { negocioQueEmite } from '@/backend/pruebas/negocioDePrueba';
import { respaldoDePrueba } from '@/backend/pruebas/respaldoDePrueba';
import { insertar } from '@/backend/seed/crear';
import type { Fila } from '@/backend/server/base';
import type { DTERequest } from '@/lib/fiscal/documentos/solicitud';
import { azar } from '../builders/pruebas/alAzar';
import { unArticulo, unaSolicitud } from '../builders/pruebas/ejemplos';

/**
 * A backend of one's own with a business that can issue, whose owner is signed in on the app's own
 * client. Whatever imports that client is imported afterwards.
 */
export async function negocioConectado(cambios: Fila = {}) {
  const respaldo = await respaldoDePrueba();
  vi.stubEnv('EXPO_PUBLIC_BACKEND_URL', respaldo.url);
  const negocio = await negocioQueEmite(respaldo, cambios);
  const { supabase } = await import('@/lib/api/supabase');
  const { email } = negocio.duena;
  await supabase.auth.signInWithOtp({ email });
  const token = await codigoPara(respaldo, email);
  const { error } = await supabase.auth.verifyOtp({ email, type: 'email', token });
  if (error) throw error;
  const sql = <F = Fila>(texto: string, ...valores: unknown[]) =>
    respaldo.base.consulta<F>(texto, valores);

  return {
    respaldo,
    negocio,
    sql,
    /** A sale of one article, whose money comes in with its document. */
    venta: (tipo: string, precio: number, cambios: Partial<DTERequest> = {}): DTERequest =>
      unaSolicitud(tipo, {
        ambiente: '00',
        dteId: crypto.randomUUID(),
        companyId: negocio.empresa.id,
        certificateId: negocio.certificateId,
        locationId: negocio.locationId,
        items: [unArticulo({ quantity: 1, unitPrice: precio, discount: 0 })],
        cierre: { cobrada: false, pagos: [] },
        ...cambios,
      }),
    /** Tells the simulated authority how to behave; the newest rule counts. */
    hacienda: (regla: Fila) => insertar(respaldo.base, 'simulador.hacienda', regla),
    filaDe: async (id: string | undefined) =>
      (await sql('select * from dtes where id = $1', id))[0]!,
  };
}

type Corte = { ruta: RegExp; cuando: 'antes' | 'despues'; veces: number };

/** Requests that don't arrive, or whose answer doesn't. Answers how to cut the next ones. */
export function lineaQueSeCorta() {
  const directo = globalThis.fetch;
  let cortes: Corte[] = [];
  let ultima: RegExp | null = null;
  let unaDeCada = 0;
  // By chance: on a line that fails in step, an attempt can lose the same request for ever.
  const suerte = azar(8);
  let reparaciones = 0;
  vi.spyOn(globalThis, 'fetch').mockImplementation(async (recurso, opciones) => {
    const direccion = `${opciones?.method ?? 'GET'} ${String(recurso)}`;
    if (ultima?.test(direccion)) {
      ultima = null;
      const entonces = reparaciones;
      // The backend runs in this process too: what it asks meanwhile is no business of this line.
      await directo(recurso, opciones);
      if (reparaciones === entonces)
        cortes = [{ ruta: /./, cuando: 'antes', veces: Number.POSITIVE_INFINITY }];
      throw new TypeError('fetch failed');
    }
    const corte = cortes.find(({ ruta, veces }) => veces > 0 && ruta.test(direccion));
    if (!corte) {
      const respuesta = await directo(recurso, opciones);
      // Between the backend and its simulators no line is cut.
      const esDelTelefono = /\/(rest|functions)\/v1\//.test(direccion);
      if (esDelTelefono && unaDeCada && suerte(unaDeCada) === 0)
        throw new TypeError('fetch failed');
      return respuesta;
    }
    corte.veces -= 1;
    if (corte.cuando === 'despues') await directo(recurso, opciones);
    throw new TypeError('fetch failed');
  });
  return {
    cortar: (ruta: RegExp, cuando: Corte['cuando'] = 'antes', veces = Number.POSITIVE_INFINITY) =>
      void cortes.push({ ruta, cuando, veces }),
    /** About one request of so many arrives, and its answer doesn't. */
    perderUnaDeCada: (cuantas: number) => {
      unaDeCada = cuantas;
    },
    /** That request still arrives; its answer doesn't, nor whatever comes after it. */
    caerTras: (ruta: RegExp) => {
      ultima = ruta;
    },
    reparar: () => {
      reparaciones += 1;
      cortes = [];
      ultima = null;
      unaDeCada = 0;
    },
  };
}
