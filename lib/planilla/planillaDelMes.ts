/*
 * Builds one month's payroll from member rows and time marks. Each member is first tested for a
 * reason to be left out; the others are priced one by one: hours from the marks, ordinary pay,
 * overtime, the aguinaldo where due, and then calcularNomina for contributions, tax and net pay.
 * Each priced member yields an item, warnings and a record of night and holiday work. The main
 * function gathers these and sums the items only after the loop, so people left out never reach
 * the totals.
 */
import type { Leida } from '@/lib/api/filas';
import { round2 } from '@/lib/utils/dinero/round2';
import { sumarMontos } from '@/lib/utils/dinero/sumarMontos';
import { mesDelAnio } from '@/lib/utils/fechas/mes';
import { aguinaldoDe, sePuedePagarElAguinaldo } from './aguinaldo';
import { asuetosTrabajados, type LugarDelAsueto } from './asuetos';
import { calcularNomina } from './calcularNomina';
import {
  cobraPorHora,
  diasDelMes,
  type Marca,
  pagoDeHorasExtra,
  positivo,
  repartirHoras,
  sueldoMensual,
} from './horasTrabajadas';
import { SALARIO_MINIMO_COMERCIO_SERVICIOS } from './ley/trabajo';

const MINIMO = SALARIO_MINIMO_COMERCIO_SERVICIOS.valor;

/**
 * One string serves as the column list and, through typeof, as the source of the row type below,
 * so adding a column here also adds it to MiembroPorPagar.
 */
export const COLUMNAS_DE_PAGO =
  'user_id, full_name, monthly_salary, hourly_rate, pay_type, hire_date';
type Leido = Leida<'company_users', typeof COLUMNAS_DE_PAGO>;
/**
 * Any column may be absent or null, which is why readers below fall back with ?? or test first.
 */
export type MiembroPorPagar = { [C in keyof Leido]?: Leido[C] | null };

interface Opciones {
  /** 1 to 12. */
  mes: number;
  anio: number;
  /**
   * Handed to calcularNomina as the company's headcount; it is not derived from the members passed
   * in, some of whom may be left out.
   */
  empleadosActivos: number;
  /** The month's time marks by user id. */
  marcajes?: Readonly<Record<string, readonly Marca[]>>;
  /** Where the business is: some holidays are a town's own. */
  lugar?: LugarDelAsueto;
  incluirAguinaldo?: boolean;
  /**
   * User ids. Whoever is listed still gets a normal item, but with no aguinaldo in it.
   */
  yaCobraronAguinaldo?: readonly string[];
}

/** How the month payroll prices a salaried member; previews use the same. */
export const NOMINA_MENSUAL = {
  periodicidad: 'mensual',
  salarioMinimoMensualDelSector: MINIMO,
  salarioMinimoComercioServicios: MINIMO,
} as const;

const nombreDe = (miembro: MiembroPorPagar) => miembro.full_name ?? 'Sin nombre';

/**
 * Gives the first reason that applies, or null when the member can be paid. pagarA relies on this
 * having run.
 */
function porQueNoEntra(miembro: MiembroPorPagar, { mes, anio }: Opciones): string | null {
  if (!miembro.user_id) return 'no tiene cuenta vinculada: pídele que entre una vez a la app';
  // The amount tested follows the pay type: an hourly member with only a monthly salary on record
  // is still left out.
  if (!positivo(cobraPorHora(miembro) ? miembro.hourly_rate : miembro.monthly_salary))
    return 'no tiene sueldo configurado';
  // Year and month are compared as text, so mesDelAnio has to return the same zero-padded form.
  // Someone hired on 2025-03-31 is in March's payroll, because equal months pass, but not in
  // February's.
  const mesDeIngreso = miembro.hire_date?.slice(0, 7) ?? '';
  return mesDeIngreso > mesDelAnio(anio, mes) ? 'entró después de ese mes' : null;
}

