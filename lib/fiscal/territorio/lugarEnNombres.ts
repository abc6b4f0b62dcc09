import { getDepartmentName, getDistritoName, getMunicipalityName } from './territorio';

type Texto = string | null | undefined;

const esCodigo = (valor: string): boolean => valor.length <= 2;

/** The names of a client's place; what is no code of the catalogue shows as it is stored. */
export function lugarEnNombres(lugar: {
  department?: Texto;
  municipality?: Texto;
  distrito?: Texto;
}): { departamento: string; municipio: string; distrito: string } {
  const d = lugar.department ?? '';
  const m = lugar.municipality ?? '';
  const departamento = d && esCodigo(d) ? getDepartmentName(d) : d;
  const municipio = d && m && esCodigo(m) ? getMunicipalityName(d, m) : m;
  return {
    departamento,
    municipio,
    distrito: getDistritoName(departamento, municipio, lugar.distrito),
  };
}
