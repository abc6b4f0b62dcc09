/** Income tax withheld from pay. Dollars come in and go out; between them everything is cents. */
import { aCentavos, aDolares, type Centavos } from '@/lib/utils/dinero/centavos';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import { AGUINALDO_SALARIOS_MINIMOS_EXENTOS, AGUINALDO_TECHO_TRANSITORIO } from './ley/aguinaldo';
import {
  DEDUCCION_ASALARIADO_ANUAL,
  DEDUCCION_ASALARIADO_TECHO_ANUAL,
  EXTRAORDINARIA_PERIODO_POR_DEFECTO,
  ISR_TRAMOS_MENSUAL,
  ISR_TRAMOS_QUINCENAL,
  ISR_TRAMOS_RECALCULO_DICIEMBRE,
  ISR_TRAMOS_RECALCULO_JUNIO,
  ISR_TRAMOS_SEMANAL,
  PERIODOS_POR_AÑO,
  type Periodicidad,
  type TablaDeRetencion,
  type Tramo,
} from './ley/renta';

/**
 * Position in the table, counted from 0, so 1 is the second bracket.
 */
const TRAMO_II = 1;

/** A missing amount counts 0. */
export const centavos = (monto: number | null | undefined): Centavos => aCentavos(monto || 0);

/**
 * The rate is a fraction, and the result is rounded back to whole cents: 12,347 cents at 0.1 give
 * 1,235.
 */
export const porTasa = (base: Centavos, tasa: number): Centavos => Math.round(base * tasa);

const TABLAS = {
  mensual: ISR_TRAMOS_MENSUAL,
  quincenal: ISR_TRAMOS_QUINCENAL,
  semanal: ISR_TRAMOS_SEMANAL,
};

export const tablaDe = (periodicidad: Periodicidad = 'mensual'): TablaDeRetencion =>
  TABLAS[periodicidad];

/**
 * Takes the first bracket whose upper limit is not exceeded, so the table must run from lowest to
 * highest. The limit itself belongs to the lower bracket, and a null limit means no upper end.
 */
export const tramoDe = (monto: number, tabla: TablaDeRetencion): Tramo =>
  tabla.find(({ hasta }) => hasta === null || monto <= hasta) ?? tabla[3];

/**
 * indexOf compares by identity, which works because tramoDe returns the table's own row and not a
 * copy.
 */
export const indiceDeTramo = (monto: number, tabla: TablaDeRetencion): number =>
  tabla.indexOf(tramoDe(monto, tabla));

/**
 * For a bracket with 10% over 500.00 and a fixed 20.00, a base of 600.00 gives 10.00 + 20.00 =
 * 30.00. A zero rate returns before the fixed amount is looked at.
 */
export function retencionDeTabla(base: number, tabla: TablaDeRetencion): number {
  const { tasa, excesoSobre, cuotaFija } = tramoDe(base, tabla);
  if (tasa === 0) return 0;
  const exceso = Math.max(0, centavos(base) - centavos(excesoSobre));
  return aDolares(porTasa(exceso, tasa) + centavos(cuotaFija));
}

/** The table's withholding less the salaried person's deduction, which only bracket II lacks. */
function conDeduccion(
  base: number,
  tabla: TablaDeRetencion,
  vecesAlAnio: number,
  esAsalariado: boolean,
) {
  const tramo = indiceDeTramo(base, tabla);
  // Projects the base to a whole year for the income ceiling: 700.00 a month becomes 8,400.00.
  const anual = aDolares(centavos(base) * vecesAlAnio);
  const techo = DEDUCCION_ASALARIADO_TECHO_ANUAL.valor;
  // Stays null in the first bracket too, so null alone does not mean that a deduction was made.
  let porQueNo: string | null = null;
  if (tramo > TRAMO_II)
    porQueNo =
      'El decreto dice «únicamente en el Tramo II»: los tramos III y IV ya traen la deducción dentro de su cuota fija.';
  else if (tramo === TRAMO_II && !esAsalariado)
    porQueNo = 'La deducción del art. 29 num. 7) es para personas naturales ASALARIADAS.';
  else if (tramo === TRAMO_II && anual > techo)
    porQueNo = `La renta anual proyectada (${formatCurrency(anual)}) supera el techo de ${formatCurrency(techo)}.`;
  // The yearly deduction is turned into tax at the bracket's rate and spread over the periods. A
  // deduction of 1,200.00 at 10% over 12 periods would take 10.00 off each one.
  const deduccion =
    tramo === TRAMO_II && !porQueNo
      ? Math.round(
          (centavos(DEDUCCION_ASALARIADO_ANUAL.valor) * tabla[TRAMO_II].tasa) / vecesAlAnio,
        )
      : 0;
  // A deduction larger than the table's amount leaves 0, never a negative withholding.
  return {
    retencion: aDolares(Math.max(0, centavos(retencionDeTabla(base, tabla)) - deduccion)),
    base,
    tramo,
    deduccionLiteralE: aDolares(deduccion),
    porQueNoAplicoLaDeduccion: porQueNo,
  };
}

