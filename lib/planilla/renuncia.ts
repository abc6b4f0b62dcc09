/*
 * Works out the payment for a voluntary resignation, and separately whether the employer may ask
 * to defer such payments. Service time decides whether there is a right at all; the daily salary,
 * held between the sector's floor and cap, sets the amount for each year. The result gives one
 * amount for whole years and another with the current year's fraction, plus notices in Spanish
 * that explain each adjustment. The functions keep no state and leave the dates they receive
 * unchanged.
 */
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
/** The benefit for voluntary resignation, D.L. 592. Dates are read on the device's calendar. */
import { round2 } from '@/lib/utils/dinero/round2';
import { positivo, salarioDiarioDePrestaciones } from './horasTrabajadas';
import { documento, type Procedencia } from './ley/procedencia';
import { SALARIO_MINIMO_POR_SECTOR, type Sector } from './ley/trabajo';

/** Art. 5. */
export const ANTIGUEDAD_MINIMA_ANIOS = 2;
/** These three, Art. 8. */
export const DIAS_POR_ANIO_DE_SERVICIO = 15;
export const TOPE_VECES_SALARIO_MINIMO_DIARIO = 2;
export const PLAZO_DE_PAGO_DIAS = 15;
/** Art. 7. */
export const EXENTA_DE_ISR = true;
export const PREAVISO_DIAS_JEFATURA_O_ESPECIALIZADO = 30;
export const PREAVISO_DIAS_ORDINARIO = 15;
export const ESPECIALIZADO_CAPACITACION_MESES = 12;
export const PRESCRIPCION_DIAS_HABILES = 90;
/** Shares of the contributing workers, Art. 13. */
export const MULTIPLICIDAD_UMBRAL_MES = 0.03;
export const MULTIPLICIDAD_UMBRAL_ANIO = 0.1;
/**
 * With fewer contributing workers than this, deferral is refused whatever the share of
 * resignations.
 */
export const MULTIPLICIDAD_MINIMO_TRABAJADORES = 10;
export const DIFERIMIENTO_MESES_MAX = 12;

export const RENUNCIA_PROCEDENCIA: Procedencia = {
  tipoDeActo: 'ley',
  cita: 'D.L. N° 592 del 18 de diciembre de 2013, Diario Oficial N° 12, Tomo N° 402, del 21 de enero de 2014, vigente desde el 1 de enero de 2015 (Art. 17). Art. 5: al menos dos años de servicio continuo y efectivo para un mismo empleador. Art. 8: quince días de salario básico por cada año de servicio; ningún salario mayor a dos veces el mínimo diario legal del sector. Art. 7: la compensación está exenta del impuesto sobre la renta.',
  fuente: documento('Decreto-592-Renuncia-Voluntaria.pdf'),
  vigenteDesde: '1 de enero de 2015',
  reVerificarEn: 'D.L. 592 y sus reformas · Art. 38 ord. 12° Cn.',
};

/**
 * A sector minimum of 12.00 a day would give a cap of 24.00.
 */
export const topeDelSalarioDiario = (sector: Sector): number =>
  round2(SALARIO_MINIMO_POR_SECTOR[sector].diario * TOPE_VECES_SALARIO_MINIMO_DIARIO);

/** A 29 February moved into a year without one becomes 1 March. */
const masAnios = (fecha: Date, anios: number) =>
  new Date(new Date(fecha).setFullYear(fecha.getFullYear() + anios));

/**
 * Splits service into whole years and the share of the year under way. From 10 March 2020 to 1
 * February 2024 the calendar years differ by 4, but the 2024 anniversary is still ahead, so 3 are
 * complete and the fraction is 328 of 366 days, about 0.90.
 */
export function aniosDeServicio(ingreso: Date, renuncia: Date) {
  // The negated test also catches an invalid date, since any comparison with one is false; a plain
  // <= would let it through.
  if (!(renuncia > ingreso)) return { completos: 0, fraccion: 0 };
  let completos = renuncia.getFullYear() - ingreso.getFullYear();
  let aniversario = masAnios(ingreso, completos);
  // Strictly later: resigning on the anniversary itself completes that year.
  if (aniversario > renuncia) {
    completos -= 1;
    aniversario = masAnios(aniversario, -1);
  }
  // The divisor is the real length of the year under way, 365 or 366 days, measured from the last
  // anniversary to the next.
  const fraccion = (+renuncia - +aniversario) / (+masAnios(aniversario, 1) - +aniversario);
  return { completos, fraccion: Math.min(1, Math.max(0, fraccion)) };
}

interface Renuncia {
  /**
   * A null or non-positive salary is treated as not recorded: the amounts come out as 0 and a
   * notice asks for the figure.
   */
  salarioDiario: number | null;
  fechaIngreso: Date;
  fechaRenuncia: Date;
  /**
   * Selects both the floor and the cap for the daily salary.
   */
  sector: Sector;
  esJefaturaOEspecializado?: boolean;
}

