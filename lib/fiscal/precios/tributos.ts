import { round2 } from '@/lib/utils/dinero/round2';
import { esCodigoCat015, nombreCat015, seRefleja } from '../catalogos/cat015';

export type SectorConTributos =
  'combustibles' | 'turismo' | 'armas' | 'bebidas_alcoholicas' | 'tabaco';

export interface TributoEspecifico {
  codigo: string;
  /** Dollars for each unit sold, or a fraction of the line's amount. */
  calculo: 'por_unidad' | 'fijo_por_unidad' | 'ad_valorem_precio';
  valor: number;
  unidad?: string;
  /** Outside the VAT base, and added to the operation's total; the others are only listed. */
  exentoDeIva: boolean;
  /** Sectors whose products may carry it. */
  sectores: readonly SectorConTributos[];
  fuenteTasa: string;
  nota: string;
}

/** The tributes that can be computed, with their rates. VAT is not one of them. */
export const TRIBUTOS_ESPECIFICOS: readonly TributoEspecifico[] = [
  {
    codigo: 'D1',
    calculo: 'por_unidad',
    valor: 0.2,
    unidad: 'galón',
    exentoDeIva: true,
    sectores: ['combustibles'],
    fuenteTasa: 'CAT-015: el propio nombre dice «FOVIAL ($0.20 Ctvs. por galón)».',
    nota: 'Aplica a gasolina Y diésel por igual.',
  },
  {
    codigo: 'C8',
    calculo: 'por_unidad',
    valor: 0.1,
    unidad: 'galón',
    exentoDeIva: true,
    sectores: ['combustibles'],
    fuenteTasa: 'CAT-015: el propio nombre dice «COTRANS ($0.10 Ctvs. por galón)».',
    nota: 'Aplica a gasolina Y diésel.',
  },
  {
    codigo: '59',
    calculo: 'ad_valorem_precio',
    valor: 0.05,
    exentoDeIva: true,
    sectores: ['turismo'],
    fuenteTasa: 'CAT-015: el propio nombre dice «Turismo: por alojamiento (5%)».',
    nota: 'Sólo sobre el alojamiento. Restaurante y spa no llevan esta contribución.',
  },
  {
    codigo: '71',
    calculo: 'fijo_por_unidad',
    valor: 7,
    unidad: 'salida',
    exentoDeIva: true,
    sectores: ['turismo'],
    fuenteTasa: 'CAT-015: el propio nombre dice «Turismo: salida del país por vía aérea $7.00».',
    nota: 'Por cada salida. Dos pasajeros son $14.00, no $7.00.',
  },
  {
    codigo: 'A6',
    calculo: 'ad_valorem_precio',
    valor: 0.3,
    exentoDeIva: false,
    sectores: ['armas'],
    fuenteTasa:
      'Ley de Gravámenes relacionados con el Control y Regulación de Armas de Fuego, art. 1 (30% ad-valorem). CAT-015 nombra el tributo pero NO la tasa: si el porcentaje cambia por decreto, se cambia acá y sólo acá.',
    nota: 'CAT-015 sección 2: se refleja en el CUERPO del documento, no en el resumen.',
  },
  {
    codigo: 'C5',
    calculo: 'ad_valorem_precio',
    valor: 0.08,
    exentoDeIva: false,
    sectores: ['bebidas_alcoholicas'],
    fuenteTasa: 'CAT-015: el nombre dice «…diferencial de precios de bebidas alcohólicas (8%)».',
    nota: 'Informativo (sección 3): ya viene dentro del precio, no se suma al total.',
  },
  {
    codigo: 'C6',
    calculo: 'ad_valorem_precio',
    valor: 0.39,
    exentoDeIva: false,
    sectores: ['tabaco'],
    fuenteTasa: 'CAT-015: el nombre dice «…diferencial de precios al tabaco cigarrillos (39%)».',
    nota: 'Cigarrillos. Los cigarros (puros) llevan C7, que es del 100%.',
  },
  {
    codigo: 'C7',
    calculo: 'ad_valorem_precio',
    valor: 1,
    exentoDeIva: false,
    sectores: ['tabaco'],
    fuenteTasa: 'CAT-015: el nombre dice «…diferencial de precios al tabaco cigarros (100%)».',
    nota: 'Cigarros (puros). Los cigarrillos llevan C6, que es del 39%.',
  },
];

/** A tribute on a product; its own rate, when given, replaces the table's. */
export interface SeleccionDeTributo {
  codigo: string;
  valor?: number | null;
}

export interface TributoDeLinea {
  codigo: string;
  descripcion: string;
  monto: number;
}

export interface FallaDeTributo {
  codigo: string;
  motivo: string;
}

export const getTributo = (codigo: string): TributoEspecifico | undefined =>
  TRIBUTOS_ESPECIFICOS.find((tributo) => tributo.codigo === codigo);

/** Those a product of the company's sector may carry. */
export const tributosOfrecidos = (sector: string | null | undefined): TributoEspecifico[] =>
  TRIBUTOS_ESPECIFICOS.filter(({ sectores }) => sectores.some((suyo) => suyo === sector));

export const nombreOficial = nombreCat015;

/** The official name without its parenthesis: "FOVIAL", "Turismo: por alojamiento". */
export function etiquetaCorta(codigo: string): string | null {
  const nombre = nombreOficial(codigo);
  if (nombre === null) return null;
  const parentesis = nombre.indexOf('(');
  const corta = parentesis > 0 ? nombre.slice(0, parentesis) : nombre;
  return corta.trim().replace(/[:,]$/, '') || nombre;
}

/** `base` is the line's amount after its discount: without VAT for what comes on top of the price. */
export function calcularTributo(
  { calculo, valor }: Pick<TributoEspecifico, 'calculo' | 'valor'>,
  cantidad: number,
  base: number,
): number {
  return round2((calculo === 'ad_valorem_precio' ? base : cantidad) * valor);
}

/** A line's tributes in the order of its selection, and those nobody can compute, with the reason. */
export function calcularTributosItem(
  seleccion: readonly SeleccionDeTributo[],
  cantidad: number,
  base: number,
): { tributos: TributoDeLinea[]; fallas: FallaDeTributo[] } {
  const tributos: TributoDeLinea[] = [];
  const fallas: FallaDeTributo[] = [];
  for (const { codigo, valor } of seleccion) {
    const tributo = getTributo(codigo);
    const descripcion = nombreOficial(codigo);
    if (tributo && descripcion) {
      const conTasa = { ...tributo, valor: valor ?? tributo.valor };
      tributos.push({ codigo, descripcion, monto: calcularTributo(conTasa, cantidad, base) });
    } else {
      const porque = esCodigoCat015(codigo)
        ? 'está en CAT-015 pero Quintavela todavía no sabe calcularlo'
        : 'no existe en el catálogo de tributos del Ministerio de Hacienda';
      fallas.push({ codigo, motivo: `"${codigo}" ${porque}` });
    }
  }
  return { tributos, fallas };
}

/** A document states such a tax as a line of its body, and neither on its article's nor in the summary. */
export const vaEnSuLinea = (codigo: string): boolean =>
  !!getTributo(codigo) && seRefleja(codigo, 2) && !seRefleja(codigo, 1);

/** A document only names such a tax: its total does not grow by it. */
export const vaEnElPrecio = (codigo: string): boolean => getTributo(codigo)?.exentoDeIva === false;
