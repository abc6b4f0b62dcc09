/**
 * Where a tribute shows: 1 in the document's summary, 2 in its body, 3 informative, since it is
 * already inside the price.
 */
export type SeccionCat015 = 1 | 2 | 3;

/**
 * One catalogue row in named form. `secciones` can hold more than one value: 'D4' and 'D5' belong
 * both to the summary and to the body.
 */
export interface TributoOficial {
  codigo: string;
  nombre: string;
  secciones: readonly SeccionCat015[];
}

/**
 * Rows read code, sections, name, so the name comes last here although `TributoOficial` puts it
 * second. Codes must stay unique: when the map is built, a repeated code would silently replace
 * the data of the earlier row. They are text because some carry letters, such as 'A1'.
 */
const FILAS: readonly [string, readonly SeccionCat015[], string][] = [
  [
    '19',
    [3],
    'Fabricante de Bebidas Gaseosas, Isotónicas, Deportivas, Fortificantes, Energizante o Estimulante',
  ],
  ['20', [1], 'Impuesto al Valor Agregado 13%'],
  [
    '28',
    [3],
    'Importador de Bebidas Gaseosas, Isotónicas, Deportivas, Fortificantes, Energizante o Estimulante',
  ],
  ['31', [3], 'Detallistas o Expendedores de Bebidas Alcohólicas'],
  ['32', [3], 'Fabricante de Cerveza'],
  ['33', [3], 'Importador de Cerveza'],
  ['34', [3], 'Fabricante de Productos de Tabaco'],
  ['35', [3], 'Importador de Productos de Tabaco'],
  ['36', [3], 'Fabricante de Armas de Fuego, Municiones y Artículos Similares'],
  ['37', [3], 'Importador de Arma de Fuego, Munición y Artículos. Similares'],
  ['38', [3], 'Fabricante de Explosivos'],
  ['39', [3], 'Importador de Explosivos'],
  ['42', [3], 'Fabricante de Productos Pirotécnicos'],
  ['43', [3], 'Importador de Productos Pirotécnicos'],
  ['44', [3], 'Productor de Tabaco'],
  [
    '50',
    [3],
    'Distribuidor de Bebidas Gaseosas, Isotónicas, Deportivas, Fortificantes, Energizante o Estimulante',
  ],
  ['51', [3], 'Bebidas Alcohólicas'],
  ['52', [3], 'Cerveza'],
  ['53', [3], 'Productos del Tabaco'],
  ['54', [3], 'Bebidas Carbonatadas o Gaseosas Simples o Endulzadas'],
  ['55', [3], 'Otros Específicos'],
  ['57', [2], 'Impuesto industria de Cemento'],
  ['58', [3], 'Alcohol'],
  ['59', [1], 'Turismo: por alojamiento (5%)'],
  ['71', [1], 'Turismo: salida del país por vía aérea $7.00'],
  ['77', [3], 'Importador de Jugos, Néctares, Bebidas con Jugo y Refrescos'],
  ['78', [3], 'Distribuidor de Jugos, Néctares, Bebidas con Jugo y Refrescos'],
  ['79', [3], 'Sobre Llamadas Telefónicas Provenientes del Ext.'],
  ['85', [3], 'Detallista de Jugos, Néctares, Bebidas con Jugo y Refrescos'],
  ['86', [3], 'Fabricante de Preparaciones Concentradas o en Polvo para la Elaboración de Bebidas'],
  ['90', [2], 'Impuesto especial a la primera matrícula'],
  ['91', [3], 'Fabricante de Jugos, Néctares, Bebidas con Jugo y Refrescos'],
  ['92', [3], 'Importador de Preparaciones Concentradas o en Polvo para la Elaboración de Bebidas'],
  ['A1', [3], 'Específicos y Ad-Valorem'],
  [
    'A5',
    [3],
    'Bebidas Gaseosas, Isotónicas, Deportivas, Fortificantes, Energizantes o Estimulantes',
  ],
  ['A6', [2], 'Impuesto ad- valorem, armas de fuego, municiones explosivas y artículos similares'],
  ['A7', [3], 'Alcohol Etílico'],
  ['A8', [2], 'Impuesto Especial al Combustible (0%, 0.5%, 1%)'],
  ['A9', [3], 'Sacos Sintéticos'],
  ['C3', [1], 'Impuesto al Valor Agregado (exportaciones) 0%'],
  ['C5', [3], 'Impuesto ad- valorem por diferencial de precios de bebidas alcohólicas (8%)'],
  ['C6', [3], 'Impuesto ad- valorem por diferencial de precios al tabaco cigarrillos (39%)'],
  ['C7', [3], 'Impuesto ad- valorem por diferencial de precios al tabaco cigarros (100%)'],
  ['C8', [1], 'COTRANS ($0.10 Ctvs. por galón)'],
  ['D1', [1], 'FOVIAL ($0.20 Ctvs. por galón)'],
  ['D4', [1, 2], 'Otros impuestos casos especiales'],
  ['D5', [1, 2], 'Otras tasas casos especiales'],
];

/** The authority's catalogue of tributes. */
export const CAT015: ReadonlyMap<string, TributoOficial> = new Map(
  FILAS.map(([codigo, secciones, nombre]) => [codigo, { codigo, nombre, secciones }]),
);

/**
 * Follows the order of `FILAS`, since a Map yields its keys in the order of insertion. The copy is
 * made once, when the module loads.
 */
export const CODIGOS_CAT015: readonly string[] = [...CAT015.keys()];

/**
 * Takes a value of any type: the cast only satisfies the compiler, and `has` converts nothing, so
 * '20' passes while the number 20 and 'a1' do not. After a true result the caller may use the
 * value as a string.
 */
export const esCodigoCat015 = (codigo: unknown): codigo is string => CAT015.has(codigo as string);

/**
 * Null marks a code outside the catalogue, which leaves the fallback wording to the caller.
 */
export const nombreCat015 = (codigo: string): string | null => CAT015.get(codigo)?.nombre ?? null;

/**
 * An unknown code gets an empty list rather than undefined, so `seRefleja` can call `includes`
 * without a check of its own.
 */
export const seccionDe = (codigo: string): readonly SeccionCat015[] =>
  CAT015.get(codigo)?.secciones ?? [];

/**
 * 'D4' gives true for 1 and 2 and false for 3; '20' gives true for 1 alone. An unknown code is
 * false for every section, so false alone doesn't tell a tribute of another section from one that
 * isn't in the catalogue.
 */
export const seRefleja = (codigo: string, seccion: SeccionCat015): boolean =>
  seccionDe(codigo).includes(seccion);
