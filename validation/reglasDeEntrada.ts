/*
 * Checks what is typed about a receptor or an item and gives back a verdict with the messages of
 * each field. Small tests are built from a condition and a message, gathered into lists by field,
 * and the lists into one set of rules per document type. `validateClientInfo` picks the set and
 * runs it, `validateItem` runs three fixed lists, and both go through `observar` and `veredicto`.
 * The tests of a field all run, so one value can collect several messages, and their order in the
 * list decides which is last.
 */
import {
  TIPO_DOC_DUI,
  TIPO_DOC_NIT,
  validarDocumento,
} from '@/lib/fiscal/catalogos/documentosDeIdentidad';
import { esCorreo } from '@/lib/utils/texto/esCorreo';
import { esTelefono } from '@/lib/utils/texto/esTelefono';
import { esNrc } from '@/lib/utils/texto/numerosDeHacienda';
import { soloDigitos } from '@/lib/utils/texto/soloDigitos';

/** What the receptor step has been given. Other fields pass unread. */
export interface DatosDelReceptor {
  client_name?: string;
  /** The number of every identity document but the DUI. */
  client_nit?: string;
  client_dui?: string;
  client_nrc?: string;
  client_phone?: string;
  client_email?: string;
  client_cod_actividad?: string;
  client_desc_actividad?: string;
  client_departamento?: string;
  client_municipio?: string;
  client_direccion?: string;
  client_tipo_documento?: string;
}

export interface DatosDelItem {
  description: string;
  quantity: number;
  price: number;
}

/**
 * `path` holds one name, that of the field, in a tuple.
 */
export interface Observacion {
  path: [campo: string];
  message: string;
}

/** Every message of every field, in order: a form shows the last one of each. */
export type Veredicto = { success: true } | { success: false; error: { errors: Observacion[] } };

/** Says what is wrong with a value, if anything is. */
type Prueba<V = string> = (valor: V, receptor: DatosDelReceptor) => string | undefined;

/**
 * Turns a condition into a test: undefined when the value meets it, the message when it does not.
 * The receptor is ignored; tests that need it, like `documento`, are written apart.
 */
const exige =
  <V>(cumple: (valor: V) => boolean, mensaje: string): Prueba<V> =>
  (valor) =>
    cumple(valor) ? undefined : mensaje;
/**
 * Counts the text as typed, blanks included: three spaces meet a minimum of 3.
 */
const minimo = (largo: number, mensaje: string) =>
  exige<string>((texto) => texto.length >= largo, mensaje);
const maximo = (largo: number, mensaje: string) =>
  exige<string>((texto) => texto.length <= largo, mensaje);

/**
 * Makes a test optional: an empty text passes without being looked at. The receptor is handed on
 * because the inner test may need its document type.
 */
const siHay =
  (prueba: Prueba): Prueba =>
  (texto, receptor) =>
    texto ? prueba(texto, receptor) : undefined;
/**
 * The type is asked for at the moment of checking, so the same number is judged anew when the
 * person picks another document.
 */
const documento = (tipoDe: (receptor: DatosDelReceptor) => string): Prueba =>
  siHay((texto, receptor) => validarDocumento(tipoDe(receptor), texto, true).error);
/**
 * Left without `siHay` on purpose of use: the basic rules wrap each test to make the address
 * optional, and `contactoObligatorio` takes them bare. Bare, an empty address also fails the form
 * test.
 */
const correo = [
  exige<string>((texto) => esCorreo(texto) && texto.length >= 6, 'Formato de email inválido'),
  maximo(100, 'El correo no puede pasar de 100 caracteres'),
];
/**
 * Blanks at the ends do not count towards the 200, unlike in `maximo`.
 */
const direccion = exige<string>(
  (texto) => texto.trim().length <= 200,
  'La dirección no puede pasar de 200 caracteres',
);
/**
 * Silent on a single character, which the minimum of 2 standing before it already reports;
 * otherwise "x" would get two messages.
 */
const nrc = siHay(
  exige((texto) => texto.length < 2 || esNrc(texto), 'El NRC lleva sólo dígitos, 8 como máximo'),
);

/**
 * A field without an entry is not checked at all.
 */
