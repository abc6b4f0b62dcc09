import type { Fila, Nueva } from '@/lib/api/filas';
import { leerCajasAbiertas, leerDiaDeCaja } from '@/lib/api/leerDiaDeCaja';
import { datosDe, filaDe } from '@/lib/api/respuestas';
import { supabase } from '@/lib/api/supabase';
import { armarDiaDeCaja, filasDelLugar } from '@/lib/caja/armarDiaDeCaja';
import { diaDelCajon } from '@/lib/caja/noche';
import { medianoche, turnosAbiertosDesde } from '@/lib/planilla/turnoEnCurso';
import { diaSV } from '@/lib/utils/fechas/diaSV';
import { lugarDeTrabajo } from '@/stores/lugarDeTrabajo';
import { saldoDelCorte } from '../cortes/saldoDelCorte';

const DIAS_POR_PAGAR = 31;

/** What tables left in cash beside their documents, in the drawer that is open at somebody's place. */
async function leerPropinas(empresaId: string): Promise<number> {
  const lugar = lugarDeTrabajo();
  const dia = diaDelCajon(await leerCajasAbiertas(empresaId), lugar);
  return armarDiaDeCaja(filasDelLugar(await leerDiaDeCaja(empresaId, dia), lugar)).propinas;
}

/** What a cashier took since their last cut, as the backend would cut it now; and their cuts of today. */
export async function leerMiCaja(company_id: string, cashier_id: string) {
  const [reloj, cortes] = await Promise.all([
    supabase.rpc('hora_del_servidor'),
    supabase
      .from('cortes_caja')
      .select(
        'id, closed_at, ventas_total, efectivo_contado, efectivo, fondo_inicial, retiros, notas',
      )
      .match({ company_id, cashier_id, fecha: diaSV(Date.now()) })
      .order('closed_at', { ascending: false }),
  ]);
  const hasta = datosDe(reloj);
  const cifras = datosDe(
    await supabase.rpc('ventas_de_mi_turno', {
      p_company_id: company_id,
      p_desde: null,
      p_hasta: hasta,
    }),
  );
  const deHoy = datosDe(cortes);
  // Only they explain cash that nobody sold for: without any, the day's rows stay unread.
  const sobra = deHoy.some((corte) => saldoDelCorte(corte)?.tono === 'espera');
  return {
    hasta,
    cifras,
    cortes: deHoy,
    propinas: sobra ? await leerPropinas(company_id) : 0,
  };
}

export type CajaDelTurno = Awaited<ReturnType<typeof leerMiCaja>>;

/** The last shift that somebody left open and that no longer counts as running. */
export async function leerTurnoOlvidado(company_id: string, user_id: string) {
  const ahora = new Date();
  return filaDe<Pick<Fila<'time_entries'>, 'id' | 'clock_in'>>(
    supabase
      .from('time_entries')
      .select('id, clock_in')
      .match({ company_id, user_id })
      .is('clock_out', null)
      .lt('clock_in', turnosAbiertosDesde(ahora).toISOString())
      // What was worked longer ago has been paid by now.
      .gte('clock_in', medianoche(ahora, DIAS_POR_PAGAR).toISOString())
      .order('clock_in', { ascending: false })
      .limit(1)
      .maybeSingle(),
  );
}

/** The backend adds up what was taken, and signs with the cashier's name. */
export async function guardarCorteDeTurno(corte: Nueva<'cortes_caja'>): Promise<void> {
  datosDe(await supabase.from('cortes_caja').insert(corte).select('id').single());
}
