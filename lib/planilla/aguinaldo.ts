/*
 * Works out a member's year-end bonus: whether it is due, for how many days, at what daily wage,
 * and how much of it is exempt or taxed. The hire date becomes a day number, so that service up to
 * 12 December is a subtraction. Completed years choose the days from a table of bands, the wage
 * may be raised to a floor, and the product is then split for tax. A missing date or wage does not
 * throw: the amounts stay at zero and `avisos` says why.
 */
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import { round2 } from '@/lib/utils/dinero/round2';
import {
  type Contrato,
  diasDelMes,
  salarioBasicoDiario,
  salarioDiarioDePrestaciones,
} from './horasTrabajadas';
import {
  AGUINALDO_DIAS_POR_ANTIGUEDAD,
  AGUINALDO_DIVISOR_MENSUAL,
  AGUINALDO_PAGO_DESDE_MES_TRANSITORIO,
} from './ley/aguinaldo';
import { SALARIO_MINIMO_COMERCIO_SERVICIOS, type Sector } from './ley/trabajo';
import { aguinaldoGravado } from './retencion';

const DIA_MS = 86_400_000;

type Fecha = readonly [anio: number, mes: number, dia: number];

/**
 * A year without an entry in the transitional table opens in month 12, which leaves December
 * alone.
 */
export const sePuedePagarElAguinaldo = (mes: number, ejercicio: number): boolean =>
  mes >= (AGUINALDO_PAGO_DESDE_MES_TRANSITORIO[ejercicio] ?? 12) && mes <= 12;

/**
 * Reads a `Date` in the device's calendar, and a text by its first ten characters. What is missing
 * or malformed becomes zeros, which fail the range check and give null, as does a month 13.
 */
function fechaDe(valor: Date | string | null | undefined): Fecha | null {
  const [anio = 0, mes = 0, dia = 0] =
    valor instanceof Date
      ? [valor.getFullYear(), valor.getMonth() + 1, valor.getDate()]
      : (/^(\d{4})-(\d\d)-(\d\d)/
          .exec(valor ?? '')
          ?.slice(1)
          .map(Number) ?? []);
  return mes >= 1 && mes <= 12 && dia >= 1 && dia <= diasDelMes(mes, anio)
    ? [anio, mes, dia]
    : null;
}

/**
 * Counting in UTC keeps each day at 24 hours, so the differences are whole numbers.
 */
const numeroDeDia = ([anio, mes, dia]: Fecha) => Date.UTC(anio, mes - 1, dia) / DIA_MS;

const NADA = {
  corresponde: false,
  aniosCompletos: 0,
  diasPorAntiguedad: 0,
  proporcion: 0,
  dias: 0,
  salarioDiario: 0,
  pisoAplicado: false,
  monto: 0,
  exento: 0,
  gravado: 0,
};

/** The year-end bonus of one member, by their service on 12 December. */
export function aguinaldoDe({
  contrato,
  fechaIngreso,
  ejercicio,
  sector,
}: {
  contrato: Contrato;
  fechaIngreso?: Date | string | null;
  ejercicio: number;
  sector?: Sector;
}): typeof NADA & { avisos: string[] } {
  const ingreso = fechaDe(fechaIngreso);
  if (!ingreso) {
    const aviso =
      'Falta la fecha de ingreso: sin ella no se sabe su antigüedad al 12 de diciembre (arts. 197 y 198).';
    return { ...NADA, avisos: [aviso] };
  }
  const corte = numeroDeDia([ejercicio, 12, 12]);
  // Both the first day and the last count.
  const servidos = corte - numeroDeDia(ingreso) + 1;
  // Somebody hired on 12 December has served 1 day and gets a share; hired on the 13th, the count
  // is 0.
  if (servidos < 1) {
    const aviso = `Entró después del 12 de diciembre de ${ejercicio}: su primer aguinaldo es el de ${ejercicio + 1}.`;
    return { ...NADA, avisos: [aviso] };
  }

  const [anio, mes, dia] = ingreso;
  // The day is held to the length of the month, so that 29 February does not run into March in a
  // common year.
  const aniversario = numeroDeDia([ejercicio, mes, Math.min(dia, diasDelMes(mes, ejercicio))]);
  // Hired on 20 December 2022, for 2025: 3 years by the calendar, less 1 because the anniversary
  // falls after the 12th, gives 2.
  const aniosCompletos = Math.max(0, ejercicio - anio - (aniversario > corte ? 1 : 0));
  // A band includes its lower bound and excludes its upper one; without an upper bound it is open.
  const { dias: diasPorAntiguedad } =
    AGUINALDO_DIAS_POR_ANTIGUEDAD.find(
      ({ desdeAños, hastaAños }) =>
        aniosCompletos >= desdeAños && aniosCompletos < (hastaAños ?? Infinity),
    ) ?? AGUINALDO_DIAS_POR_ANTIGUEDAD[0];
  // Hired on 1 July 2025, the service is 165 days; a band of 15 days would give 15 × 165 / 365 =
  // 6.78. The cap matters in leap years: from 13 December 2023 to 12 December 2024 there are 366
  // days but no completed year.
  const proporcion = aniosCompletos >= 1 ? 1 : Math.min(1, servidos / 365);
  const dias = round2(diasPorAntiguedad * proporcion);
  const derecho = {
    ...NADA,
    corresponde: true,
    aniosCompletos,
    diasPorAntiguedad,
    proporcion,
    dias,
  };

  // Pay every two weeks covers half the span, so its divisor is halved: 30 would become 15.
  const divisor = AGUINALDO_DIVISOR_MENSUAL.valor / (contrato.pay_type === 'biweekly' ? 2 : 1);
  const diario = salarioBasicoDiario(contrato, divisor);
  // The days are already known and are returned even though the amount is not.
  if (!diario)
    return {
      ...derecho,
      avisos: ['Falta su salario: sin él no se puede calcular el monto del aguinaldo.'],
    };

  const { valor, piso, pisoAplicado } = salarioDiarioDePrestaciones(
    diario,
    sector ?? 'comercioYServicios',
  );
  const avisos: string[] = [];
  if (pisoAplicado) {
    const supuesto = sector
      ? ''
      : ' Se usó el mínimo de comercio y servicios; cambialo si tu negocio es de otro sector.';
    avisos.push(
      `Su salario diario (${formatCurrency(diario)}) está bajo el mínimo del sector: por el Art. 7 del D. 11 el aguinaldo se calcula con ${formatCurrency(piso)} diarios.${supuesto}`,
    );
  }
  if (proporcion < 1)
    avisos.push(
      `No cumple el año al 12 de diciembre: le toca la parte proporcional (${servidos} de 365 días).`,
    );
  const monto = round2(dias * valor);
  const { exento, gravado } = aguinaldoGravado(
    monto,
    SALARIO_MINIMO_COMERCIO_SERVICIOS.valor,
    ejercicio,
  );
  return { ...derecho, salarioDiario: valor, pisoAplicado, monto, exento, gravado, avisos };
}
