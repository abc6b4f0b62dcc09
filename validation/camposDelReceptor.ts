/*
 * Works out which receptor fields a draft must fill for a document type, and the reason to show
 * for each. For types other than 01 and 03 the answer comes from the official schema: its required
 * paths are collected, translated into draft fields and worded as reasons. The invoice (01) and
 * the fiscal credit (03) use reasons written by hand, and the invoice's depend on the total. In
 * the end a field is required exactly when it has a reason.
 */
import { MONTO_LEGAL_FE, nombreDeReceptorRequerido } from '@/lib/fiscal/montoLegal';
import { fichaDte } from '@/lib/fiscal/tiposDte';
import { esquemaDe } from './esquemasOficiales';

/** The receptor's fields in a draft; `client_document` stands for its NIT or its DUI. */
const CAMPOS_DEL_RECEPTOR = [
  'client_name',
  'client_tipo_documento',
  'client_document',
  'client_nrc',
  'client_cod_actividad',
  'client_desc_actividad',
  'client_departamento',
  'client_municipio',
  'client_distrito',
  'client_direccion',
  'client_email',
  'client_phone',
  'client_cod_pais',
  'client_nombre_pais',
  'client_tipo_persona',
  'client_cod_domiciliado',
  'client_tipo_establecimiento',
  'bien_titulo',
] as const;
export type CampoDelReceptor = (typeof CAMPOS_DEL_RECEPTOR)[number];

/**
 * Schema paths to draft fields; the parts of an address carry the `direccion.` prefix. Two paths
 * may share a field: `nit` and `numDocumento` both lead to `client_document`, and `complemento`
 * leads to `client_direccion` with or without the prefix.
 */
const CAMPO_DEL_ESQUEMA = new Map<string, CampoDelReceptor>([
  ['nombre', 'client_name'],
  ['tipoDocumento', 'client_tipo_documento'],
  ['numDocumento', 'client_document'],
  ['nit', 'client_document'],
  ['nrc', 'client_nrc'],
  ['codActividad', 'client_cod_actividad'],
  ['descActividad', 'client_desc_actividad'],
  ['direccion.departamento', 'client_departamento'],
  ['direccion.municipio', 'client_municipio'],
  ['direccion.distrito', 'client_distrito'],
  ['direccion.complemento', 'client_direccion'],
  ['complemento', 'client_direccion'],
  ['correo', 'client_email'],
  ['telefono', 'client_phone'],
  ['codPais', 'client_cod_pais'],
  ['nombrePais', 'client_nombre_pais'],
  ['tipoPersona', 'client_tipo_persona'],
  ['codDomiciliado', 'client_cod_domiciliado'],
  ['bienTitulo', 'bien_titulo'],
  ['tipoEstablecimiento', 'client_tipo_establecimiento'],
]);

/** The part of a schema that says what may be absent. */
interface Nodo {
  type?: string | string[];
  /**
   * Says only that the key must be present; whether its value may be null is told by the `type` of
   * its own node.
   */
  required?: string[];
  properties?: Record<string, Nodo | undefined>;
}

/**
 * Wrapping and flattening lets `type` be a string, a list or missing: "string" and undefined give
 * false, and ["string", "null"] gives true.
 */
const admiteNulo = (nodo?: Nodo): boolean => [nodo?.type].flat().includes('null');

/** Keys of the receptor that the type's official schema takes neither absent nor null. */
export function camposObligatoriosDelReceptor(
  tipoDte: string,
): { ruta: string; campo: CampoDelReceptor | null }[] {
  const receptor = (esquemaDe(tipoDte) as Nodo | null)?.properties?.receptor;
  // When the whole receptor may be null, what it requires inside binds only those who send one, so
  // nothing is mandatory.
  if (!receptor || admiteNulo(receptor)) return [];
  // An empty array drops the key. Only `direccion` is opened, one level down: `required` of nombre
  // and direccion, with departamento and complemento required inside, gives nombre,
  // direccion.departamento and direccion.complemento.
  const rutas = (receptor.required ?? []).flatMap((clave) => {
    const nodo = receptor.properties?.[clave];
    if (!nodo || admiteNulo(nodo)) return [];
    if (clave !== 'direccion') return [clave];
    return (nodo.required ?? [])
      .filter((parte) => !admiteNulo(nodo.properties?.[parte]))
      .map((parte) => `direccion.${parte}`);
  });
  // A path without a draft field stays in the list with a null `campo`, so a caller can still see
  // that the schema asks for it.
  return rutas.map((ruta) => ({ ruta, campo: CAMPO_DEL_ESQUEMA.get(ruta) ?? null }));
}