/**
 * An esAsalariado passed as undefined also becomes true, which lets retencionConExtraordinaria
 * forward its optional flag untouched.
 */
export const retencionOrdinaria = (
  base: number,
  periodicidad: Periodicidad = 'mensual',
  { esAsalariado = true }: { esAsalariado?: boolean } = {},
) => conDeduccion(base, tablaDe(periodicidad), PERIODOS_POR_AÑO[periodicidad], esAsalariado);

/** Extraordinary pay is withheld by itself, unless that leaves it exempt: then it joins the ordinary. */
export function retencionConExtraordinaria({
  baseOrdinaria,
  baseExtraordinaria,
  periodicidad = EXTRAORDINARIA_PERIODO_POR_DEFECTO,
  esAsalariado,
}: {
  baseOrdinaria: number;
  baseExtraordinaria: number;
  periodicidad?: Periodicidad;
  esAsalariado?: boolean;
}) {
  const retener = (base: number) =>
    retencionOrdinaria(base, periodicidad, { esAsalariado }).retencion;
  const sumar = (a: number, b: number) => aDolares(centavos(a) + centavos(b));
  const sola = retener(baseExtraordinaria);
  const porSeparado = sumar(retener(baseOrdinaria), sola);
  // Withholds on the two bases as one sum, which can land in a higher bracket than either base
  // alone.
  const sumadas = retener(sumar(baseOrdinaria, baseExtraordinaria));
  // A zero may come from the exempt bracket or from the deduction absorbing the whole amount.
  // Without extraordinary pay there is nothing to join, hence the first test.
  const seSumaron = baseExtraordinaria > 0 && sola === 0;
  return { total: seSumaron ? sumadas : porSeparado, porSeparado, sumadas, seSumaron };
}

export function aguinaldoGravado(
  aguinaldo: number,
  salarioMinimo?: number | null,
  ejercicio?: number,
) {
  const monto = Math.max(0, centavos(aguinaldo));
  const porMinimos = Math.max(0, centavos(salarioMinimo)) * AGUINALDO_SALARIOS_MINIMOS_EXENTOS;
  const transitorio = centavos(AGUINALDO_TECHO_TRANSITORIO[ejercicio ?? 0]?.valor);
  // The larger ceiling wins; the two are not added. With a ceiling of 800.00, an aguinaldo of
  // 1,000.00 has 800.00 exempt and 200.00 taxed.
  const techo = Math.max(porMinimos, transitorio);
  const exento = Math.min(monto, techo);
  let nota: string | null = null;
  // Must be tested before the transitional case: when both ceilings are 0 they are also equal, and
  // the note would announce an exemption up to zero.
  if (techo === 0)
    nota =
      'Falta el salario mínimo del sector comercio y servicios: sin ese dato no se puede aplicar la exención del art. 4 num. 16 LISR, así que se retiene sobre el aguinaldo completo. Cargalo para no retenerle de más al trabajador.';
  else if (techo === transitorio)
    nota = `Exento hasta ${formatCurrency(aDolares(techo))} por la disposición transitoria del ejercicio ${ejercicio}.`;
  return {
    gravado: aDolares(monto - exento),
    exento: aDolares(exento),
    exencionAplicada: techo > 0,
    nota,
  };
}

/**
 * The part of the pay that is taxed, in the same period as its inputs: 1,000.00 less contributions
 * of 30.00 and 72.50 leaves 897.50. Deductions above the pay give 0.
 */
export function baseGravada(pago: {
  remuneraciones: number;
  noGravadas?: number;
  isssEmpleado: number;
  afpEmpleado: number;
}): number {
  const libre =
    centavos(pago.noGravadas) + centavos(pago.isssEmpleado) + centavos(pago.afpEmpleado);
  return aDolares(Math.max(0, centavos(pago.remuneraciones) - libre));
}

/** The June and December recalculation over the income accumulated in the year. */
export function recalculo({
  mes,
  gravadasAcumuladas,
  retencionesPrevias,
  esAsalariado = true,
}: {
  mes: 'junio' | 'diciembre';
  gravadasAcumuladas: number;
  retencionesPrevias: number;
  esAsalariado?: boolean;
}) {
  // The last number is how many such spans make a year. June's accumulated income is doubled for
  // the ceiling test and gets half the yearly deduction; December's is already the full year.
  const { retencion, deduccionLiteralE } =
    mes === 'junio'
      ? conDeduccion(gravadasAcumuladas, ISR_TRAMOS_RECALCULO_JUNIO, 2, esAsalariado)
      : conDeduccion(gravadasAcumuladas, ISR_TRAMOS_RECALCULO_DICIEMBRE, 1, esAsalariado);
  // If the table asks for 500.00 and 450.00 was withheld, 50.00 remains. If 520.00 was withheld,
  // aRetener is 0 and only diferenciaNegativa reports the excess, without its amount.
  const diferencia = centavos(retencion) - centavos(retencionesPrevias);
  return {
    aRetener: aDolares(Math.max(0, diferencia)),
    segunTabla: retencion,
    diferenciaNegativa: diferencia < 0,
    deduccionLiteralE,
  };
}
