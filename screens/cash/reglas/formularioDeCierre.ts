import type { DiaDeCaja } from '@/lib/caja/armarDiaDeCaja';
import { type Cierre, columnasDelDia, columnasDelReconteo } from '@/lib/caja/cierre';
import { type Conteo, contarEfectivo } from '@/lib/caja/contarEfectivo';
import { cuadreDelDia, efectivoEsperado, sonPropinas } from '@/lib/caja/cuadre';
import type { Noche } from '@/lib/caja/filasDelDia';
import { desfaseDe } from '@/lib/caja/noche';
import {
  TIPO_OE_CONTROL_INTERNO,
  TIPO_OE_FSV,
  type TipoOperacionEspecial,
} from '@/lib/fiscal/catalogos/operacionesEspeciales';
import { leerMonto } from '@/lib/utils/dinero/filtrarMonto';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import { round2 } from '@/lib/utils/dinero/round2';
import { sumarMontos } from '@/lib/utils/dinero/sumarMontos';

const VENDIDO = ['venta_gravada', 'venta_exenta', 'venta_no_sujeta'] as const;
const COBRADO = ['efectivo', 'tarjeta', 'transferencia'] as const;
const COLUMNAS = [...VENDIDO, ...COBRADO, 'fondo_inicial', 'retiros'] as const;
/** An amount, by its column. */
export type Monto = (typeof COLUMNAS)[number];

const porMonto = <V>(valorDe: (monto: Monto) => V) =>
  Object.fromEntries(COLUMNAS.map((monto) => [monto, valorDe(monto)])) as Record<Monto, V>;

/** The first and last receipt, as typed. */
export interface Numeros {
  del: string;
  al: string;
}

/** What a person has chosen and typed. */
export interface LoEscrito {
  fecha: string;
  lugar: string | null;
  tipo: TipoOperacionEspecial;
  /** Null while the numbers are those of the book. */
  aMano: Numeros | null;
  montos: Partial<Record<Monto, string>>;
  porPiezas: boolean;
  conteo: Conteo;
  totalContado: string;
  explicacion: string;
  notas: string;
}

export interface FormularioDeCierre extends LoEscrito {
  /** What stands in the amounts that nobody has touched: of the day's sales, or of the close that is edited. */
  conocidos: Partial<Record<Monto, string>>;
  /** They are those of the day's sales. */
  calculado: boolean;
  /** In cash, beside the sales. */
  propinas: number;
  /** Absent while the day could not be read. */
  noche?: Noche;
}

const numeroDe = (recibo: string | null): string =>
  (recibo?.split('-').at(-1) ?? '').replace(/^0+(?=.)/, '');

export const formularioDeCierre = (
  cierre: Cierre | undefined,
  hoy: string,
  lugar: string | null,
): LoEscrito => ({
  fecha: cierre?.fecha ?? hoy,
  // A close without place holds the sales without place: an edit must not move it to a shop.
  lugar: cierre ? cierre.location_id : lugar,
  tipo: cierre?.tipo_documento ?? TIPO_OE_FSV,
  aMano: cierre ? { del: numeroDe(cierre.doc_del), al: numeroDe(cierre.doc_al) } : null,
  montos: {},
  porPiezas: true,
  conteo: {},
  totalContado: String(cierre?.efectivo_contado ?? ''),
  explicacion: '',
  notas: cierre?.notas ?? '',
});

/**
 * What an edit starts from: the close as it was stored or, once its own day has sold or voided since, as
 * a recount would store it. `cantidad` is as old as the other figures.
 */
export function montosDelCierre(
  cierre: Cierre,
  { fecha, lugar }: LoEscrito,
  dia: DiaDeCaja | null,
): FormularioDeCierre['conocidos'] {
  const suDia = fecha === cierre.fecha && lugar === cierre.location_id ? dia : null;
  const ventas = suDia?.resumen.ventas.filter(({ monto }) => monto > 0).length;
  const alDia =
    suDia && ventas !== cierre.cantidad
      ? { ...cierre, ...columnasDelReconteo(cierre, suDia) }
      : cierre;
  return porMonto((monto) => String(alDia[monto] ?? ''));
}

/** The drawer of the day; of a close whose day could not be read, as it was stored. */
export const nocheDelCierre = (
  cierre: Cierre | undefined,
  dia: DiaDeCaja | null,
): Noche | undefined =>
  dia?.noche ??
  (cierre && {
    hasta: cierre.hasta,
    contado: true,
    despues: cierre.desfase,
    ultima: null,
    antes: 0,
  });

/**
 * A register's close is declared by what it sold. The sales that the app knows have their own
 * documents: they must not go to the authority again as tickets. Nor does a 0 of theirs say what the
 * register took.
 */
export function montosDelDia(
  dia: DiaDeCaja,
  tipo: TipoOperacionEspecial,
): FormularioDeCierre['conocidos'] {
  const deRegistradora = tipo === TIPO_OE_CONTROL_INTERNO;
  const { venta_gravada, ...montos } = columnasDelDia(dia);
  const conocidos: Partial<Record<Monto, number | null>> = deRegistradora
    ? montos
    : { venta_gravada, ...montos };
  return porMonto((monto) => {
    const conocido = conocidos[monto] ?? null;
    return conocido === null || (deRegistradora && conocido === 0) ? '' : conocido.toFixed(2);
  });
}

