import type { Nueva } from '@/lib/api/filas';
import { datosDe } from '@/lib/api/respuestas';
import { supabase } from '@/lib/api/supabase';
import { diaSV } from '@/lib/utils/fechas/diaSV';

/** What a cashier took from `inicio`, or from a later cut, up to `hasta`; and their cuts of today. */
export async function leerMiCaja(company_id: string, cashier_id: string, inicio: string) {
  const hoy = diaSV(Date.now());
  const [reloj, leidos] = await Promise.all([
    supabase.rpc('hora_del_servidor'),
    supabase
      .from('cortes_caja')
      .select(
        'id, fecha, closed_at, ventas_total, efectivo_contado, efectivo, fondo_inicial, retiros',
      )
      .match({ company_id, cashier_id })
      .gte('fecha', [hoy, diaSV(inicio)].sort()[0])
      .order('closed_at', { ascending: false }),
  ]);
  const [hasta, cortes] = [datosDe(reloj), datosDe(leidos)];
  const ultimo = cortes[0]?.closed_at;
  const start = ultimo && Date.parse(ultimo) > Date.parse(inicio) ? ultimo : inicio;
  const cifras = datosDe(
    await supabase.rpc('ventas_de_mi_turno', {
      p_company_id: company_id,
      p_desde: start,
      p_hasta: hasta,
    }),
  );
  return {
    start,
    hasta,
    cifras,
    cortes: cortes.filter(({ fecha }) => fecha >= hoy),
  };
}

export type CajaDelTurno = Awaited<ReturnType<typeof leerMiCaja>>;

/** The backend adds up what was taken, and signs with the cashier's name. */
export async function guardarCorte(corte: Nueva<'cortes_caja'>): Promise<void> {
  datosDe(await supabase.from('cortes_caja').insert(corte).select('id').single());
}
