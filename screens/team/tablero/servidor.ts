import type { Empresa } from '@/lib/api/filas';
import { leerCajasAbiertas, leerDiaDeCaja } from '@/lib/api/leerDiaDeCaja';
import { datosDe } from '@/lib/api/respuestas';
import { supabase } from '@/lib/api/supabase';
import { suyos } from '@/lib/api/suyos';
import { todasLasFilas } from '@/lib/api/todasLasFilas';
import { filasDeCadaLugar } from '@/lib/caja/armarDiaDeCaja';
import { desplegar } from '@/lib/caja/correlativos';
import { TIPO_OE_FSV } from '@/lib/fiscal/catalogos/operacionesEspeciales';
import { COLUMNAS_UBICACION, type Ubicacion } from '@/lib/fiscal/emisor/ubicaciones';
import { sumarMontos } from '@/lib/utils/dinero/sumarMontos';
import { diaAnterior } from '@/lib/utils/fechas/diaSV';
import { limitesDelMes } from '@/lib/utils/fechas/mes';
import { COLUMNAS_DEL_RANGO, rangoEnUso } from './reglas/rangoEnUso';

/**
 * Today's rows, and those of the drawers that are open: after midnight they may be last night's. Yesterday's money,
 * what was paid twice on any day, and today's purchases: null when only those could not be read.
 */
export async function loadCorteData(empresaId: string, hoy: string) {
  const ayer = diaAnterior(hoy);
  const [filas, abiertas, deAyer, porDevolver, compras] = await Promise.all([
    leerDiaDeCaja(empresaId, hoy),
    leerCajasAbiertas(empresaId),
    supabase.rpc('cierre_del_dia', { p_company_id: empresaId, p_fecha: ayer }).then(datosDe),
    supabase.rpc('pagos_por_devolver', { p_company_id: empresaId }).then(datosDe),
    supabase.from('purchases').select('total').match({ company_id: empresaId, emission_date: hoy }),
  ]);
  const cobrado = deAyer.flatMap((d) => [
    d.efectivo,
    d.tarjeta,
    d.transferencia,
    d.digital,
    d.desconocido,
  ]);
  const deAnoche = abiertas.de_anoche;
  return {
    filas,
    abiertas,
    filasDeLaCaja:
      deAnoche.length > 0
        ? filasDeCadaLugar(filas, await leerDiaDeCaja(empresaId, ayer), deAnoche)
        : filas,
    deAnoche,
    porDevolver,
    totalAyer: sumarMontos(cobrado, (monto) => monto),
    purchasesTotal: compras.data && sumarMontos(compras.data, ({ total }) => total),
  };
}

/** The range that the next simplified invoice is numbered from, and the numbers it has given. */
export async function leerRangoEnUso(company_id: string, hoy: string) {
  const rangos = await supabase
    .from('correlative_authorizations')
    .select(COLUMNAS_DEL_RANGO)
    .match({ company_id, tipo_documento: TIPO_OE_FSV, is_active: true })
    .order('created_at', { ascending: false })
    .order('id');
  const rango = rangoEnUso(datosDe(rangos), hoy);
  if (!rango) return { autorizacion: null, emitidosCorrelativos: [] };
  const { rango_desde, rango_hasta, siguiente, resolucion, vigencia_hasta } = rango;
  const tramos = datosDe(await supabase.rpc('numeros_del_rango', { p_rango: rango.id }));
  return {
    autorizacion: {
      rangoDesde: rango_desde,
      rangoHasta: rango_hasta,
      siguiente,
      resolucion,
      vigenciaHasta: vigencia_hasta,
    },
    emitidosCorrelativos: desplegar(tramos),
  };
}

/** The year's correlatives, series by series. */
export const leerNumerosEmitidos = async (p_company_id: string, p_ejercicio: number) =>
  datosDe(await supabase.rpc('numeros_emitidos', { p_company_id, p_ejercicio })).map(
    ({ serie, tramos }) => ({ serie, correlativos: desplegar(tramos) }),
  );

/** This month's closes and the days of it that sold. */
export async function loadCierresData(empresa: Empresa, hoy: string) {
  const { desde, ultimo } = limitesDelMes(hoy.slice(0, 7));
  const [cierres, dias] = await Promise.all([
    todasLasFilas((primero, hasta) =>
      supabase
        .from('cierres_caja')
        .select(
          'fecha, location_id, tipo_documento, doc_del, doc_al, venta_gravada, venta_exenta, venta_no_sujeta',
        )
        .match(suyos(empresa))
        .gte('fecha', desde)
        .lte('fecha', ultimo)
        .order('id')
        .range(primero, hasta),
    ),
    supabase.rpc('dias_con_ventas', { p_company_id: empresa.id, p_desde: desde, p_hasta: hoy }),
  ]);
  return { cierres, diasConVentas: datosDe(dias) };
}

/** Shifts that have ended, of those begun since then. */
export const loadStaffAnalytics = (empresaId: string, desde: Date) =>
  todasLasFilas((primero, hasta) =>
    supabase
      .from('time_entries')
      .select('user_id, clock_in, clock_out')
      .eq('company_id', empresaId)
      .gte('clock_in', desde.toISOString())
      .not('clock_out', 'is', null)
      .order('id')
      .range(primero, hasta),
  );

export const leerUbicaciones = async (company_id: string): Promise<Ubicacion[]> =>
  datosDe(
    await supabase
      .from('locations')
      .select(COLUMNAS_UBICACION)
      .match({ company_id, is_active: true })
      .order('is_main', { ascending: false })
      .order('created_at'),
  );
