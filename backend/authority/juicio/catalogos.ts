import CATALOGOS from './catalogos.json';
import { type Json, type Objecion, objecion } from './Revision';

/**
 * The codes of all 33 catalogues, taken from the authority's own file (V 1.0 of May 2026); those of
 * municipalities and districts stand behind their department's.
 */
const codigosDe = Object.fromEntries(
  Object.entries(CATALOGOS).map(([nombre, codigos]) => [nombre, new Set(codigos.split(' '))]),
);

/** Which catalogue a field's code comes from, by the field's name or its section's and its own. */
const CATALOGO_DE: Readonly<Record<string, keyof typeof CATALOGOS>> = {
  ambiente: 'CAT-001',
  tipoDte: 'CAT-002',
  tipoDoc: 'CAT-002',
  'documentoRelacionado.tipoDocumento': 'CAT-002',
  tipoModelo: 'CAT-003',
  tipoOperacion: 'CAT-004',
  tipoContingencia: 'CAT-005',
  codigoRetencionMH: 'CAT-006',
  tipoGeneracion: 'CAT-007',
  distrito: 'CAT-008',
  tipoEstablecimiento: 'CAT-009',
  'medico.tipoServicio': 'CAT-010',
  tipoItem: 'CAT-011',
  tipoItemExpor: 'CAT-011',
  departamento: 'CAT-012',
  municipio: 'CAT-013',
  uniMedida: 'CAT-014',
  codTributo: 'CAT-015',
  tributos: 'CAT-015',
  'tributos.codigo': 'CAT-015',
  condicionOperacion: 'CAT-016',
  'pagos.codigo': 'CAT-017',
  'pagos.plazo': 'CAT-018',
  codActividad: 'CAT-019',
  codPais: 'CAT-020',
  codDocAsociado: 'CAT-021',
  tipoDocumento: 'CAT-022',
  tipoDocResponsable: 'CAT-022',
  tipDocResponsable: 'CAT-022',
  tipDocSolicita: 'CAT-022',
  'cuerpoDocumento.tipoDocumento': 'CAT-023',
  tipoAnulacion: 'CAT-024',
  bienTitulo: 'CAT-025',
  tipoDonacion: 'CAT-026',
  recintoFiscal: 'CAT-027',
  regimen: 'CAT-028',
  tipoPersona: 'CAT-029',
  modoTransp: 'CAT-030',
  codIncoterms: 'CAT-031',
  codDomiciliado: 'CAT-032',
  tipoRegimen: 'CAT-033',
};

const DEL_DEPARTAMENTO = ['municipio', 'distrito'];

function estaEnCatalogo(seccion: string, campo: string, codigo: unknown, suya: Json): boolean {
  const catalogo = CATALOGO_DE[`${seccion}.${campo}`] ?? CATALOGO_DE[campo];
  const prefijo = DEL_DEPARTAMENTO.includes(campo) ? suya.departamento : '';
  return !catalogo || codigo === null || codigosDe[catalogo]!.has(`${prefijo}${codigo}`);
}

function* revisar(registro: Json, camino: string[]): Generator<Objecion> {
  const seccion = camino.findLast((paso) => Number.isNaN(Number(paso))) ?? '';
  for (const [campo, valor] of Object.entries<Json>(registro))
    for (const uno of Array.isArray(valor) ? valor : [valor]) {
      const suyo = [...camino, campo];
      if (uno !== null && typeof uno === 'object')
        yield* revisar(uno, uno.numItem ? [...suyo, String(uno.numItem)] : suyo);
      else if (!estaEnCatalogo(seccion, campo, uno, registro))
        yield objecion(suyo.join('.'), 'NO ESTÁ EN EL CATÁLOGO');
    }
}

/** Every code of a document or an event that the authority's catalogues don't have. */
export const objecionesDeCodigo = ({ apendice: _, ...secciones }: Json): Objecion[] => [
  ...revisar(secciones, []),
];
