/*
 * Lists what a draft still lacks before it can be issued, each issue with its field, the wizard's
 * step and, where there is one, its legal reference. `validateDraft` looks at the name first, then
 * at the receptor rules of the type, the principal of a sale on somebody's account, the payment
 * forms and the products. Each group is a generator that yields its issues as it finds them, and
 * spreading them one after another fixes the order of the list. Nothing is changed in the draft
 * and nothing is thrown for a fault in it.
 */
import { TIPO_DOC_DUI, TIPO_DOC_NIT } from '@/lib/fiscal/catalogos/documentosDeIdentidad';
import { esFormaDePagoDelCatalogo } from '@/lib/fiscal/catalogos/formasDePago';
import { MONTO_LEGAL_FE, nombreDeReceptorRequerido } from '@/lib/fiscal/montoLegal';
import { fichaDte } from '@/lib/fiscal/tiposDte';
import { esNit, esNrc } from '@/lib/utils/texto/numerosDeHacienda';
import { sinGuiones } from '@/lib/utils/texto/sinGuiones';
import { textoONull } from '@/lib/utils/texto/textoONull';

type Texto = string | null;

/** What the rules read of a draft. */
export interface BorradorPorRevisar {
  document_type: string;
  total?: number | null;
  client_name?: Texto;
  client_tipo_documento?: Texto;
  /** The number of every identity document but the DUI. */
  client_nit?: Texto;
  client_dui?: Texto;
  client_nrc?: Texto;
  client_cod_actividad?: Texto;
  client_desc_actividad?: Texto;
  client_departamento?: Texto;
  client_municipio?: Texto;
  client_distrito?: Texto;
  client_direccion?: Texto;
  venta_tercero?: { nit?: Texto; nombre?: Texto } | null;
  payment_method?: Texto;
  pagos_divididos?: readonly { codigo?: Texto }[] | null;
  items?: readonly { description?: Texto; quantity?: unknown; price?: unknown }[] | null;
}

/** One thing that a draft still lacks. */
export interface DraftIssue {
  /**
   * A path for a product or a principal, as in "items.0.price". "client_document" is no field of
   * the draft: it stands for the number, be it in `client_nit` or in `client_dui`.
   */
  field: string;
  /** The wizard's step where it is put right. */
  step: 'cliente' | 'items';
  message: string;
  /** Where the law or the authority's schema asks for it. */
  campoRef?: string;
}

/**
 * Blank texts lack as much as null does, so " " in a field does not fill it.
 */
const falta = (valor: unknown): boolean => textoONull(valor) === null;

/**
 * The step is fixed first, which gives one maker of issues for each step. Without a reference the
 * key is left out altogether.
 */
const problema =
  (step: DraftIssue['step']) =>
  (field: string, message: string, campoRef?: string): DraftIssue =>
    campoRef ? { field, step, message, campoRef } : { field, step, message };
const delCliente = problema('cliente');
const deLosItems = problema('items');

type Identidad = Pick<BorradorPorRevisar, 'client_tipo_documento' | 'client_nit' | 'client_dui'>;

/** The DUI's check digit is no matter here: the authority does not refuse for it. */
export function hasValidDocument(draft: Identidad): boolean {
  // The type decides which field counts, and the other one is not read for a NIT or a DUI. A
  // number kept from an earlier choice therefore cannot stand in for the right one.
  switch (draft.client_tipo_documento) {
    case TIPO_DOC_NIT:
      return esNit(draft.client_nit);
    case TIPO_DOC_DUI:
      // Hyphens go first: "12345678-9" becomes nine digits and passes, "1234" does not.
      return /^[0-9]{9}$/.test(sinGuiones(draft.client_dui));
    default:
      // Also reached when no type has been chosen. Either field will do, and three characters
      // after trimming are enough, since the form of such papers is not known here.
      return (draft.client_nit || draft.client_dui || '').trim().length >= 3;
  }
}

function* facturaIdentificada(draft: BorradorPorRevisar) {
  // Below the threshold an anonymous buyer is allowed, so neither the type nor the number is asked
  // for, and what is there goes unchecked.
  if (!nombreDeReceptorRequerido(draft.document_type, draft.total)) return;
  if (falta(draft.client_tipo_documento)) {
    yield delCliente(
      'client_tipo_documento',
      `Elige el tipo de documento del cliente (venta de $${MONTO_LEGAL_FE}+).`,
      'Anexo IV, campo 38',
    );
  }
  // Not tied to the missing type above: a sale of 200 without a receptor reports both at once.
  if (!hasValidDocument(draft)) {
    yield delCliente(
      'client_document',
      `Ingresa un DUI o NIT válido del cliente para ventas de $${MONTO_LEGAL_FE} o más.`,
      'Anexo IV, campo 39',
    );
  }
}