export function prestacionPorRenuncia(renuncia: Renuncia) {
  const { completos, fraccion } = aniosDeServicio(renuncia.fechaIngreso, renuncia.fechaRenuncia);
  const topeDelSector = topeDelSalarioDiario(renuncia.sector);
  const salario = positivo(renuncia.salarioDiario) ?? 0;
  const { valor, piso, ...base } = salarioDiarioDePrestaciones(salario, renuncia.sector);
  // The salario > 0 tests here and on the base keep a missing salary at 0; otherwise a floor could
  // turn it into a payable amount.
  const pisoAplicado = salario > 0 && base.pisoAplicado;
  const topeAplicado = valor > topeDelSector;
  // With a cap of 24.00, a daily salary of 30.00 is paid as 24.00 and one of 20.00 stays as it is.
  const salarioBaseUsado = salario > 0 ? Math.min(valor, topeDelSector) : 0;
  // Only whole years count here: 1 year and 11 months gives no right, and both amounts are 0.
  const tieneDerecho = completos >= ANTIGUEDAD_MINIMA_ANIOS;
  // Left unrounded until the final amounts. At 20.00 a day a year is worth 300.00, so 3.5 years
  // give 900.00 for whole years and 1,050.00 with the fraction.
  const porAnio = tieneDerecho ? salarioBaseUsado * DIAS_POR_ANIO_DE_SERVICIO : 0;

  // Each entry is either a text or false, and the filter drops the false ones. The notices are
  // independent, so several can appear together, in this order.
  const avisos = [
    salario === 0 &&
      'No hay salario diario registrado: sin ese dato no se puede calcular la prestación del Art. 8. Cargalo antes de dar de baja a la persona.',
    !tieneDerecho &&
      `El Art. 5 pide al menos 2 años de servicio continuo con el mismo empleador, y lleva ${completos}. Esta prestación no se causa — pero el Art. 9 sí manda pagarle el aguinaldo y la vacación proporcionales.`,
    pisoAplicado &&
      `El salario diario registrado (${formatCurrency(salario)}) está por DEBAJO del mínimo del sector (${formatCurrency(piso)}). El Art. 7 del decreto manda liquidar las prestaciones sobre el mínimo diario «excepto cuando el salario estipulado sea mayor», así que el cálculo usa el mínimo. Revisa también el sueldo ordinario: pagar bajo el mínimo es sancionable.`,
    topeAplicado &&
      `El salario diario de ${formatCurrency(salario)} pasa del tope del Art. 8 para este sector (${formatCurrency(topeDelSector)} = 2 × el mínimo diario). El cálculo usa el tope, no el sueldo real.`,
    tieneDerecho &&
      fraccion > 0 &&
      `Quedan ${Math.round(fraccion * 365)} días del año en curso. El Art. 8 dice «por cada año de servicio» y NO resuelve si esa fracción se paga proporcional; el Art. 9, en cambio, sí dice «completa o proporcional» para el aguinaldo y la vacación. Por eso se muestran los dos montos: la diferencia es una interpretación, no un cálculo.`,
    tieneDerecho &&
      'Se paga dentro de 15 días de hecha efectiva la renuncia (Art. 8). No pagarla constituye PRESUNCIÓN LEGAL DE DESPIDO INJUSTO (Art. 3), que sale más caro. Y no se le retiene ISR: está exenta (Art. 7).',
  ].filter((aviso) => aviso !== false);

  // fraccionDeAnio is rounded for display, while montoConFraccion uses the full fraction;
  // recomputing the amount from the rounded one can differ by some cents or more.
  return {
    tieneDerecho,
    aniosCompletos: completos,
    fraccionDeAnio: round2(fraccion),
    salarioBaseUsado,
    topeAplicado,
    pisoAplicado,
    topeDelSector,
    montoPorAniosCompletos: round2(porAnio * completos),
    montoConFraccion: round2(porAnio * (completos + fraccion)),
    preavisoDias: renuncia.esJefaturaOEspecializado
      ? PREAVISO_DIAS_JEFATURA_O_ESPECIALIZADO
      : PREAVISO_DIAS_ORDINARIO,
    plazoDePagoDias: PLAZO_DE_PAGO_DIAS,
    avisos,
  };
}

/** Whether so many resign at once that the employer may ask to pay later. */
export function puedeDiferirElPago({
  trabajadoresCotizantes: cotizantes,
  renunciasEnElMes,
  renunciasEnElAnio,
}: Record<'trabajadoresCotizantes' | 'renunciasEnElMes' | 'renunciasEnElAnio', number>) {
  // The month is tested first, so it supplies the reason when both thresholds are met. Reaching
  // the threshold is enough: 3 resignations among 100 workers meet the 3%.
  const alcanzado = [
    { renuncias: renunciasEnElMes, cuando: 'este mes', umbral: MULTIPLICIDAD_UMBRAL_MES },
    { renuncias: renunciasEnElAnio, cuando: 'este año', umbral: MULTIPLICIDAD_UMBRAL_ANIO },
  ].find(({ renuncias, umbral }) => renuncias / cotizantes >= umbral);
  // This also covers a count of zero workers, where the division above can give Infinity and pass
  // the threshold.
  if (!alcanzado || cotizantes < MULTIPLICIDAD_MINIMO_TRABAJADORES)
    return { seConfigura: false, motivo: null, mesesMax: 0 };
  const { renuncias, cuando, umbral } = alcanzado;
  return {
    seConfigura: true,
    motivo: `${renuncias} renuncias ${cuando} sobre ${cotizantes} cotizantes iguala o supera el ${Math.round(umbral * 100)}% del Art. 13. Requiere resolución de la Dirección General de Trabajo.`,
    mesesMax: DIFERIMIENTO_MESES_MAX,
  };
}
