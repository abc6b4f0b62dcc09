/*
 * Turns the places kept for a company or a client into an address of territorial codes. Both paths
 * prefer a code they already have, look one up by name otherwise, and end in ternaTerritorial,
 * which gives null if one of the three is missing. For the company that null is always an error;
 * for the client the caller decides, by calling exigirDireccion or not.
 */
import type { Direccion, IdentidadDeEmpresa } from '@/lib/fiscal/documentos/documento';
import type { DTERequest } from '@/lib/fiscal/documentos/solicitud';
import {
  getDepartmentCode,
  getDistritoCode,
  getMunicipalityCode,
} from '@/lib/fiscal/territorio/territorio';

type Texto = string | null | undefined;

/** An address exists with its three codes or not at all. */
export function ternaTerritorial(
  departamento: Texto,
  municipio: Texto,
  distrito: Texto,
  complemento: Texto,
): Direccion | null {
  // Trimmed before the check, so a code of blanks counts as missing.
  const [d, m, s] = [departamento, municipio, distrito].map((codigo) => codigo?.trim());
  if (!d || !m || !s) return null;
  return {
    departamento: d,
    municipio: m,
    distrito: s,
    complemento: complemento?.trim() || 'No especificada',
  };
}

/** `quien` and `documento` with their articles: "del cliente", "El Crédito Fiscal". */
export function exigirDireccion(
  direccion: Direccion | null,
  quien: string,
  documento: string,
): Direccion {
  if (direccion) return direccion;
  throw new Error(
    `${documento} no se puede emitir sin la dirección completa ${quien}: departamento, municipio y distrito (CAT-012 / CAT-013 / CAT-008). Completala en la ficha y vuelve a intentar — mandarla vacía la rechaza Hacienda con un mensaje que no dice cuál dato faltaba.`,
  );
}

/**
 * Throws if a code is neither stored nor found by name.
 */
export function buildDireccion(empresa: IdentidadDeEmpresa, documento = 'El documento'): Direccion {
  const { department, municipality } = empresa;
  return exigirDireccion(
    ternaTerritorial(
      empresa.department_code || getDepartmentCode(department),
      empresa.municipality_code || getMunicipalityCode(department, municipality),
      empresa.distrito_code || getDistritoCode(department, municipality, empresa.distrito_name),
      empresa.address,
    ),
    'del negocio',
    documento,
  );
}

/** No place has a name of two letters. */
const esCodigo = (lugar: Texto): lugar is string => lugar?.length === 2;

export function direccionDelCliente(solicitud: DTERequest): Direccion | null {
  // Either field may hold a code or a name: '06' is used as it stands, while a longer text or null
  // goes to the lookup. The district has separate fields for code and name, and its code wins.
  const { clientDepartamento: departamento, clientMunicipio: municipio } = solicitud;
  return ternaTerritorial(
    esCodigo(departamento) ? departamento : getDepartmentCode(departamento),
    esCodigo(municipio) ? municipio : getMunicipalityCode(departamento, municipio),
    solicitud.clientDistrito ||
      getDistritoCode(departamento, municipio, solicitud.clientDistritoName),
    solicitud.clientDireccion,
  );
}