type Reglas = Partial<Record<keyof DatosDelReceptor, readonly Prueba[]>>;

/**
 * The rules for types that `REGLAS_POR_TIPO` does not list, and the base that others spread. The
 * order of the keys is the order of the messages. The empty lists keep a place: a spread that
 * replaces a key leaves it where it stood, so departamento and municipio still come before
 * direccion once they are required.
 */
const clientInfoSchema: Reglas = {
  client_name: [
    minimo(3, 'El nombre debe tener al menos 3 caracteres'),
    maximo(200, 'El nombre es demasiado largo'),
  ],
  client_nit: [documento((receptor) => receptor.client_tipo_documento || TIPO_DOC_NIT)],
  client_dui: [documento(() => TIPO_DOC_DUI)],
  client_nrc: [siHay(minimo(2, 'El NRC debe tener al menos 2 caracteres')), nrc],
  client_phone: [
    siHay(exige(esTelefono, 'Formato de teléfono inválido. Debe ser 8 dígitos (ej: 7890-1234)')),
  ],
  client_email: correo.map(siHay),
  client_cod_actividad: [
    siHay(
      exige(
        (codigo) => codigo.length === 5,
        'La actividad económica debe ser un código de 5 dígitos',
      ),
    ),
  ],
  client_desc_actividad: [siHay(minimo(3, 'La descripción de la actividad es demasiado corta'))],
  client_departamento: [],
  client_municipio: [],
  client_direccion: [direccion],
};

/**
 * A key written after the spread replaces the whole list of the base and adds nothing to it. That
 * is how the NRC and the activity stop being optional here.
 */
const clientInfoCCFSchema: Reglas = {
  ...clientInfoSchema,
  client_nrc: [minimo(2, 'El NRC es obligatorio para Comprobante de Crédito Fiscal'), nrc],
  client_cod_actividad: [minimo(5, 'La actividad económica es obligatoria para CCF')],
};

/**
 * None of these is wrapped in `siHay`, so an empty telephone fails both its tests: first the
 * obligation, then the form, which is the last message. `para` is put into the sentences as it is,
 * without an article.
 */
const contactoObligatorio = (para: string): Reglas => ({
  client_phone: [
    minimo(8, `El teléfono es obligatorio para ${para}`),
    exige(esTelefono, 'Formato de teléfono inválido. Debe ser 8 dígitos'),
  ],
  client_email: [minimo(1, `El correo es obligatorio para ${para}`), ...correo],
  client_departamento: [minimo(1, `El departamento es obligatorio para ${para}`)],
  client_municipio: [minimo(1, `El municipio es obligatorio para ${para}`)],
  client_direccion: [minimo(3, `La dirección es obligatoria para ${para}`), direccion],
});

/**
 * Here the number keeps the tests of the base and gains one more, so its list is spread again by
 * hand. Only digits are counted, so hyphens do not hide a NIT of 14, and an empty number, with 0
 * digits, passes.
 */
const clientInfoFSESchema: Reglas = {
  ...clientInfoSchema,
  ...contactoObligatorio('Sujeto Excluido'),
  client_nit: [
    ...clientInfoSchema.client_nit!,
    exige(
      (numero) => soloDigitos(numero).length !== 14,
      'Hacienda ya no acepta aquí el NIT de 14 dígitos. Ingresa el DUI (9 dígitos) del sujeto excluido.',
    ),
  ],
};

/**
 * The order of the spreads counts: the contact rules must come after the base to replace its
 * optional ones.
 */
const clientInfoCRSchema: Reglas = {
  ...clientInfoSchema,
  ...contactoObligatorio('Comprobante de Retención'),
  client_cod_actividad: [
    minimo(1, 'La actividad económica es obligatoria para Comprobante de Retención'),
  ],
  client_desc_actividad: [
    minimo(1, 'La descripción de actividad es obligatoria para Comprobante de Retención'),
  ],
};

