import { codigoWasRejectReason } from '../numeracion/numeroOcupado';
import {
  CAMPOS,
  CAMPOS_DE_UNA_PARTE,
  type Paso,
  REGLA_DEL_EXCLUIDO,
  REGLAS,
  SECCIONES,
} from './camposObservados';
import type { RespuestaDelMH } from './respuestaDelMH';

/** A field that the authority objected to. */
export interface CampoObservado {
  raw: string;
  /** Its place in the document, without list indices. */
  path: string | null;
  step: Paso;
  field: string;
  /** The value itself was refused, not its form. */
  valorNoPermitido: boolean;
  hint?: string;
}

/** In the order in which they are corrected. */
const PANTALLAS = {
  emisor: 'CompanyInfo',
  certificado: 'MHCredentials',
  cliente: 'ClientInfo',
  tercero: 'AddItems',
  items: 'AddItems',
  documento: 'ClientInfo',
} as const satisfies Record<Paso, string>;

const PASOS = Object.keys(PANTALLAS) as Paso[];

/** The keys come from the authority's free text: "constructor" must find nothing. */
const de = <T>(tabla: Readonly<Record<string, T>>, clave: string): T | undefined =>
  Object.hasOwn(tabla, clave) ? tabla[clave] : undefined;

export const stepToScreen = (step: string) => de(PANTALLAS, step);

const CODIGOS_DE_VALOR = ['005', '007'];
const VALOR_NEGADO = /valor\s+no\s+(?:es\s+permitido|v[aá]lido)|no\s+es\s+de\s+los\s+permitidos/i;
const DE_QUIEN = { ventaTercero: 'del tercero', emisor: 'de tu empresa' };

