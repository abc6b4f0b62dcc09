import type { Nueva } from '@/lib/api/filas';
import { datosDe } from '@/lib/api/respuestas';
import { supabase } from '@/lib/api/supabase';
import { todasLasFilas } from '@/lib/api/todasLasFilas';
import { sumarTurno } from '@/lib/caja/corteDeTurno';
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
  const pagos = await todasLasFilas((primero, final) =>
    supabase
      .from('payments')
      .select('amount, payment_method')
      .match({ company_id, created_by: cashier_id })
      .gte('created_at', start)
      .lt('created_at', hasta)
      .order('created_at')
      .order('id')
      .range(primero, final),
  );
  return {
    start,
    hasta,
    cifras: sumarTurno(pagos),
    cortes: cortes.filter(({ fecha }) => fecha >= hoy),
  };
}

export type CajaDelTurno = Awaited<ReturnType<typeof leerMiCaja>>;

export async function guardarCorte(corte: Nueva<'cortes_caja'>): Promise<void> {
  datosDe(await supabase.from('cortes_caja').insert(corte).select('id').single());
}
