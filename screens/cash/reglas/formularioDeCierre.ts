import type { Cierre } from '@/lib/caja/cierre';
import { type Conteo, contarEfectivo } from '@/lib/caja/contarEfectivo';
import { efectivoEsperado, evaluarCuadre } from '@/lib/caja/cuadre';
import {
  TIPO_OE_CONTROL_INTERNO,
  TIPO_OE_FSV,
  type TipoOperacionEspecial,
} from '@/lib/fiscal/catalogos/operacionesEspeciales';
import type { PropsDe } from '@/lib/navegacion';
import { leerMonto } from '@/lib/utils/dinero/filtrarMonto';
import { round2 } from '@/lib/utils/dinero/round2';

export type Parametros = NonNullable<PropsDe<'CierreDeCaja'>['route']['params']>;

/** The amounts by their columns, each with the parameter that may fill it. */
const MONTOS = {
  venta_gravada: 'prefillVentaGravada',
  venta_exenta: null,
  venta_no_sujeta: null,
  efectivo: 'prefillEfectivo',
  tarjeta: 'prefillTarjeta',
  transferencia: 'prefillTransferencia',
  fondo_inicial: 'prefillFondo',
  retiros: 'prefillRetiros',
} as const;
export type Monto = keyof typeof MONTOS;

const COLUMNAS = Object.keys(MONTOS) as Monto[];
const VENDIDO: Monto[] = ['venta_gravada', 'venta_exenta', 'venta_no_sujeta'];
const COBRADO: Monto[] = ['efectivo', 'tarjeta', 'transferencia'];

const porMonto = <V>(valorDe: (monto: Monto) => V) =>
  Object.fromEntries(COLUMNAS.map((monto) => [monto, valorDe(monto)])) as Record<Monto, V>;

/** The first and last receipt, as typed. */
export interface Numeros {
  del: string;
  al: string;
}

export interface FormularioDeCierre {
  fecha: string;
  lugar: string | null;
  tipo: TipoOperacionEspecial;
  /** Null while the numbers are those of the book. */
  aMano: Numeros | null;
  montos: Record<Monto, string>;
  /** Amounts that came calculated for the first place and day, and that nobody has touched. */
  calculados: Monto[];
  porPiezas: boolean;
  conteo: Conteo;
  totalContado: string;
  explicacion: string;
  notas: string;
}

const numeroDe = (recibo: string | null): string =>
  (recibo?.split('-').at(-1) ?? '').replace(/^0+(?=.)/, '');

export function formularioDeCierre(
  parametros: Parametros,
  hoy: string,
  lugar: string | null,
): FormularioDeCierre {
  const { editCierre: cierre } = parametros;
  const calculado = (monto: Monto) => {
    const parametro = MONTOS[monto];
    return (parametro && parametros[parametro]) || '';
  };
  return {
    fecha: cierre?.fecha ?? hoy,
    // A close without place holds the sales without place: an edit must not move it to a shop.
    lugar: cierre ? cierre.location_id : lugar,
    tipo: cierre?.tipo_documento ?? TIPO_OE_FSV,
    aMano: cierre ? { del: numeroDe(cierre.doc_del), al: numeroDe(cierre.doc_al) } : null,
    montos: porMonto((monto) => (cierre ? String(cierre[monto] ?? '') : calculado(monto))),
    calculados: cierre ? [] : COLUMNAS.filter(calculado),
    porPiezas: true,
    conteo: {},
    totalContado: String(cierre?.efectivo_contado ?? ''),
    explicacion: '',
    notas: cierre?.notas ?? '',
  };
}

export const conMonto = (
  f: FormularioDeCierre,
  monto: Monto,
  texto: string,
): FormularioDeCierre => ({
  ...f,
  montos: { ...f.montos, [monto]: texto },
  calculados: f.calculados.filter((otro) => otro !== monto),
});

/** What was calculated for one drawer and day says nothing about another. */
export function conOtraCaja(
  f: FormularioDeCierre,
  cambio: Partial<Pick<FormularioDeCierre, 'fecha' | 'lugar'>>,
): FormularioDeCierre {
  const otra = { ...f, ...cambio };
  if (otra.fecha === f.fecha && otra.lugar === f.lugar) return f;
  const montos = porMonto((monto) => (f.calculados.includes(monto) ? '' : f.montos[monto]));
  return { ...otra, montos, calculados: [] };
}

