/*
 * Holds the labour figures behind hours, overtime, holidays and benefits: minimum wages by sector,
 * limits of the working day, surcharges and fixed dates. Surcharges are fractions added to 1
 * before multiplying, and the hour limits are compared with the local clock and with hours already
 * summed. The types of the sectors come from the wage table itself, so that table decides which
 * sectors the rest of the payroll accepts.
 */
import { cifra, delCodigoDeTrabajo, documento, type Procedencia } from './procedencia';

/** As published: some daily and hourly figures have three decimals. */
export const SALARIO_MINIMO_POR_SECTOR = {
  comercioYServicios: { mensual: 408.8, diario: 13.44, porHora: 1.68 },
  industria: { mensual: 408.8, diario: 13.44, porHora: 1.68 },
  maquilaTextilYConfeccion: { mensual: 402.32, diario: 13.227, porHora: 1.653 },
  ingeniosAzucareros: { mensual: 408.8, diario: 13.44, porHora: 1.68 },
  agroindustria: { mensual: 408.8, diario: 13.44, porHora: 1.68 },
  beneficiosDeCafe: { mensual: 305.23, diario: 10.035, porHora: 1.254 },
  agropecuarioPescaYOtras: { mensual: 272.53, diario: 8.96, porHora: 1.12 },
  recoleccionCanaDeAzucar: { mensual: 305.23, diario: 10.035, porHora: 1.254 },
  recoleccionDeCafe: { mensual: 272.53, diario: 8.96, porHora: 1.12 },
} as const;
export type Sector = keyof typeof SALARIO_MINIMO_POR_SECTOR;

export const SALARIO_MINIMO_PROCEDENCIA: Procedencia = {
  tipoDeActo: 'acto_administrativo',
  cita: 'Decreto Ejecutivo N° 11 del ramo de Trabajo y Previsión Social, del 22 de mayo de 2025, Art. 2 (tabla única de tarifas por sector), reformado por el Decreto Ejecutivo N° 12 del 24 de mayo de 2025 (Diario Oficial N° 96, Tomo 447, 26 de mayo de 2025). Su Art. 14 deroga los D.E. N° 9 y 10 del 7 de julio de 2021.',
  fuente: documento('Decreto-11-Salario-Minimo-2025.pdf'),
  vigenteDesde: '1 de junio de 2025 (Art. 15)',
  reVerificarEn:
    'el Art. 159 CT y el Art. 15 del decreto mandan revisarlo, y la próxima revisión se anunció para 2028: desde entonces, consultar el portal del Ministerio de Trabajo y la base pública de jurisprudencia',
};
/**
 * Read from the table, so a new decree is entered once and the amount built on it follows.
 */
export const SALARIO_MINIMO_COMERCIO_SERVICIOS = cifra(
  SALARIO_MINIMO_POR_SECTOR.comercioYServicios.mensual,
  SALARIO_MINIMO_PROCEDENCIA,
);
/**
 * Plain text that the type checker does not follow: it has to be edited by hand if that function
 * is renamed or moved.
 */
export const PRESTACIONES_PISO_SALARIO_MINIMO_CABLEADO_EN =
  'salarioDiarioDePrestaciones, en lib/planilla/horasTrabajadas.ts';

/**
 * The night crosses midnight, so an hour belongs to it when it is 19 or later, or earlier than 6.
 * 19:00 is already night and 06:00 is already day.
 */
export const NOCTURNO_DESDE_HORA = 19;
export const NOCTURNO_HASTA_HORA = 6;
export const JORNADA_DIURNA_HORAS_DIA = 8;
export const JORNADA_NOCTURNA_HORAS_DIA = 7;
export const SEMANA_DIURNA_HORAS = 44;
export const SEMANA_NOCTURNA_HORAS = 39;
/**
 * It takes more than this: a shift from 14:00 to 23:00 has exactly 4 night hours and keeps its 8
 * ordinary ones, while a quarter of an hour more lowers them to 7.
 */
export const HORAS_NOCTURNAS_QUE_VUELVEN_NOCTURNA_LA_JORNADA = 4;
export const JORNADA_PROCEDENCIA = delCodigoDeTrabajo(
  '161-162',
  'Art. 161 CT: son diurnas las horas de 06:00 a 19:00 y nocturnas las de 19:00 a 06:00; la jornada ordinaria es de 8 horas de día y 7 de noche; con más de cuatro horas nocturnas es nocturna para su duración; la semana es de 44 horas de día y 39 de noche.',
);

/**
 * What is added to the hour, not the factor: 1 + 1 pays it double.
 */
export const HORA_EXTRA_RECARGO = 1;
/**
 * Compounds with the overtime surcharge instead of adding to it: 1.25 × 2 = 2.5, so two night
 * hours at 2.50 pay 12.50.
 */
export const NOCTURNO_RECARGO = 0.25;
export const ASUETO_RECARGO = 1;
export const NOCTURNIDAD_AFECTA_VALOR_HORA = true;
export const RECARGOS_PROCEDENCIA = delCodigoDeTrabajo(
  '161, 168, 169 y 190-192',
  'Art. 169 CT: la hora extra lleva el 100 % del salario básico por hora, salvo fuerza mayor. Art. 168: el trabajo nocturno, al menos el 25 %. Art. 161: horas nocturnas y jornadas. Art. 192: el asueto trabajado gana el salario ordinario más el 100 %, y su hora extra se calcula sobre el salario extraordinario, así que los recargos se componen.',
);

export const VACACION_DIAS = 15;
export const VACACION_RECARGO = 0.3;
export const VACACION_DIAS_MINIMOS_TRABAJADOS = 200;
export const VACACION_PROCEDENCIA = delCodigoDeTrabajo(
  '177-187',
  'Art. 177 CT: quince días con el salario ordinario más el 30 %. Art. 180: al menos 200 días trabajados en el año. Art. 187: la vacación proporcional sólo procede al terminar el contrato.',
);

/**
 * Months run from 1 to 12, while the getMonth of a Date starts at 0. Holidays whose date moves
 * each year cannot be listed this way.
 */
export const ASUETOS_NACIONALES = [
  { mes: 1, dia: 1, nombre: 'Primero de enero' },
  { mes: 5, dia: 1, nombre: 'Primero de mayo' },
  { mes: 5, dia: 10, nombre: 'Diez de mayo' },
  { mes: 6, dia: 17, nombre: 'Diecisiete de junio' },
  { mes: 8, dia: 6, nombre: 'Seis de agosto' },
  { mes: 9, dia: 15, nombre: 'Quince de septiembre' },
  { mes: 11, dia: 2, nombre: 'Dos de noviembre' },
  { mes: 12, dia: 25, nombre: 'Veinticinco de diciembre' },
] as const;
export const ASUETO_SEMANA_SANTA_ES_MOVIL = true;
