import { round2 } from '@/lib/utils/dinero/round2';
import {
  HORA_EXTRA_RECARGO,
  HORAS_NOCTURNAS_QUE_VUELVEN_NOCTURNA_LA_JORNADA,
  JORNADA_DIURNA_HORAS_DIA,
  JORNADA_NOCTURNA_HORAS_DIA,
  NOCTURNO_DESDE_HORA,
  NOCTURNO_HASTA_HORA,
  NOCTURNO_RECARGO,
  SALARIO_MINIMO_POR_SECTOR,
  type Sector,
} from './ley/trabajo';

const HORA_MS = 3_600_000;
const CUARTO_MS = HORA_MS / 4;

type Monto = number | string | null | undefined;

export interface Marca {
  clock_in: string | null;
  /** None while the shift runs. */
  clock_out?: string | null;
}

export interface Contrato {
  pay_type?: string | null;
  hourly_rate?: Monto;
  /** Of a fortnight when the pay type is "biweekly". */
  monthly_salary?: Monto;
}

export interface Horas {
  ordinarias: number;
  /** The part of `ordinarias` worked at night. */
  ordinariasNocturnas: number;
  extra: number;
  /** The part of `extra` worked at night. */
  extraNocturnas: number;
}

/** The amount as a number; null for anything that is not above 0. */
export function positivo(monto: Monto): number | null {
  const numero = Number(monto);
  return Number.isFinite(numero) && numero > 0 ? numero : null;
}

export const cobraPorHora = (contrato: Contrato): boolean => contrato.pay_type === 'hourly';

/** What a salaried member earns in a month; 0 without a salary. */
export function sueldoMensual({ pay_type, monthly_salary }: Contrato): number {
  const sueldo = positivo(monthly_salary) ?? 0;
  return pay_type === 'biweekly' ? round2(sueldo * 2) : sueldo;
}

/** Month 1 to 12. */
export const diasDelMes = (mes: number, anio: number): number => new Date(anio, mes, 0).getDate();

/** By the device's clock, like everything in this file. */
export function esHoraNocturna(instante: Date | number | string): boolean {
  const hora = new Date(instante).getHours();
  return hora >= NOCTURNO_DESDE_HORA || hora < NOCTURNO_HASTA_HORA;
}

export const jornadaOrdinariaDelTurno = (horasNocturnas: number): number =>
  horasNocturnas > HORAS_NOCTURNAS_QUE_VUELVEN_NOCTURNA_LA_JORNADA
    ? JORNADA_NOCTURNA_HORAS_DIA
    : JORNADA_DIURNA_HORAS_DIA;

/** Not brought to cents. */
export function horaBasica(
  contrato: Contrato,
  dias: number,
  horasAlDia = JORNADA_DIURNA_HORAS_DIA,
): number | null {
  if (cobraPorHora(contrato)) return positivo(contrato.hourly_rate);
  const sueldo = positivo(contrato.monthly_salary);
  return sueldo && positivo(dias) && positivo(horasAlDia) ? sueldo / dias / horasAlDia : null;
}

/** Counted in quarter hours from the clock-in: each is night or day by its start. */
function tiempoNocturno(entrada: number, salida: number): number {
  let noche = 0;
  for (let desde = entrada; desde < salida; desde += CUARTO_MS)
    if (esHoraNocturna(desde)) noche += Math.min(CUARTO_MS, salida - desde);
  return noche;
}

/** A mark counts whole for the date of its clock-in; what a date has beyond its ordinary day is extra. */
export function repartirHoras(marcas: readonly Marca[] | null | undefined): Horas {
  const dias = new Map<string, { total: number; noche: number }>();
  for (const { clock_in, clock_out } of marcas ?? []) {
    const [entrada, salida] = [Date.parse(clock_in ?? ''), Date.parse(clock_out ?? '')];
    if (!(salida > entrada)) continue;
    const fecha = new Date(entrada).toDateString();
    const dia = dias.get(fecha) ?? { total: 0, noche: 0 };
    dia.total += salida - entrada;
    dia.noche += tiempoNocturno(entrada, salida);
    dias.set(fecha, dia);
  }
  let [ordinarias, extra, extraNocturnas, nocturnas] = [0, 0, 0, 0];
  for (const { total, noche } of dias.values()) {
    const jornada = jornadaOrdinariaDelTurno(noche / HORA_MS) * HORA_MS;
    const deMas = Math.max(0, total - jornada);
    ordinarias += total - deMas;
    extra += deMas;
    extraNocturnas += Math.min(deMas, noche);
    nocturnas += noche;
  }
  const horas = (ms: number) => round2(ms / HORA_MS);
  return {
    ordinarias: horas(ordinarias),
    ordinariasNocturnas: horas(nocturnas - extraNocturnas),
    extra: horas(extra),
    extraNocturnas: horas(extraNocturnas),
  };
}

export function pagoDeHorasExtra(
  horas: Pick<Horas, 'extra' | 'extraNocturnas'>,
  contrato: Contrato,
  dias: number,
  horasAlDia = JORNADA_DIURNA_HORAS_DIA,
): { monto: number; horaBasica: number; avisos: string[] } {
  const hora = horaBasica(contrato, dias, horasAlDia);
  if (hora === null) {
    const aviso = cobraPorHora(contrato)
      ? 'El empleado cobra por hora pero no tiene tarifa registrada: sin ella no se puede pagar su tiempo extra (Art. 141 CT).'
      : 'Sin sueldo del período no se puede calcular la hora básica del Art. 142 CT. Se registró el tiempo, pero no se paga un número inventado.';
    return { monto: 0, horaBasica: 0, avisos: [aviso] };
  }
  const deDia = Math.max(0, horas.extra - horas.extraNocturnas);
  const deNoche = Math.max(0, horas.extraNocturnas);
  const doble = 1 + HORA_EXTRA_RECARGO;
  return {
    monto: round2(deDia * hora * doble + deNoche * hora * (1 + NOCTURNO_RECARGO) * doble),
    horaBasica: round2(hora),
    avisos:
      deNoche > 0 && horasAlDia !== JORNADA_NOCTURNA_HORAS_DIA
        ? [
            'Hay horas extra nocturnas calculadas sobre la hora básica DIURNA. La jornada nocturna es de 7 horas (Art. 161), así que su hora básica es mayor: este monto es un PISO, no el exacto.',
          ]
        : [],
  };
}

export function salarioBasicoDiario(
  contrato: Contrato,
  divisor: number,
  horasAlDia = JORNADA_DIURNA_HORAS_DIA,
): number | null {
  if (cobraPorHora(contrato)) {
    const tarifa = positivo(contrato.hourly_rate);
    return tarifa && round2(tarifa * horasAlDia);
  }
  const sueldo = positivo(contrato.monthly_salary);
  return sueldo && positivo(divisor) ? round2(sueldo / divisor) : null;
}

/** Benefits are never computed on less than the sector's daily minimum. */
export function salarioDiarioDePrestaciones(diario: Monto, sector: Sector) {
  const piso: number = SALARIO_MINIMO_POR_SECTOR[sector].diario;
  const propio = positivo(diario) ?? 0;
  const pisoAplicado = propio < piso;
  return { valor: pisoAplicado ? piso : round2(propio), piso, pisoAplicado };
}
