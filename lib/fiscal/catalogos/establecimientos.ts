/*
 * Ties each kind of establishment to the letter that opens its code, and builds and checks codes
 * on that basis. `TIPOS_DE_LUGAR` is the shared table behind the picker options, the lookups by
 * kind and the comparison of letter and kind. The validators return a verdict with a message for
 * the person instead of throwing.
 */
import type { Opcion } from './opciones';

/** The authority's establishment kinds (CAT-009). */
export const TIPO_ESTABLECIMIENTO = {
  SUCURSAL: '01',
  CASA_MATRIZ: '02',
  BODEGA: '04',
  PATIO: '07',
} as const;
export type TipoEstablecimiento = (typeof TIPO_ESTABLECIMIENTO)[keyof typeof TIPO_ESTABLECIMIENTO];

export interface TipoDeLugar {
  tipo: TipoEstablecimiento;
  /** First letter of the establishment code: it tells the authority what the place is. */
  letra: 'M' | 'S' | 'B' | 'P';
  nombre: string;
  descripcion: string;
}

/**
 * The order here is the order of the picker options. Letters must stay unique, because validation
 * finds the kind by its letter.
 */
export const TIPOS_DE_LUGAR: readonly TipoDeLugar[] = [
  {
    tipo: '02',
    letra: 'M',
    nombre: 'Casa matriz',
    descripcion: 'El local principal de tu negocio.',
  },
  {
    tipo: '01',
    letra: 'S',
    nombre: 'Sucursal',
    descripcion: 'Otro local donde también vendes.',
  },
  {
    tipo: '04',
    letra: 'B',
    nombre: 'Bodega',
    descripcion: 'Donde guardás mercadería y también despachás.',
  },
  { tipo: '07', letra: 'P', nombre: 'Patio', descripcion: 'Un predio o patio donde vendes.' },
];

/** The authority's own labels. */
export const TIPO_ESTABLECIMIENTO_LABELS: Readonly<Record<TipoEstablecimiento, string>> = {
  '01': 'Sucursal',
  '02': 'Casa Matriz',
  '04': 'Bodega',
  '07': 'Patio',
};

/**
 * Labels come from the authority's wording, not from `nombre`: 'Casa Matriz' rather than 'Casa
 * matriz'.
 */
export const TIPO_ESTABLECIMIENTO_OPCIONES: readonly Opcion[] = TIPOS_DE_LUGAR.map(({ tipo }) => ({
  value: tipo,
  label: TIPO_ESTABLECIMIENTO_LABELS[tipo],
}));

/**
 * P opens both a Patio and a point of sale, so 'P001' satisfies both patterns; the shape alone
 * doesn't tell which one is meant.
 */
export const PATRON_ESTABLECIMIENTO = /^[MSBP][0-9]{3}$/;
export const PATRON_PUNTO_VENTA = /^P[0-9]{3}$/;

export interface VeredictoDeCodigo {
  ok: boolean;
  /** Empty when the code is good. */
  motivo: string;
}

/**
 * One object shared by all good verdicts, so callers must not change it.
 */
const BIEN: VeredictoDeCodigo = { ok: true, motivo: '' };
const mal = (motivo: string): VeredictoDeCodigo => ({ ok: false, motivo });
/**
 * The type check matters because `test` turns its argument into text.
 */
const cumple = (patron: RegExp, valor: unknown) => typeof valor === 'string' && patron.test(valor);

const lugarDe = (tipo: unknown) => TIPOS_DE_LUGAR.find((lugar) => lugar.tipo === tipo);

export const letraDelTipo = (tipo: unknown): TipoDeLugar['letra'] | null =>
  lugarDe(tipo)?.letra ?? null;
/**
 * Unlike `letraDelTipo`, an unknown kind still gets a word that can be shown.
 */
export const nombreDelTipo = (tipo: unknown): string => lugarDe(tipo)?.nombre ?? 'Ubicación';

/**
 * Kind '02' with 7 gives 'M007'. Zero, fractions, numbers above 999 and unknown kinds give null;
 * 1000 would need a fourth digit, which the pattern refuses.
 */
export function codigoDeEstablecimiento(tipo: unknown, numero: number): string | null {
  const letra = letraDelTipo(tipo);
  return letra && Number.isInteger(numero) && numero >= 1 && numero <= 999
    ? letra + String(numero).padStart(3, '0')
    : null;
}

/** Takes the code as it is stored: nothing is trimmed nor turned to capitals. */
export function validarCodigoEstablecimiento(
  codigo: string | null | undefined,
  tipo?: string | null,
): VeredictoDeCodigo {
  if (!codigo || !cumple(PATRON_ESTABLECIMIENTO, codigo)) {
    return mal(
      `«${codigo ?? ''}» no es un código de establecimiento válido. Tiene que ser una letra (M casa matriz, S sucursal, B bodega, P patio) seguida de tres dígitos — por ejemplo M001.`,
    );
  }
  // Without a kind only the shape is checked.
  if (!tipo) return BIEN;
  const lugar = lugarDe(tipo);
  if (!lugar) {
    return mal(`El tipo de establecimiento «${tipo}» no está en el catálogo del MH (CAT-009).`);
  }
  // Finds the kind that the letter declares. Both lookups return elements of the same array, so
  // comparing references is enough: 'S001' registered as '02' finds Sucursal against Casa matriz
  // and is refused.
  const declarado = TIPOS_DE_LUGAR.find(({ letra }) => codigo.startsWith(letra));
  if (!declarado || declarado === lugar) return BIEN;
  return mal(
    `El código «${codigo}» empieza con «${declarado.letra}», que ante Hacienda significa ${TIPO_ESTABLECIMIENTO_LABELS[declarado.tipo]}, pero este establecimiento está registrado como ${TIPO_ESTABLECIMIENTO_LABELS[lugar.tipo]}. Cada documento que salga de acá declararía el lugar equivocado. Debería empezar con «${lugar.letra}».`,
  );
}

export function validarPuntoDeVenta(codigo: string | null | undefined): VeredictoDeCodigo {
  if (cumple(PATRON_PUNTO_VENTA, codigo)) return BIEN;
  return mal(
    `«${codigo ?? ''}» no es un punto de venta válido. Tiene que ser la letra P seguida de tres dígitos — por ejemplo P001.`,
  );
}
