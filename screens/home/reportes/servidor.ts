/** What the reports ask of the backend. A block that could not be read is null, never zero. */
import type { Empresa, Leida } from '@/lib/api/filas';
import { CONTAR, cuantos, datosDe, filaDe } from '@/lib/api/respuestas';
import { supabase } from '@/lib/api/supabase';
import { suyos } from '@/lib/api/suyos';
import { totalVendido } from '@/lib/caja/cierre';
import { sumarMontos } from '@/lib/utils/dinero/sumarMontos';
import { diaSV } from '@/lib/utils/fechas/diaSV';
import { limitesDelMes, mesDeHoy } from '@/lib/utils/fechas/mes';
import { COLUMNAS_VENDEDOR, formasDePago, horasDelDia, lugaresDe, vendedoresDe } from './cifras';
import { serieDeIngresos } from './serieDeIngresos';

const DIA_MS = 86_400_000;
const EN_EL_PODIO = 5;
/**
 * As with COLUMNAS_VENDEDOR, the literal also types the row that is read.
 */
const COLUMNAS_PLANILLA = 'id, month, year, total_gross, total_net';
const COLUMNAS_IVA = 'debito_fiscal, credito_fiscal, remanente_anterior, iva_retenido';

/**
 * The window rolls back whole days of 24 hours from the given instant instead of starting at
 * midnight: 7 days up to the 21st at 18:00Z begin on the 14th at 18:00Z. The keys are the argument
 * names of the database functions, so the object can be passed on as it is.
 */
const ventanaDe = ({ id }: Empresa, dias: number, ahora: number) => ({
  p_company_id: id,
  p_start_date: new Date(ahora - dias * DIA_MS).toISOString(),
  p_end_date: new Date(ahora).toISOString(),
});

/** One block's read; its failure is its own. */
const bloque = <T>(leer: () => Promise<T>): Promise<T | null> =>
  leer().catch((error) => {
    // Catching here keeps the Promise.all in loadBreakdowns from rejecting, so one failed read
    // costs its own block and the others still arrive. Only a rejected promise is caught; a reader
    // that threw before returning one would get past this, which is why most callers pass async
    // functions.
    console.warn('Un bloque del reporte no se leyó:', error);
    return null;
  });

/** The figures at the top. Without them there is no report: this one throws. */
export async function loadAnalytics(empresa: Empresa, dias: number) {
  // The clock is read once. Both queries, the last day of the series and, through the returned
  // ventana, the later blocks all hang on that instant.
  const ventana = ventanaDe(empresa, dias, Date.now());
  const [sumas, porDia] = await Promise.all([
    supabase.rpc('get_summary_stats', ventana).single(),
    supabase.rpc('ingresos_por_dia', ventana),
  ]);
  // A null aggregate inside a good answer becomes zero below; that differs from a failed read,
  // which never gets that far.
  const { total_revenue, total_invoices, avg_ticket_size, total_iva } = datosDe(sumas);
  return {
    ventana,
    resumen: {
      total_revenue: total_revenue ?? 0,
      invoice_count: total_invoices ?? 0,
      average_ticket: avg_ticket_size ?? 0,
      total_iva: total_iva ?? 0,
    },
    serie: serieDeIngresos(datosDe(porDia), dias, diaSV(ventana.p_end_date)),
  };
}

export type Analisis = Awaited<ReturnType<typeof loadAnalytics>>;
type Ventana = Analisis['ventana'];

/**
 * Ordering by year before month matters: January 2026 has to come ahead of December 2025. The head
 * count needs the period's id, so the second query waits for the first.
 */
async function leerUltimaPlanilla(companyId: string) {
  const periodo = await filaDe<Leida<'payroll_periods', typeof COLUMNAS_PLANILLA>>(
    supabase
      .from('payroll_periods')
      .select(COLUMNAS_PLANILLA)
      .eq('company_id', companyId)
      .order('year', { ascending: false })
      .order('month', { ascending: false })
      .limit(1)
      .retry(false)
      .maybeSingle(),
  );
  // An object with a null inside says "no payroll yet", while a bare null from bloque says the
  // read failed.
  if (!periodo) return { ultima: null };
  const personas = await supabase
    .from('payroll_items')
    .select('id', CONTAR)
    .eq('payroll_period_id', periodo.id)
    .retry(false);
  return { ultima: { ...periodo, employees: cuantos(personas) } };
}