/** The same in the draft's words, each field once. A new schema version moves it by itself. */
export function pisoDeCamposRequeridos(tipoDte: string): CampoDelReceptor[] {
  const campos = camposObligatoriosDelReceptor(tipoDte).map(({ campo }) => campo);
  // The set keeps the first appearance of each field, and so the schema's order; paths with no
  // draft field drop out here.
  return [...new Set(campos)].filter((campo) => campo !== null);
}

/**
 * `reason` exists only on the required side, so check `status` before reading it.
 */
export type ReglaDeCampo = { status: 'optional' } | { status: 'required'; reason: string };

/**
 * Phrases with their article, made to follow "Hacienda exige". A field without one is worded as
 * "este dato".
 */
const ETIQUETAS: Partial<Record<CampoDelReceptor, string>> = {
  client_name: 'el nombre o razón social',
  client_tipo_documento: 'el tipo de documento de identidad',
  client_document: 'el documento de identidad',
  client_nrc: 'el NRC',
  client_cod_actividad: 'la actividad económica',
  client_desc_actividad: 'la descripción de la actividad económica',
  client_departamento: 'el departamento',
  client_municipio: 'el municipio',
  client_distrito: 'el distrito',
  client_direccion: 'la dirección',
  client_email: 'el correo electrónico',
  client_phone: 'el teléfono',
};

type Razones = Partial<Record<CampoDelReceptor, string>>;

/**
 * This table alone decides what type 03 requires: the schema is not consulted on that branch, so a
 * field that a new version makes mandatory has to be added here by hand.
 */
const RAZONES_DEL_CREDITO_FISCAL: Razones = {
  client_name: 'El Crédito Fiscal exige el nombre o razón social.',
  client_document: 'El Crédito Fiscal exige el NIT del cliente.',
  client_nrc: 'El Crédito Fiscal exige el NRC del cliente (Anexo IV, campo 41).',
  client_cod_actividad: 'Indica la actividad económica del cliente.',
  client_desc_actividad: 'Indica la actividad económica del cliente.',
  client_departamento: 'El Crédito Fiscal exige la dirección del cliente.',
  client_municipio: 'El Crédito Fiscal exige la dirección del cliente.',
  client_distrito: 'El Crédito Fiscal exige el distrito del cliente (Anexo IV, campo 49).',
  client_direccion: 'El Crédito Fiscal exige el complemento de la dirección.',
};

function razonesDeLaFactura(total: unknown): Razones {
  // Below the limit no reason is given, which leaves every field of the invoice optional.
  if (!nombreDeReceptorRequerido('01', total)) return {};
  return {
    client_name: 'Hacienda requiere el nombre del cliente.',
    client_tipo_documento: `Para ventas de $${MONTO_LEGAL_FE} o más, Hacienda exige identificar al cliente.`,
    client_document: `Para ventas de $${MONTO_LEGAL_FE} o más, agrega el documento del cliente (DUI o NIT).`,
  };
}

function razonesDelEsquema(tipoDte: string): Razones {
  const documento = fichaDte(tipoDte)?.nombres.frase ?? 'este documento';
  // The list is a new array on each call, so adding to it touches nothing shared. If the kind of
  // document is already there, the repeated key collapses in `Object.fromEntries`.
  const piso = pisoDeCamposRequeridos(tipoDte);
  // A number says nothing without the kind of document it belongs to.
  if (piso.includes('client_document')) piso.push('client_tipo_documento');
  // The name is required on this branch even when the schema does not ask for it, or when there is
  // no schema: type 99 gets this one rule. When the schema does ask, the spread replaces the short
  // reason with the fuller one, so it must come after.
  return {
    client_name: 'Hacienda requiere el nombre del receptor.',
    ...Object.fromEntries(
      piso.map((campo) => [
        campo,
        `Hacienda exige ${ETIQUETAS[campo] ?? 'este dato'} para ${documento}: su esquema oficial no lo acepta vacío.`,
      ]),
    ),
  };
}

/**
 * What each document type asks of its receptor, field by field, and why. It reads the official
 * schemas, which are heavy; `validateDraft` does without them.
 */
export function getClientFieldRules(
  tipoDte: string,
  { total }: { total?: number | null } = {},
): Record<CampoDelReceptor, ReglaDeCampo> {
  const razones =
    tipoDte === '01'
      ? razonesDeLaFactura(total)
      : tipoDte === '03'
        ? RAZONES_DEL_CREDITO_FISCAL
        : razonesDelEsquema(tipoDte);
  // Goes over the full list of fields, not over the reasons, so the result has an entry for each
  // field and callers can index it without checking.
  return Object.fromEntries(
    CAMPOS_DEL_RECEPTOR.map((campo) => {
      const reason = razones[campo];
      return [campo, reason ? { status: 'required', reason } : { status: 'optional' }];
    }),
  ) as Record<CampoDelReceptor, ReglaDeCampo>;
}
