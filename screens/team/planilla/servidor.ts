/** Every read here throws when it fails: a payroll is never made of what could not be read. */
import type { Empresa, Leida } from '@/lib/api/filas';
import { CONTAR, cuantos, datosDe } from '@/lib/api/respuestas';
import { supabase } from '@/lib/api/supabase';
import { todasLasFilas } from '@/lib/api/todasLasFilas';
import { sePuedePagarElAguinaldo } from '@/lib/planilla/aguinaldo';
import { lugarDelAsueto } from '@/lib/planilla/asuetos';
import { COLUMNAS_DE_PAGO, planillaDelMes } from '@/lib/planilla/planillaDelMes';
import { type Mes, porQueNadieEntra, relatoDeLaPlanilla } from './reglas/enPalabras';
import { horasQueFaltan } from './reglas/horasQueFaltan';

const DEL_PERIODO =
  'id, company_id, month, year, status, total_gross, total_net, total_isss_employee, total_afp_employee, total_isr';
export type Periodo = Leida<'payroll_periods', typeof DEL_PERIODO>;

const DE_LA_BOLETA =
  'id, user_id, employee_name, pay_type, regular_hours, overtime_hours, gross_salary, aguinaldo, isss_employee, isss_employer, afp_employee, afp_employer, isr_withheld, insaforp, net_pay, total_employer_cost';
export type Boleta = Leida<'payroll_items', typeof DE_LA_BOLETA>;

export const loadPeriods = async (company_id: string): Promise<Periodo[]> =>
  datosDe(
    await supabase
      .from('payroll_periods')
      .select(DEL_PERIODO)
      .match({ company_id })
      .order('year', { ascending: false })
      .order('month', { ascending: false }),
  );

export const leerBoletas = (payroll_period_id: string): Promise<Boleta[]> =>
  todasLasFilas((desde, hasta) =>
    supabase
      .from('payroll_items')
      .select(DE_LA_BOLETA)
      .match({ payroll_period_id })
      .order('employee_name')
      .order('id')
      .range(desde, hasta),
  );

const leerMiembros = (company_id: string) =>
  todasLasFilas((desde, hasta) =>
    supabase
      .from('company_users')
      .select(COLUMNAS_DE_PAGO)
      .match({ company_id, is_active: true })
      .order('full_name')
      .order('id')
      .range(desde, hasta),
  );

/** In any period of the year, also a draft. */
async function yaCobraronElAguinaldo(company_id: string, anio: number): Promise<string[]> {
  const pagados = await todasLasFilas((desde, hasta) =>
    supabase
      .from('payroll_items')
      .select('user_id, payroll_periods!inner(year)')
      .match({ company_id })
      .eq('payroll_periods.year', anio)
      .gt('aguinaldo', 0)
      .order('id')
      .range(desde, hasta),
  );
  return [...new Set(pagados.flatMap(({ user_id }) => user_id ?? []))];
}

async function leerMarcajes(company_id: string, { month, year }: Mes) {
  const filas = await todasLasFilas((desde, hasta) =>
    supabase
      .from('time_entries')
      .select('user_id, clock_in, clock_out')
      .match({ company_id })
      .gte('clock_in', new Date(year, month - 1).toISOString())
      .lt('clock_in', new Date(year, month).toISOString())
      .order('clock_in')
      .order('id')
      .range(desde, hasta),
  );
  const marcajes: Record<string, typeof filas> = {};
  for (const fila of filas) (marcajes[fila.user_id] ??= []).push(fila);
  return marcajes;
}

export async function cargarVistaDelAguinaldo(empresaId: string, { month: mes, year: anio }: Mes) {
  const [miembros, yaCobraronAguinaldo] = await Promise.all([
    leerMiembros(empresaId),
    yaCobraronElAguinaldo(empresaId, anio),
  ]);
  const { aguinaldo, avisos } = planillaDelMes(miembros, {
    mes,
    anio,
    empleadosActivos: miembros.length,
    incluirAguinaldo: true,
    yaCobraronAguinaldo,
  });
  return {
    ...aguinaldo,
    yaCobraron: yaCobraronAguinaldo.length,
    sinFecha: avisos
      .filter((aviso) => aviso.includes('fecha de ingreso'))
      .map((aviso) => aviso.split(' (aguinaldo)')[0]),
  };
}

/** Computes the month and stores it as a draft. Answers what to tell the owner. */
export async function generatePlanilla(empresa: Empresa, mes: Mes, conAguinaldo: boolean) {
  const company_id = empresa.id;
  const { month, year } = mes;
  const incluirAguinaldo = conAguinaldo && sePuedePagarElAguinaldo(month, year);
  const [existentes, miembros, marcajes, yaCobraronAguinaldo] = await Promise.all([
    supabase.from('payroll_periods').select('id', CONTAR).match({ company_id, month, year }),
    leerMiembros(company_id),
    leerMarcajes(company_id, mes),
    incluirAguinaldo ? yaCobraronElAguinaldo(company_id, year) : [],
  ]);
  const nada = (titulo: string, mensaje: string) => ({ generada: false, titulo, mensaje });
  if (cuantos(existentes) > 0) return nada('Ya existe', 'Ya hay una planilla para ese período.');
  if (miembros.length === 0)
    return nada('Sin empleados', 'Registra a tu equipo primero en Quintavela Tesmo → Equipo.');

  const planilla = planillaDelMes(miembros, {
    mes: month,
    anio: year,
    empleadosActivos: miembros.length,
    marcajes,
    lugar: lugarDelAsueto(empresa),
    incluirAguinaldo,
    yaCobraronAguinaldo,
  });
  if (planilla.renglones.length === 0)
    return nada('Nadie entra en esta planilla', porQueNadieEntra(planilla));
  datosDe(
    await supabase.rpc('guardar_planilla', {
      p_company_id: company_id,
      p_periodo: { month, year, ...planilla.totales },
      p_renglones: planilla.renglones,
    }),
  );
  return {
    generada: true,
    titulo: 'Planilla generada',
    mensaje: relatoDeLaPlanilla(
      mes,
      planilla,
      horasQueFaltan(planilla.renglones, marcajes, mes, new Date()),
    ),
  };
}

/** What a draft leaves out of the time marks as they are now. */
export async function leerHorasQueFaltan(periodo: Periodo) {
  const [boletas, marcajes] = await Promise.all([
    leerBoletas(periodo.id),
    leerMarcajes(periodo.company_id, periodo),
  ]);
  return horasQueFaltan(boletas, marcajes, periodo, new Date());
}

// The backend refuses both for a period that is no draft, with a sentence of its own.
function exigirPeriodo(filas: unknown[]): void {
  if (filas.length === 0) throw new Error('Esa planilla ya se eliminó.');
}

export async function approvePeriod(id: string): Promise<void> {
  const aprobada = { status: 'aprobada', approved_at: new Date().toISOString() } as const;
  exigirPeriodo(
    datosDe(await supabase.from('payroll_periods').update(aprobada).eq('id', id).select('id')),
  );
}

export async function deletePeriod(id: string): Promise<void> {
  exigirPeriodo(datosDe(await supabase.from('payroll_periods').delete().eq('id', id).select('id')));
}