function segmentosDe(texto: string): string[] {
  const requerido = /Campo\s+([a-z\d]+)\s+es\s+requerido\s+en\s+#\/([a-z\d/]*)/i.exec(texto);
  const ruta = requerido
    ? `${requerido[2]}/${requerido[1]}`
    : (/#\/([a-z\d/]+)/i.exec(texto) ?? /\[([a-z\d.]+)\]/i.exec(texto))?.[1];
  return ruta?.split(/[/.]/).filter(Boolean) ?? [];
}

function campoDe(raw: string, codigo: string, tipo: string): CampoObservado {
  const valorNoPermitido = CODIGOS_DE_VALOR.includes(codigo) || VALOR_NEGADO.test(raw);
  const segmentos = segmentosDe(raw);
  const [seccion] = segmentos;
  if (!seccion) return { raw, path: null, step: 'documento', field: 'Documento', valorNoPermitido };

  const nombrados = segmentos.filter((segmento) => !/^\d+$/.test(segmento));
  const clave = nombrados.filter((nombre) => de(CAMPOS, nombre)).at(-1) ?? '';
  const [step = 'documento', deLaSeccion] = de(SECCIONES, seccion) ?? [];
  const regla = de(REGLAS, `${seccion}/${clave}`) ?? de(REGLAS, clave);
  const esElExcluido = tipo === '14' && seccion === 'receptor' && clave === 'numDocumento';
  const delValor = esElExcluido ? REGLA_DEL_EXCLUIDO : regla?.valueRule;
  const deQuien =
    deLaSeccion && CAMPOS_DE_UNA_PARTE.includes(clave)
      ? ` ${de(DE_QUIEN, seccion) ?? 'del cliente'}`
      : '';
  return {
    raw,
    path: nombrados.join('/'),
    step,
    field: clave ? `${CAMPOS[clave]}${deQuien}` : (deLaSeccion ?? 'Documento'),
    valorNoPermitido,
    hint: (valorNoPermitido && delValor) || regla?.formatRule,
  };
}

function resumenDe(campos: CampoObservado[], porElCodigo: boolean, descripcion: string): string {
  const nombres = [
    ...new Set(campos.filter(({ step }) => step !== 'documento').map(({ field }) => field)),
  ];
  if (nombres.length > 0) {
    const cuales = nombres.length === 1 ? 'este campo' : `estos ${nombres.length} campos`;
    return `Hacienda objetó ${cuales}: ${nombres.join(', ')}.`;
  }
  if (!porElCodigo)
    return 'Hacienda no detalló el campo. Revisa los datos del documento antes de reenviar.';
  return /numeroControl/i.test(descripcion)
    ? 'Ese número de control ya lo había usado tu NIT en otro documento. La reenviamos con número y código nuevos.'
    : 'Hacienda objetó el código del documento. Se reenviará con un código nuevo.';
}

const conContenido = (textos: unknown): string[] =>
  Array.isArray(textos) ? textos.filter((texto) => typeof texto === 'string' && texto.trim()) : [];

/** What a refusal objects to, and which kind of correction it needs. Never throws. */
export function analyzeObservaciones(respuesta: RespuestaDelMH | null | undefined, tipo: string) {
  const codigo = String(respuesta?.codigoMsg ?? '').trim();
  const [descripcion = ''] = conContenido([respuesta?.descripcionMsg]);
  const observaciones = conContenido(respuesta?.observaciones);
  // Where the description names a field, it is the first objection, and the list holds only the others.
  const esLaPrimera = segmentosDe(descripcion).length > 0 && !observaciones.includes(descripcion);
  const todas =
    descripcion && (esLaPrimera || !observaciones.length)
      ? [descripcion, ...observaciones]
      : observaciones;
  const mapped = todas.map((raw) => campoDe(raw, codigo, tipo));

  const hay = (paso: Paso) => mapped.some(({ step }) => step === paso);
  const hasDataFix = hay('cliente') || hay('tercero') || hay('items');
  const needsEmisorFix = hay('emisor');
  const needsCertFix = hay('certificado');
  const porCorregir = hasDataFix || needsEmisorFix || needsCertFix;
  const isCodigoRelated =
    codigoWasRejectReason(respuesta) ||
    mapped.some(({ path }) => path?.includes('codigoGeneracion'));
  return {
    mapped,
    hasDataFix,
    needsEmisorFix,
    needsCertFix,
    isCodigoRelated,
    isOpaque: !porCorregir && !isCodigoRelated,
    canResendVerbatim: !porCorregir && isCodigoRelated,
    firstStep: PASOS.find(hay) ?? 'cliente',
    resumen: resumenDe(mapped, isCodigoRelated, descripcion),
  };
}

/** Whoever sells can look at these. The rest is the business's own. */
const DE_LA_VENTA: Partial<Record<Paso, string>> = {
  cliente: 'los datos del cliente',
  tercero: 'los datos del tercero',
  items: 'los productos',
};

/** Why a document was refused and where that is put right, for somebody with a customer waiting. */
export function rechazoEnBreve(respuesta: RespuestaDelMH, tipo: string): string {
  const { mapped, resumen, isOpaque, canResendVerbatim, needsEmisorFix, needsCertFix } =
    analyzeObservaciones(respuesta, tipo);
  if (canResendVerbatim)
    return 'Hacienda objetó el código del documento. Vuelve a enviarlo: saldrá con uno nuevo.';
  const [literal] = mapped;
  if (isOpaque && literal)
    return `Hacienda respondió: «${literal.raw.replace(/^\[\S*\]\s*/, '')}». Revisa los datos antes de reenviar.`;
  const porRevisar = PASOS.filter((paso) => mapped.some(({ step }) => step === paso))
    .map((paso) => DE_LA_VENTA[paso])
    .filter(Boolean);
  return [
    resumen,
    porRevisar.length > 0 && `Revisa ${porRevisar.join(' y ')}.`,
    (needsEmisorFix || needsCertFix) &&
      `${porRevisar.length > 0 ? 'Lo de tu empresa lo' : 'Lo'} corrige el dueño en Ajustes → Mi negocio.`,
  ]
    .filter(Boolean)
    .join(' ');
}