/**
 * The wrapper serves the same purpose as ultima above: a month without a row gives a null
 * posicion, not a null block.
 */
const leerIvaDelMes = async (companyId: string, mes: string) => ({
  posicion: await filaDe<Leida<'fiscal_period_summary', typeof COLUMNAS_IVA>>(
    supabase
      .from('fiscal_period_summary')
      .select(COLUMNAS_IVA)
      .match({ company_id: companyId, period_month: mes })
      .retry(false)
      .maybeSingle(),
  ),
});

/** The blocks below, for the very same window. */
export async function loadBreakdowns(ventana: Ventana, dueno: { id: string; nombre: string }) {
  // Not every read takes the whole window. The shifts get only its start, and the IVA goes by the
  // month in which it ends, so a 90-day report still shows a single month of IVA.
  const { p_company_id, p_start_date, p_end_date } = ventana;
  // All reads start together, and the names on the left must keep the order of the list.
  const [desglose, equipo, iva, pagos, clientes, jornadas, planilla] = await Promise.all([
    bloque(async () => datosDe(await supabase.rpc('desglose_de_documentos', ventana))),
    bloque(async () =>
      datosDe(
        await supabase
          .from('company_users')
          .select(COLUMNAS_VENDEDOR)
          .eq('company_id', p_company_id)
          .order('is_active', { ascending: false })
          .retry(false),
      ),
    ),
    bloque(() => leerIvaDelMes(p_company_id, mesDeHoy(p_end_date))),
    bloque(async () => formasDePago(datosDe(await supabase.rpc('cobros_por_metodo', ventana)))),
    bloque(async () =>
      datosDe(await supabase.rpc('get_top_clients', { ...ventana, p_limit: EN_EL_PODIO })),
    ),
    bloque(async () =>
      datosDe(await supabase.rpc('jornadas_del_equipo', { p_company_id, p_start_date })),
    ),
    bloque(() => leerUltimaPlanilla(p_company_id)),
  ]);
  // The first four blocks come out of one answer and are null together when it fails. Sellers also
  // need the team: without it, staff would show up as 'Sin asignar' with no commission, so the
  // block is null instead.
  return {
    estados: desglose?.estados ?? null,
    horas: desglose && horasDelDia(desglose.horas),
    lugares: desglose && lugaresDe(desglose.lugares),
    vendedores: desglose && equipo && vendedoresDe(desglose.vendedores, equipo, dueno),
    iva,
    pagos,
    clientes,
    jornadas,
    planilla,
  };
}

export type Bloques = Awaited<ReturnType<typeof loadBreakdowns>>;

/** The slowest read: it opens every document of the period. */
export const leerProductosYTributos = (ventana: Ventana) =>
  bloque(async () => datosDe(await supabase.rpc('productos_y_tributos', ventana)));

export type ProductosYTributos = Awaited<ReturnType<typeof leerProductosYTributos>>;

/**
 * This follows the current calendar month, not the report's window, and is not wrapped in bloque,
 * so a failure reaches the caller. Here ultimo is inclusive, hence lte. A month without closes
 * gives a count and a total of 0.
 */
export async function leerCierresDelMes(empresa: Empresa) {
  const { desde, ultimo } = limitesDelMes(mesDeHoy());
  const cierres = datosDe(
    await supabase
      .from('cierres_caja')
      .select('venta_gravada, venta_exenta, venta_no_sujeta')
      .match(suyos(empresa))
      .gte('fecha', desde)
      .lte('fecha', ultimo)
      .retry(false),
  );
  return { cuantos: cierres.length, total: sumarMontos(cierres, totalVendido) };
}
