/**
 * Cleans and validates identity numbers by the rules of their kind, held in one table. Each
 * function first resolves the kind through `reglasDe`, strips what that kind doesn't allow and
 * then applies its limits. `validarDocumento` joins these steps and returns a verdict with Spanish
 * text for the person, and a failed DUI check digit warns without refusing.
 */
export const TIPO_DOC_NIT = '36';
export const TIPO_DOC_DUI = '13';
export const TIPO_DOC_PASAPORTE = '03';
export const TIPO_DOC_CARNET = '02';
export const TIPO_DOC_OTRO = '37';

export type TipoDocumentoIdentidad =
  | typeof TIPO_DOC_NIT
  | typeof TIPO_DOC_DUI
  | typeof TIPO_DOC_PASAPORTE
  | typeof TIPO_DOC_CARNET
  | typeof TIPO_DOC_OTRO;

export interface ReglasDeDocumento {
  value: TipoDocumentoIdentidad;
  label: string;
  /**
   * True keeps digits only; false removes just whitespace, so letters and dashes stay.
   */
  numerico: boolean;
  maxLength: number;
  /** The only lengths accepted; empty means any length up to `maxLength`. */
  longitudesValidas: readonly number[];
  placeholder: string;
  hint: string;
}

/**
 * Keyed by the union, so a kind added there won't compile until it has its rules here.
 */
export const TIPOS_DOCUMENTO: Readonly<Record<TipoDocumentoIdentidad, ReglasDeDocumento>> = {
  [TIPO_DOC_NIT]: {
    value: TIPO_DOC_NIT,
    label: 'NIT',
    numerico: true,
    maxLength: 14,
    longitudesValidas: [9, 14],
    placeholder: '06140000000000',
    hint: '9 o 14 dígitos, sin guiones.',
  },
  [TIPO_DOC_DUI]: {
    value: TIPO_DOC_DUI,
    label: 'DUI',
    numerico: true,
    maxLength: 9,
    longitudesValidas: [9],
    placeholder: '000000000',
    hint: '9 dígitos, sin guiones.',
  },
  [TIPO_DOC_PASAPORTE]: {
    value: TIPO_DOC_PASAPORTE,
    label: 'Pasaporte',
    numerico: false,
    maxLength: 20,
    longitudesValidas: [],
    placeholder: 'VI123456',
    hint: 'Número de pasaporte.',
  },
  [TIPO_DOC_CARNET]: {
    value: TIPO_DOC_CARNET,
    label: 'Carné de residente',
    numerico: false,
    maxLength: 20,
    longitudesValidas: [],
    placeholder: 'Número de carné',
    hint: 'Número de carné de residente.',
  },
  [TIPO_DOC_OTRO]: {
    value: TIPO_DOC_OTRO,
    label: 'Otro',
    numerico: false,
    maxLength: 20,
    longitudesValidas: [],
    placeholder: 'Número de documento',
    hint: 'Documento de identificación.',
  },
};

const EN_ORDEN = [
  TIPO_DOC_NIT,
  TIPO_DOC_DUI,
  TIPO_DOC_PASAPORTE,
  TIPO_DOC_CARNET,
  TIPO_DOC_OTRO,
] as const;

/**
 * `error` comes only with `valido` false, and `advertencia` only with `valido` true.
 */
export interface RevisionDeDocumento {
  /** The cleaned number, cut to the type's `maxLength`. */
  clean: string;
  valido: boolean;
  error?: string;
  /** A doubt that does not stop anybody: only the DUI's check digit raises one. */
  advertencia?: string;
}

type Texto = string | null | undefined;

/**
 * Searching the known codes before indexing means that '99', null or a property name such as
 * 'constructor' gets the rules of "Otro".
 */
const reglasDe = (tipo: Texto): ReglasDeDocumento =>
  TIPOS_DOCUMENTO[EN_ORDEN.find((t) => t === tipo) ?? TIPO_DOC_OTRO];

/**
 * Keeps the full length, which `validarDocumento` needs in order to report how many characters
 * were typed.
 */
export function limpiarSinTruncar(tipo: Texto, texto: Texto): string {
  return (texto ?? '').replace(reglasDe(tipo).numerico ? /[^0-9]/g : /\s/g, '');
}

/**
 * Cuts without notice: fifteen NIT digits become fourteen.
 */
export function limpiarDocumento(tipo: Texto, texto: Texto): string {
  return limpiarSinTruncar(tipo, texto).slice(0, reglasDe(tipo).maxLength);
}

/** Takes the nine digits alone: a DUI with its dash is stripped by the caller. */
export function duiChecksumValido(texto: Texto): boolean {
  if (!texto || !/^[0-9]{9}$/.test(texto)) return false;
  const digitos = Array.from(texto, Number);
  // The first eight digits are weighted 9 down to 2. For 12345678 that is 9+16+21+24+25+24+21+16 =
  // 156.
  const suma = digitos.slice(0, 8).reduce((total, digito, i) => total + digito * (9 - i), 0);
  // 156 leaves 6, so the check digit is 4. The outer remainder turns 10 into 0 when the sum is a
  // multiple of ten.
  return (10 - (suma % 10)) % 10 === digitos[8];
}

export function validarDocumento(
  tipo: Texto,
  texto: Texto,
  permiteVacio = false,
): RevisionDeDocumento {
  const { label, numerico, maxLength, longitudesValidas } = reglasDe(tipo);
  const entero = limpiarSinTruncar(tipo, texto);
  const clean = entero.slice(0, maxLength);
  // Counted before the cut; the length of `clean` could never exceed the maximum.
  const largo = entero.length;
  const invalido = (error: string): RevisionDeDocumento => ({ clean, valido: false, error });

  if (largo > maxLength) {
    const unidad = numerico ? 'dígitos' : 'caracteres';
    return invalido(
      `El ${label} no puede tener más de ${maxLength} ${unidad} (${largo} ingresados).`,
    );
  }
  // Must precede the check of exact lengths, which would refuse an empty NIT or DUI even where it
  // may be left out.
  if (largo === 0) return permiteVacio ? { clean, valido: true } : invalido(`Ingresa el ${label}.`);
  if (longitudesValidas.length > 0 && !longitudesValidas.includes(largo)) {
    const largos = longitudesValidas.join(' o ');
    return invalido(`El ${label} debe tener ${largos} dígitos (${largo} ingresados).`);
  }
  // `clean` has exactly nine digits by now, so a false result can only mean a wrong check digit.
  if (tipo === TIPO_DOC_DUI && !duiChecksumValido(clean)) {
    return {
      clean,
      valido: true,
      advertencia: 'Revisa el DUI: el dígito verificador no coincide.',
    };
  }
  return { clean, valido: true };
}