function pagarA(
  miembro: MiembroPorPagar,
  user_id: string,
  conAguinaldo: boolean,
  opciones: Opciones,
) {
  const { mes, anio, empleadosActivos, marcajes, lugar } = opciones;
  const avisos: string[] = [];
  const avisar = (textos: readonly string[], sobre = '') =>
    avisos.push(...textos.map((texto) => `${nombreDe(miembro)}${sobre}: ${texto}`));

  const porHora = cobraPorHora(miembro);
  // These hours feed the ordinary pay, the overtime and the night record, so all three rest on the
  // same split of the marks.
  const horas = repartirHoras(marcajes?.[user_id]);
  // An hourly rate of 2.50 with 160 ordinary hours gives 400.00. Overtime is priced apart, further
  // down.
  const sueldo = porHora
    ? round2(Number(miembro.hourly_rate) * horas.ordinarias)
    : sueldoMensual(miembro);
  if (porHora && horas.ordinarias === 0)
    avisar(['cobra por hora y no tiene marcajes en el mes, así que su sueldo sale en $0.']);

  // A salaried member is passed with the monthly figure alone, so an hourly_rate left on the row
  // cannot reach the overtime calculation.
  const extra = pagoDeHorasExtra(
    horas,
    porHora ? miembro : { monthly_salary: sueldo },
    diasDelMes(mes, anio),
  );
  avisar(extra.avisos);

  const { monto: aguinaldo, avisos: delAguinaldo } = conAguinaldo
    ? aguinaldoDe({ contrato: miembro, fechaIngreso: miembro.hire_date, ejercicio: anio })
    : { monto: 0, avisos: [] };
  avisar(delAguinaldo, ' (aguinaldo)');

  // Overtime counts toward the minimum but the aguinaldo does not. Salaried members never take
  // this path.
  const bajoElMinimo = porHora && round2(sueldo + extra.monto) < MINIMO;
  if (bajoElMinimo)
    avisar([
      'cobra por hora y en el mes no llega al mínimo; su AFP se calcula sobre lo que ganó, no sobre el mínimo (excepción del Art. 14 de la Ley de Pensiones).',
    ]);

  // The order of the spreads matters: the null must come after NOMINA_MENSUAL to replace its
  // sector minimum. When bajoElMinimo is false, spreading it adds nothing. The commerce and
  // services minimum stays in both cases.
  const pago = calcularNomina(
    { salarioOrdinario: sueldo, horasExtra: extra.monto, aguinaldo },
    {
      ...NOMINA_MENSUAL,
      ...(bajoElMinimo && { salarioMinimoMensualDelSector: null }),
      empleadosDeLaEmpresa: empleadosActivos,
      ejercicio: anio,
    },
  );
  avisar(pago.detalle.avisos);

  // gross_salary is the base for contributions, whereas total_gross is everything earned.
  const renglon = {
    user_id,
    employee_name: miembro.full_name ?? null,
    pay_type: miembro.pay_type ?? 'monthly',
    monthly_salary: miembro.monthly_salary ?? null,
    hourly_rate: miembro.hourly_rate ?? null,
    regular_hours: horas.ordinarias,
    overtime_hours: horas.extra,
    gross_salary: pago.baseCotizable,
    overtime_pay: extra.monto,
    aguinaldo,
    total_gross: pago.totalDevengado,
    isss_employee: pago.isssEmpleado,
    isss_employer: pago.isssPatrono,
    afp_employee: pago.afpEmpleado,
    afp_employer: pago.afpPatrono,
    isr_withheld: pago.isr,
    insaforp: pago.incaf,
    net_pay: pago.netoAPagar,
    total_employer_cost: pago.costoTotalPatrono,
  };
  const sinRecargo = {
    nombre: nombreDe(miembro),
    horasDeNoche: horas.ordinariasNocturnas,
    asuetos: asuetosTrabajados(marcajes?.[user_id], lugar),
  };
  return { renglon, avisos, sinRecargo };
}

/** The month's payroll: an item for each member who can be paid, and why the others are left out. */
export function planillaDelMes(miembros: readonly MiembroPorPagar[], opciones: Opciones) {
  const { mes, anio, incluirAguinaldo = false } = opciones;
  const habilitado = sePuedePagarElAguinaldo(mes, anio);
  // With no list given the set is empty, so nobody counts as already paid.
  const yaCobraron = new Set(opciones.yaCobraronAguinaldo);
  const renglones: ReturnType<typeof pagarA>['renglon'][] = [];
  const sinRecargo: ReturnType<typeof pagarA>['sinRecargo'][] = [];
  const excluidos: { nombre: string; user_id: string | null; motivo: string }[] = [];
  const avisos =
    incluirAguinaldo && !habilitado
      ? [
          `El aguinaldo de ${anio} no se puede pagar en este mes: el Código de Trabajo lo manda del 12 al 20 de diciembre (Art. 200).`,
        ]
      : [];

  for (const miembro of miembros) {
    const user_id = miembro.user_id ?? '';
    const motivo = porQueNoEntra(miembro, opciones);
    if (motivo) {
      excluidos.push({ nombre: nombreDe(miembro), user_id: user_id || null, motivo });
      continue;
    }
    // All three must hold: it was asked for, the month allows it, and this person has not had it.
    // Asking in another month adds one general warning and still produces the ordinary payroll.
    const conAguinaldo = incluirAguinaldo && habilitado && !yaCobraron.has(user_id);
    const pago = pagarA(miembro, user_id, conAguinaldo, opciones);
    renglones.push(pago.renglon);
    avisos.push(...pago.avisos);
    sinRecargo.push(pago.sinRecargo);
  }

  return {
    renglones,
    excluidos,
    avisos,
    /** What each one worked at night and on holidays: the surcharges for it are in no item. */
    sinRecargo,
    totales: {
      total_gross: sumarMontos(renglones, (r) => r.total_gross),
      total_net: sumarMontos(renglones, (r) => r.net_pay),
      total_isss_employee: sumarMontos(renglones, (r) => r.isss_employee),
      total_isss_employer: sumarMontos(renglones, (r) => r.isss_employer),
      total_afp_employee: sumarMontos(renglones, (r) => r.afp_employee),
      total_afp_employer: sumarMontos(renglones, (r) => r.afp_employer),
      total_isr: sumarMontos(renglones, (r) => r.isr_withheld),
      total_insaforp: sumarMontos(renglones, (r) => r.insaforp),
    },
    aguinaldo: {
      personas: renglones.filter((r) => r.aguinaldo > 0).length,
      monto: sumarMontos(renglones, (r) => r.aguinaldo),
      habilitado,
    },
  };
}

export type Planilla = ReturnType<typeof planillaDelMes>;
