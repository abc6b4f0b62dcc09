import { type Opcion, opcionesPorNombre } from '../catalogos/opciones';
import territorio from '../data/territorio.json';

export interface Distrito {
  code: string;
  name: string;
}
export interface Municipio extends Distrito {
  distritos: Distrito[];
}
export interface Departamento extends Distrito {
  municipios: Municipio[];
}

type Texto = string | null | undefined;

/** Departments, their municipalities and their districts, each in the order of its code. */
export const EL_SALVADOR_TERRITORY: readonly Departamento[] = territorio;

const porNombre = <T extends Distrito>(filas: readonly T[] = [], nombre: Texto) =>
  filas.find((fila) => fila.name === nombre);
const porCodigo = <T extends Distrito>(filas: readonly T[] = [], codigo: Texto) =>
  filas.find((fila) => fila.code === codigo);

const municipiosDe = (departamento: Texto) =>
  porNombre(EL_SALVADOR_TERRITORY, departamento)?.municipios;
const distritosDe = (departamento: Texto, municipio: Texto) =>
  porNombre(municipiosDe(departamento), municipio)?.distritos;

export const getDepartmentOptions = (): Opcion[] => opcionesPorNombre(EL_SALVADOR_TERRITORY);
export const getMunicipalityOptions = (departamento: Texto): Opcion[] =>
  opcionesPorNombre(municipiosDe(departamento));
export const getDistritoOptions = (departamento: Texto, municipio: Texto): Opcion[] =>
  opcionesPorNombre(distritosDe(departamento, municipio));

/** Never empty: an unknown name gives San Salvador. To store an address use `codigosDelLugar`. */
export const getDepartmentCode = (departamento: Texto): string =>
  porNombre(EL_SALVADOR_TERRITORY, departamento)?.code ?? '06';

/** Never empty: an unknown name gives "20". To store an address use `codigosDelLugar`. */
export const getMunicipalityCode = (departamento: Texto, municipio: Texto): string =>
  porNombre(municipiosDe(departamento), municipio)?.code ?? '20';

/** Empty when unknown; without a district name, the code of a municipality's only district. */
export function getDistritoCode(departamento: Texto, municipio: Texto, distrito?: Texto): string {
  const distritos = distritosDe(departamento, municipio);
  const elegido = distrito
    ? porNombre(distritos, distrito)
    : distritos?.length === 1
      ? distritos[0]
      : undefined;
  return elegido?.code ?? '';
}

export const getDepartmentName = (codigo: string): string =>
  porCodigo(EL_SALVADOR_TERRITORY, codigo)?.name ?? codigo;

export const getMunicipalityName = (codigoDepartamento: string, codigo: string): string =>
  porCodigo(porCodigo(EL_SALVADOR_TERRITORY, codigoDepartamento)?.municipios, codigo)?.name ??
  codigo;

export const getDistritoName = (departamento: Texto, municipio: Texto, codigo: Texto): string =>
  porCodigo(distritosDe(departamento, municipio), codigo)?.name ?? '';

/**
 * The codes of an address about to be stored. Each part may come as its name or as its code;
 * what the catalogue doesn't hold is left out, never guessed.
 */
export function codigosDelLugar(
  departamento: Texto,
  municipio?: Texto,
  distrito?: Texto,
): { departamento?: string; municipio?: string; distrito?: string } {
  const buscar = <T extends Distrito>(filas: readonly T[] | undefined, valor: Texto) =>
    porNombre(filas, valor) ?? porCodigo(filas, valor);
  const d = buscar(EL_SALVADOR_TERRITORY, departamento);
  const m = buscar(d?.municipios, municipio);
  return {
    departamento: d?.code,
    municipio: m?.code,
    distrito: buscar(m?.distritos, distrito)?.code,
  };
}
