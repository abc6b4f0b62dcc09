/*
 * Holds the figures of the aguinaldo: days by seniority, the divisor that turns a month into a
 * day, and how much is exempt from income tax. Amounts that need a legal basis are wrapped by
 * `cifra`, so a reader takes `.valor` and the basis travels along. Two tables are keyed by year
 * and are partial, so a lookup for a year without an entry gives undefined and the reader needs a
 * general rule to fall back on.
 */
import {
  type CifraLegal,
  cifra,
  delCodigoDeTrabajo,
  documento,
  PORTAL_DE_LA_ASAMBLEA,
  PORTAL_DE_LA_CORTE,
  type Procedencia,
} from './procedencia';

/**
 * Each bracket includes its lower limit and excludes its upper one, so 3 belongs to the second.
 * Counted to 12 December 2025, someone hired on 2022-12-12 gets 19 days and someone hired a day
 * later gets 15.
 */
export const AGUINALDO_DIAS_POR_ANTIGUEDAD = [
  { desdeAños: 1, hastaAños: 3, dias: 15 },
  { desdeAños: 3, hastaAños: 10, dias: 19 },
  { desdeAños: 10, hastaAños: null, dias: 21 },
] as const;

export const AGUINALDO_PROCEDENCIA = delCodigoDeTrabajo(
  '196-202',
  'Art. 198 CT: 15 días de 1 a menos de 3 años, 19 de 3 a menos de 10, 21 desde los 10. Art. 197: el servicio se cuenta al 12 de diciembre, y sin el año completo se paga proporcional. Art. 199: la base es el salario básico a la fecha de pago. Art. 200: se paga del 12 al 20 de diciembre (en 2025 y 2026 la Asamblea lo abrió desde octubre). Art. 201: no se pierde por disciplina, inasistencias ni otra causa. Art. 202: el despido sin causa antes del 12 de diciembre da la parte proporcional.',
);

/**
 * A salary of 408.80 gives 13.63 a day, and 19 days of it are 258.97. Another divisor would change
 * the amounts the tests expect.
 */
export const AGUINALDO_DIVISOR_MENSUAL = cifra(30, {
  tipoDeActo: 'ley',
  cita: 'Art. 199 num. 1º CT: con salario por unidad de tiempo, el salario básico que se devengue a la fecha en que debe pagarse el aguinaldo. El divisor 30 es práctica, no texto legal.',
  fuente: PORTAL_DE_LA_CORTE,
  vigenteDesde: 'Código de Trabajo',
  reVerificarEn: 'con un contador salvadoreño o el MTPS: dividir entre 30 o entre los días del mes',
  pendienteDeFuente: true,
  notaPendiente:
    'El Art. 199 no fija el divisor. Se usa 30 por ser la práctica general y más favorable que 31; falta confirmarlo con un contador.',
});

export const AGUINALDO_EXENCION_PROCEDENCIA: Procedencia = {
  tipoDeActo: 'ley',
  cita: 'Art. 4 numeral 16 de la LISR (reforma 26): exento hasta dos salarios mínimos mensuales del sector comercio y servicios; el exceso se grava deduciendo esos dos salarios.',
  fuente: documento('Ley-Impuesto-sobre-la-Renta-abr2025.pdf'),
  vigenteDesde: 'compilación de abril de 2025',
  reVerificarEn: 'Art. 4 num. 16 LISR y sus reformas',
};
/**
 * In minimum monthly salaries, not dollars: 2 × 408.80 exempts 817.60, so 882.40 of an aguinaldo
 * of 1700 is taxed. In 2025 the ceiling of 1500 takes its place and 200 is taxed.
 */
export const AGUINALDO_SALARIOS_MINIMOS_EXENTOS = 2;

/** The exempt ceiling of a fiscal year that the Assembly gave one. */
export const AGUINALDO_TECHO_TRANSITORIO: Readonly<Partial<Record<number, CifraLegal>>> = {
  2025: cifra(1500, {
    tipoDeActo: 'disposicion_transitoria',
    cita: 'Disposiciones aprobadas el 15 de octubre de 2025: aguinaldo sin retención de renta hasta $1,500, con pago anticipado desde octubre.',
    fuente: PORTAL_DE_LA_ASAMBLEA,
    vigenteDesde: 'ejercicio 2025',
    reVerificarEn: 'número del decreto y su publicación en el Diario Oficial',
  }),
  2026: cifra(1500, {
    tipoDeActo: 'disposicion_transitoria',
    cita: 'Disposiciones aprobadas el 23 de septiembre de 2026: aguinaldo y compensación adicional en efectivo no gravables hasta $1,500, pagaderos del 1 de octubre al 20 de diciembre.',
    fuente: PORTAL_DE_LA_ASAMBLEA,
    vigenteDesde: 'ejercicio 2026, desde su publicación en el Diario Oficial',
    reVerificarEn: 'número del decreto y fecha de su publicación',
  }),
};

/** First month in which that year's aguinaldo may be paid. */
export const AGUINALDO_PAGO_DESDE_MES_TRANSITORIO: Readonly<Partial<Record<number, number>>> = {
  2025: 10,
  2026: 10,
};