/**
 * The order here is the order of the messages. The names carry their article because they are put
 * into a sentence.
 */
const DIRECCION = [
  ['client_departamento', 'el departamento'],
  ['client_municipio', 'el municipio'],
  ['client_distrito', 'el distrito'],
  ['client_direccion', 'la dirección'],
] as const;

/**
 * The number is always taken from `client_nit`, whatever document type the draft names. For the
 * NIT and the NRC the message tells an empty field from one with a wrong form: "" asks for the
 * number, "123" calls the NIT invalid.
 */
function* creditoFiscal(draft: BorradorPorRevisar) {
  if (!esNit(draft.client_nit)) {
    yield delCliente(
      'client_document',
      falta(draft.client_nit)
        ? 'El Crédito Fiscal exige el NIT del cliente.'
        : 'NIT inválido: debe tener 9 o 14 dígitos.',
      'Anexo IV, campo 40',
    );
  }
  if (!esNrc(draft.client_nrc)) {
    yield delCliente(
      'client_nrc',
      falta(draft.client_nrc)
        ? 'El Crédito Fiscal exige el NRC del cliente.'
        : 'NRC inválido: solo dígitos (máximo 8).',
      'Anexo IV, campo 41',
    );
  }
  // Code and description make one issue, placed at the code, even when only the description is
  // blank.
  if (falta(draft.client_cod_actividad) || falta(draft.client_desc_actividad)) {
    yield delCliente(
      'client_cod_actividad',
      'Indica la actividad económica del cliente.',
      'Anexo IV, campo 43/44',
    );
  }
  for (const [campo, nombre] of DIRECCION) {
    if (!falta(draft[campo])) continue;
    yield delCliente(
      campo,
      `El Crédito Fiscal exige ${nombre} del cliente.`,
      'Anexo IV, campos 47-50',
    );
  }
}

/**
 * Keyed by document type. A type that is not here, or none, gets the general message that asks for
 * a DUI or a NIT.
 */
const DOCUMENTO_DEL_EXCLUIDO: Partial<Record<string, string>> = {
  [TIPO_DOC_DUI]: 'El DUI del sujeto excluido debe tener 9 dígitos, sin guiones.',
  [TIPO_DOC_NIT]: 'El NIT del sujeto excluido debe tener 9 o 14 dígitos, sin guiones.',
};

function* sujetoExcluido(draft: BorradorPorRevisar) {
  // Having an NRC is the fault here, whatever its form, so it is not checked with `esNrc`. The
  // document is still examined afterwards, and both issues can appear together.
  if (!falta(draft.client_nrc)) {
    yield delCliente(
      'client_nrc',
      'Este receptor tiene NRC, así que está inscrito en IVA y NO puede ser sujeto excluido. Hacienda lo rechaza (007) señalando el número de documento, pero el problema es quién es: emitile una Factura (01) o un Crédito Fiscal (03).',
      'Art. 119 CT · Manual 700-DGII-MN-2021-26031 p.28',
    );
  }
  if (!hasValidDocument(draft)) {
    yield delCliente(
      'client_document',
      DOCUMENTO_DEL_EXCLUIDO[draft.client_tipo_documento ?? ''] ??
        'Elige el tipo de documento del sujeto excluido (DUI o NIT) y escríbelo sin guiones.',
      'fe-fse-v1.json · sujetoExcluido.numDocumento',
    );
  }
}

/**
 * Other types have no receptor rules beyond the name, and `validateDraft` takes their absence as
 * no issues.
 */
const RECEPTOR_POR_TIPO: Partial<
  Record<string, (draft: BorradorPorRevisar) => Iterable<DraftIssue>>
> = { '01': facturaIdentificada, '03': creditoFiscal, '14': sujetoExcluido };

/**
 * Without a principal there is nothing to ask. An object with blank members is a principal that
 * was begun, so both members are demanded. At most one issue comes out for each of the two fields,
 * which lets `faltasDelTercero` turn them into an object without one overwriting another.
 */
function* ventaPorOtro({ venta_tercero: tercero }: BorradorPorRevisar, emisorNit?: Texto) {
  if (!tercero) return;
  const referencia = 'Anexo II, ventaTercero';
  if (falta(tercero.nombre)) {
    yield deLosItems(
      'venta_tercero.nombre',
      'Agrega el nombre del tercero por cuya cuenta vendes.',
      referencia,
    );
  }
  // The comparison with the issuer comes only after the form has been accepted, so a blank NIT is
  // reported as lacking and never taken for the company's own. Both sides go through `sinGuiones`,
  // which makes the way they were typed irrelevant.
  if (!esNit(tercero.nit)) {
    yield deLosItems(
      'venta_tercero.nit',
      falta(tercero.nit)
        ? 'Agrega el NIT del tercero por cuya cuenta vendes.'
        : 'NIT del tercero inválido: debe tener 9 o 14 dígitos, sin guiones.',
      referencia,
    );
  } else if (sinGuiones(tercero.nit) === sinGuiones(emisorNit)) {
    yield deLosItems(
      'venta_tercero.nit',
      'El NIT del tercero no puede ser el de tu propia empresa: una venta a cuenta de terceros es siempre por cuenta de OTRO contribuyente. Hacienda la rechaza (007).',
      referencia,
    );
  }
}