export const conMonto = (f: LoEscrito, monto: Monto, texto: string): LoEscrito => ({
  ...f,
  montos: { ...f.montos, [monto]: texto },
});

export const esDeRegistradora = ({ tipo }: LoEscrito): boolean => tipo === TIPO_OE_CONTROL_INTERNO;

export const textoDe = ({ montos, conocidos }: FormularioDeCierre, monto: Monto): string =>
  montos[monto] ?? conocidos[monto] ?? '';

/** `documentos` is null until both numbers make a range. A day without receipts has no numbers at all. */
export function revisarNumeros({ del, al }: Numeros) {
  const ambos = /^\d+$/.test(del) && /^\d+$/.test(al);
  const alReves = ambos && Number(al) < Number(del);
  const documentos = ambos && !alReves ? Number(al) - Number(del) + 1 : null;
  return { alReves, documentos, sirven: documentos !== null || (!del && !al) };
}

const hayTexto = (f: FormularioDeCierre, cuales: readonly Monto[]) =>
  cuales.some((monto) => textoDe(f, monto).trim());

export const dijoLoVendido = (f: FormularioDeCierre): boolean => hayTexto(f, VENDIDO);

const sumar = (cuales: readonly Monto[], textoDe: (monto: Monto) => string | undefined) =>
  sumarMontos(cuales, (monto) => leerMonto(textoDe(monto) ?? ''));

/** Null while nobody has counted. An empty drawer is counted by typing 0. */
function contadoEn({ porPiezas, conteo, totalContado }: LoEscrito): number | null {
  if (!porPiezas) return leerMonto(totalContado);
  return Object.keys(conteo).length > 0 ? contarEfectivo(conteo) : null;
}

export type Cuentas = ReturnType<typeof cuentasDe>;

/** What the typed texts come to. One that does not read as an amount counts 0. */
export function cuentasDe(f: FormularioDeCierre) {
  const montos = porMonto((monto) => leerMonto(textoDe(f, monto)) ?? 0);
  const vendido = sumar(VENDIDO, (monto) => textoDe(f, monto));
  const cobrado = sumar(COBRADO, (monto) => textoDe(f, monto));
  const conocido = sumar(VENDIDO, (monto) => f.conocidos[monto]);
  // Money whose form nobody stated is sold and stands in no field: that difference is no mistake.
  const sinCampo = conocido - sumar(COBRADO, (monto) => f.conocidos[monto]);
  const cajon = {
    fondoInicial: montos.fondo_inicial,
    efectivo: montos.efectivo,
    // What a register took was typed, and is all that came in.
    desfase: f.noche && !esDeRegistradora(f) ? desfaseDe(f.noche) : 0,
    retiros: montos.retiros,
  };
  const cuadre = cuadreDelDia({ esperado: efectivoEsperado(cajon), contado: contadoEn(f) });
  return {
    montos,
    /** Sold as the app knows it, before anybody typed. */
    conocido,
    vendido,
    cobrado,
    noCoinciden: cobrado !== vendido && round2(vendido - cobrado) !== round2(sinCampo),
    cajon,
    cuadre,
    porExplicar: !!cuadre.diferencia && !sonPropinas(cuadre, f.propinas),
  };
}

export function loQueFaltaParaCerrar(
  f: FormularioDeCierre,
  { cuadre, porExplicar }: Cuentas,
): string | null {
  if (!hayTexto(f, COBRADO)) return 'Escribe cuánto entró por cada forma de pago.';
  if (cuadre.contado === null) return 'Cuenta el cajón para cerrar.';
  if (porExplicar && !f.explicacion.trim()) return 'Explica la diferencia para cerrar.';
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
  | 'hasta'
  | 'desfase'
  | 'notas'
>;

/** What is stored. `numeros` is null for a business that issues no receipts. */
export function camposDelCierre(f: FormularioDeCierre, numeros: Numeros | null): CamposDelCierre {
  const { montos, cajon, cuadre, porExplicar } = cuentasDe(f);
  const rango = numeros?.del && numeros.al ? numeros : null;
  // An explanation that a recount has made needless is out of sight, and stays out of the note.
  const porque = porExplicar && f.explicacion.trim();
  const diferencia =
    porque && `Diferencia de caja (${formatCurrency(cuadre.diferencia ?? 0)}): ${porque}`;
  return {
    fecha: f.fecha,
    location_id: f.lugar,
    tipo_documento: rango && f.tipo,
    doc_del: rango?.del ?? null,
    doc_al: rango?.al ?? null,
    ...montos,
    efectivo_contado: cuadre.contado,
    hasta: f.noche?.hasta ?? null,
    desfase: cajon.desfase,
    notas: [diferencia, f.notas.trim()].filter(Boolean).join(' · ') || null,
  };
}