/** A buyer abroad, whose papers and telephone follow another country's forms. */
const clientInfoFEXSchema: Reglas = {
  client_name: clientInfoSchema.client_name,
  client_nit: [
    siHay(
      exige(
        (numero) => numero.length >= 3 && numero.length <= 20,
        'El documento debe tener entre 3 y 20 caracteres',
      ),
    ),
  ],
  client_email: clientInfoSchema.client_email,
  client_direccion: [direccion],
  client_desc_actividad: clientInfoSchema.client_desc_actividad,
};

/**
 * The type's code picks the rules. Adding a type here changes its messages at once; leaving it out
 * gives it the basic rules.
 */
const REGLAS_POR_TIPO = new Map([
  ['03', clientInfoCCFSchema],
  ['05', clientInfoCCFSchema],
  ['06', clientInfoCCFSchema],
  ['07', clientInfoCRSchema],
  ['08', clientInfoCCFSchema],
  ['09', clientInfoCCFSchema],
  ['11', clientInfoFEXSchema],
  ['14', clientInfoFSESchema],
]);

const DESCRIPCION = [
  minimo(3, 'La descripción debe tener al menos 3 caracteres'),
  maximo(500, 'La descripción es demasiado larga'),
];
/**
 * The comparisons are negated so that NaN, which is not greater than 0, fails the first test alone
 * and gets one message. The last one rounds to 8 decimals and compares: 0.125 comes back equal,
 * 0.123456789 comes back as 0.12345679 and is refused.
 */
const CANTIDAD = [
  exige<number>((cantidad) => cantidad > 0, 'La cantidad debe ser mayor a 0'),
  exige<number>((cantidad) => !(cantidad > 999_999), 'La cantidad es demasiado grande'),
  exige<number>(
    (cantidad) => !(cantidad > 0) || Number(cantidad.toFixed(8)) === cantidad,
    'La cantidad admite hasta 8 decimales',
  ),
];
/**
 * 999999.99 itself is allowed and 999999.991 is not. NaN is reported by the first test only, as
 * with the quantity.
 */
const PRECIO = [
  exige<number>((precio) => precio > 0, 'El precio debe ser mayor a 0'),
  exige<number>((precio) => !(precio > 999_999.99), 'El precio es demasiado grande'),
];

/**
 * Runs all the tests of one field without stopping at the first failure, and keeps their order.
 */
const observar = <V>(
  campo: string,
  valor: V,
  pruebas: readonly Prueba<V>[],
  receptor: DatosDelReceptor = {},
): Observacion[] =>
  pruebas
    .map((prueba) => prueba(valor, receptor))
    .filter((message) => message !== undefined)
    .map((message) => ({ path: [campo], message }));

const veredicto = (errors: Observacion[]): Veredicto =>
  errors.length === 0 ? { success: true } : { success: false, error: { errors } };

/** What was typed about a receptor. What the whole document needs is `validateDraft`'s matter. */
export function validateClientInfo(receptor: DatosDelReceptor, tipoDte: string): Veredicto {
  // An unknown type is no error: it gets the basic rules.
  const reglas = REGLAS_POR_TIPO.get(tipoDte) ?? clientInfoSchema;
  // The fields come from the rules and not from the receptor, so one that was never filled in is
  // checked as an empty text and an obligation on it still speaks up.
  const campos = Object.keys(reglas) as (keyof DatosDelReceptor)[];
  return veredicto(
    campos.flatMap((campo) =>
      observar(campo, receptor[campo] ?? '', reglas[campo] ?? [], receptor),
    ),
  );
}

/**
 * No test here reads a receptor, so `observar` falls back to its empty one. The messages come by
 * field: description, quantity, price.
 */
export const validateItem = ({ description, quantity, price }: DatosDelItem): Veredicto =>
  veredicto([
    ...observar('description', description, DESCRIPCION),
    ...observar('quantity', quantity, CANTIDAD),
    ...observar('price', price, PRECIO),
  ]);

/** Characters that the authority's schemas admit in the free texts. */
export const LARGOS = { observaciones: 3000, deLiquidacion: 1000, deRetencion: 1500 } as const;

/** What is said under a free text that is too long; nothing is cut off. */
export const errorDeLargo = (texto: string | null, largo: number): string | null =>
  texto && texto.length > largo
    ? `Hacienda admite hasta ${largo} caracteres: sobran ${texto.length - largo}.`
    : null;