function* formasDePago({ payment_method, pagos_divididos }: BorradorPorRevisar) {
  // The single form and the split ones are judged together, and the issue always points to
  // `payment_method`.
  const codigos = [payment_method, ...(pagos_divididos ?? []).map(({ codigo }) => codigo)];
  // The set works on trimmed texts, so the same wrong code in several payments is told once: "01",
  // "XX", "XX" and " " leave one issue, for "XX".
  for (const codigo of new Set(codigos.map((uno) => String(uno ?? '').trim()))) {
    // No code at all is not an issue in this check.
    if (!codigo || esFormaDePagoDelCatalogo(codigo)) continue;
    yield deLosItems(
      'payment_method',
      `Hay que volver a elegir cómo se pagó: «${codigo}» no es una forma de pago del catálogo de Hacienda.`,
      'CAT-017',
    );
  }
}

/**
 * Applies to the whole draft; `validateItem` stops a typed description at 500.
 */
const LARGO_DE_LA_DESCRIPCION = 1500;

function* articulos({ document_type, items }: BorradorPorRevisar) {
  // A type that `fichaDte` does not know is treated as one that lists products, so it is checked
  // and not passed over. Type 07 lists none and leaves here.
  if ((fichaDte(document_type)?.detalle ?? 'articulos') !== 'articulos') return;
  if (!items?.length) {
    yield deLosItems('items', 'Agrega al menos un producto o servicio.');
    // Needed for more than brevity: `items` may be null at this point, and the loop below would
    // throw on it.
    return;
  }
  for (const [i, { description, quantity, price }] of items.entries()) {
    // The field keeps the index from 0 and the message counts from 1: "items.0.price" speaks of
    // "artículo 1".
    const n = i + 1;
    if (falta(description)) {
      yield deLosItems(`items.${i}.description`, `El artículo ${n} necesita una descripción.`);
    } else if ((description ?? '').length > LARGO_DE_LA_DESCRIPCION) {
      yield deLosItems(
        `items.${i}.description`,
        `La descripción del artículo ${n} supera los ${LARGO_DE_LA_DESCRIPCION} caracteres.`,
      );
    }
    // Written as a negation to catch what is no number: null becomes 0 and undefined becomes NaN,
    // and neither is greater than 0.
    if (!(Number(quantity) > 0)) {
      yield deLosItems(
        `items.${i}.quantity`,
        `La cantidad del artículo ${n} debe ser mayor a cero.`,
      );
    }
    // Zero is allowed. A price that is absent becomes NaN, which is not below 0, and raises
    // nothing here.
    if (Number(price) < 0) {
      yield deLosItems(`items.${i}.price`, `El precio del artículo ${n} no puede ser negativo.`);
    }
  }
}

/** What the fields of a sale on somebody's account lack, each in its words. */
export const faltasDelTercero = (
  draft: BorradorPorRevisar,
  emisorNit?: Texto,
): Partial<Record<'nit' | 'nombre', string>> =>
  Object.fromEntries(
    [...ventaPorOtro(draft, emisorNit)].map(({ field, message }) => [
      field.replace('venta_tercero.', ''),
      message,
    ]),
  );

/**
 * What a document still lacks, in words that its author can act on. The order counts: the wizard
 * leads to the step of the first one.
 */
export function validateDraft(
  draft: BorradorPorRevisar,
  { emisorNit }: { emisorNit?: Texto } = {},
): DraftIssue[] {
  // Asked apart from the rules by type because it also holds for types that have none, such as 15.
  // For a Factura it depends on the total.
  const sinNombre =
    nombreDeReceptorRequerido(draft.document_type, draft.total) && falta(draft.client_name);
  // Moving a line here changes which step the wizard opens first. The buyer's issues come before
  // those of the products, in the order of the steps.
  return [
    ...(sinNombre ? [delCliente('client_name', 'Agrega el nombre del cliente.')] : []),
    ...(RECEPTOR_POR_TIPO[draft.document_type]?.(draft) ?? []),
    ...ventaPorOtro(draft, emisorNit),
    ...formasDePago(draft),
    ...articulos(draft),
  ];
}