export const esDeRegistradora = ({ tipo }: FormularioDeCierre): boolean =>
  tipo === TIPO_OE_CONTROL_INTERNO;

/**
 * A register's close is declared by what it sold. The sales that came calculated have their own
 * documents: they must not go to the authority again as tickets.
 */
export const textoDe = (f: FormularioDeCierre, monto: Monto): string =>
  esDeRegistradora(f) && VENDIDO.includes(monto) && f.calculados.includes(monto)
    ? ''
    : f.montos[monto];

export const vieneCalculado = ({ calculados }: FormularioDeCierre): boolean =>
  calculados.some((monto) => VENDIDO.includes(monto) || COBRADO.includes(monto));

/** `documentos` is null until both numbers make a range. A day without receipts has no numbers at all. */
export function revisarNumeros({ del, al }: Numeros) {
  const ambos = /^\d+$/.test(del) && /^\d+$/.test(al);
  const alReves = ambos && Number(al) < Number(del);
  const documentos = ambos && !alReves ? Number(al) - Number(del) + 1 : null;
  return { alReves, documentos, sirven: documentos !== null || (!del && !al) };
}

const hayTexto = (f: FormularioDeCierre, cuales: Monto[]) =>
  cuales.some((monto) => textoDe(f, monto).trim());

export const dijoLoVendido = (f: FormularioDeCierre): boolean => hayTexto(f, VENDIDO);

export type Cuentas = ReturnType<typeof cuentasDe>;

/** What the typed texts come to. One that does not read as an amount counts 0. */
export function cuentasDe(f: FormularioDeCierre) {
  const montos = porMonto((monto) => leerMonto(textoDe(f, monto)) ?? 0);
  const sumar = (cuales: Monto[]) =>
    round2(cuales.reduce((suma, monto) => suma + montos[monto], 0));
  const cajon = {
    fondoInicial: montos.fondo_inicial,
    efectivo: montos.efectivo,
    retiros: montos.retiros,
  };
  const contado = f.porPiezas ? contarEfectivo(f.conteo) : (leerMonto(f.totalContado) ?? 0);
  const cuadre = evaluarCuadre({ esperado: efectivoEsperado(cajon), contado });
  return { montos, vendido: sumar(VENDIDO), cobrado: sumar(COBRADO), cajon, cuadre };
}

export function loQueFaltaParaCerrar(f: FormularioDeCierre, { cuadre }: Cuentas): string | null {
  if (!hayTexto(f, COBRADO)) return 'Escribe cuánto entró por cada forma de pago.';
  if (cuadre.contado <= 0) return 'Cuenta el cajón para cerrar.';
  if (cuadre.requiereExplicacion && !f.explicacion.trim())
    return 'Explica la diferencia para cerrar.';
  return null;
}

export type CamposDelCierre = Pick<
  Cierre,
  | Monto
  | 'fecha'
  | 'location_id'
  | 'tipo_documento'
  | 'doc_del'
  | 'doc_al'
  | 'efectivo_contado'
  | 'notas'
>;

/** What is stored. `numeros` is null for a business that issues no receipts. */
export function camposDelCierre(f: FormularioDeCierre, numeros: Numeros | null): CamposDelCierre {
  const { montos, cuadre } = cuentasDe(f);
  const rango = numeros?.del && numeros.al ? numeros : null;
  // An explanation that a recount has made needless is out of sight, and stays out of the note.
  const porque = cuadre.requiereExplicacion && f.explicacion.trim();
  const diferencia = porque && `Diferencia de caja ($${cuadre.diferencia.toFixed(2)}): ${porque}`;
  return {
    fecha: f.fecha,
    location_id: f.lugar,
    tipo_documento: rango && f.tipo,
    doc_del: rango?.del ?? null,
    doc_al: rango?.al ?? null,
    ...montos,
    efectivo_contado: cuadre.contado,
    notas: [diferencia, f.notas.trim()].filter(Boolean).join(' · ') || null,
  };
}
