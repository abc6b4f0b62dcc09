/*
 * Holds the withholding tables of the income tax and the figures of the salaried worker's
 * deduction. One builder makes each table from its three limits and three fixed fees, so all have
 * the same four brackets and rates. The tax of a base is the fixed fee of its bracket plus the
 * rate on what exceeds `excesoSobre`.
 */
import { cifra, documento, type Procedencia } from './procedencia';

export interface Tramo {
  /** Inclusive; null in the last bracket. */
  readonly hasta: number | null;
  readonly tasa: number;
  readonly excesoSobre: number;
  readonly cuotaFija: number;
}
export type TablaDeRetencion = readonly [Tramo, Tramo, Tramo, Tramo];

type Tres = readonly [number, number, number];

/** Every table has an exempt bracket and three at 10, 20 and 30 %. */
const tabla = ([a, b, c]: Tres, cuotas: Tres): TablaDeRetencion => [
  { hasta: a, tasa: 0, excesoSobre: 0, cuotaFija: 0 },
  { hasta: b, tasa: 0.1, excesoSobre: a, cuotaFija: cuotas[0] },
  { hasta: c, tasa: 0.2, excesoSobre: b, cuotaFija: cuotas[1] },
  { hasta: null, tasa: 0.3, excesoSobre: c, cuotaFija: cuotas[2] },
];

/**
 * The fees are given, not computed from the bracket before: at 895.24 the second bracket reaches
 * 17.67 + 34.52 = 52.19, and the third starts at 60.
 */
export const ISR_TRAMOS_MENSUAL = tabla([550, 895.24, 2038.1], [17.67, 60, 288.57]);
export const ISR_TRAMOS_QUINCENAL = tabla([275, 447.62, 1019.05], [8.83, 30, 144.28]);
export const ISR_TRAMOS_SEMANAL = tabla([137.5, 223.81, 509.52], [4.42, 15, 72.14]);
/**
 * Applied to accumulated pay. On 4000 the tax is 106.20 + 70.00; less 80.00 of deduction and 50.00
 * already withheld, 46.20 remains.
 */
export const ISR_TRAMOS_RECALCULO_JUNIO = tabla([3300, 5371.44, 12228.6], [106.2, 360, 1731.42]);
export const ISR_TRAMOS_RECALCULO_DICIEMBRE = tabla(
  [6600, 10742.86, 24457.14],
  [212.12, 720, 3462.86],
);

export const ISR_PROCEDENCIA: Procedencia = {
  tipoDeActo: 'acto_administrativo',
  cita: 'Decreto Ejecutivo No. 10 del 30 de abril de 2025, «TABLAS DE RETENCIÓN DEL IMPUESTO SOBRE LA RENTA», art. 1 literal a), que sustituye al D.E. No. 95 del 18 de diciembre de 2015. La base exenta de $550.00 al mes viene de la reforma del art. 37 LISR por el D.L. No. 293 del 30 de abril de 2025.',
  fuente: documento('ISR_TABLAS_RETENCION_2025.md'),
  vigenteDesde: '2025-04-30',
  reVerificarEn:
    'portal del Ministerio de Hacienda (normativa, decretos): que el decreto No. 10 siga vigente',
};

const DEDUCCION: Procedencia = {
  ...ISR_PROCEDENCIA,
  tipoDeActo: 'ley',
  cita: 'Art. 29 numeral 7), inciso primero, de la LISR, al que remite el literal e) del D.E. No. 10 del 30 de abril de 2025.',
  reVerificarEn: 'Art. 29 num. 7) LISR y el decreto de tablas vigente',
};
/**
 * Spread over the periods of the year and multiplied by the bracket's rate: 133.33 a month at 10 %
 * takes 13.33 off the tax.
 */
export const DEDUCCION_ASALARIADO_ANUAL = cifra(1600, DEDUCCION);
/**
 * A month's share is 758.33. One cent more loses the deduction, and the tax goes from 25.17 to
 * 38.50.
 */
export const DEDUCCION_ASALARIADO_TECHO_ANUAL = cifra(9100, DEDUCCION);

/** 48 weeks, not 52: the weekly table is the monthly one divided by four. */
export const PERIODOS_POR_AÑO = { mensual: 12, quincenal: 24, semanal: 48 } as const;
/**
 * Taken from the keys above, so a new period has to be added there with its count.
 */
export type Periodicidad = keyof typeof PERIODOS_POR_AÑO;

export const ISR_BASE_RESTA_SEGURIDAD_SOCIAL = true;

export const EXTRAORDINARIA_PROCEDENCIA: Procedencia = {
  ...ISR_PROCEDENCIA,
  cita: 'D.E. No. 10 del 30 de abril de 2025, art. 1 literal g), «Remuneraciones pagaderas por día o períodos especiales».',
  reVerificarEn: 'literal g) del decreto de tablas vigente',
};
export const EXTRAORDINARIA_PERIODO_POR_DEFECTO: Periodicidad = 'mensual';
