import type { FilasDelDia } from '../caja/filasDelDia';
import { datosDe } from './respuestas';
import { supabase } from './supabase';

/**
 * The rows of one El Salvador day, of all places, in the business's environment. The backend says which
 * they are, as it does for `cierre_del_dia` and the nightly close. All of them, or it throws. `deNuevo`: with the
 * drawers as whoever counts them once more finds them now.
 */
export const leerDiaDeCaja = async (
  empresaId: string,
  fecha: string,
  deNuevo = false,
): Promise<FilasDelDia> =>
  datosDe<unknown>(
    await supabase.rpc('dia_de_caja', {
      p_company_id: empresaId,
      p_fecha: fecha,
      p_de_nuevo: deNuevo,
    }),
  ) as FilasDelDia;

/** The day that it is, whatever the phone's clock says, and which drawers of last night are still open. */
export const leerCajasAbiertas = async (empresaId: string) =>
  datosDe(await supabase.rpc('cajas_abiertas', { p_company_id: empresaId }));
