import {
  letraDelTipo,
  validarCodigoEstablecimiento,
  validarPuntoDeVenta,
} from '../catalogos/establecimientos';
import { codigosDelLugar } from '../territorio/territorio';

type Texto = string | null;

/** What a company row and a place row both say about an establishment. */
export interface Establecimiento {
  tipo_establecimiento?: Texto;
  cod_establecimiento?: Texto;
  cod_punto_venta?: Texto;
  cod_establecimiento_mh?: Texto;
  cod_punto_venta_mh?: Texto;
  department_code?: Texto;
  municipality_code?: Texto;
  distrito_code?: Texto;
  department?: Texto;
  municipality?: Texto;
  distrito_name?: Texto;
  address?: Texto;
}

/** The establishment that a document declares. */
export interface IdentidadDelEmisor {
  tipoEstablecimiento: Texto;
  codEstable: Texto;
  codPuntoVenta: Texto;
  departamento: Texto;
  municipio: Texto;
  distrito: Texto;
  direccion: Texto;
  origen: 'ubicacion' | 'empresa';
}

function leer(lugar: Establecimiento, origen: IdentidadDelEmisor['origen']): IdentidadDelEmisor {
  // A row may name its territory without the codes, and a document carries codes only.
  const deLosNombres = codigosDelLugar(lugar.department, lugar.municipality);
  return {
    tipoEstablecimiento: lugar.tipo_establecimiento ?? null,
    codEstable: lugar.cod_establecimiento ?? null,
    codPuntoVenta: lugar.cod_punto_venta ?? null,
    departamento: lugar.department_code ?? deLosNombres.departamento ?? null,
    municipio: lugar.municipality_code ?? deLosNombres.municipio ?? null,
    distrito: lugar.distrito_code ?? null,
    direccion: lugar.address ?? null,
    origen,
  };
}

const estaCompleta = (identidad: IdentidadDelEmisor): boolean =>
  letraDelTipo(identidad.tipoEstablecimiento) !== null &&
  validarCodigoEstablecimiento(identidad.codEstable, identidad.tipoEstablecimiento).ok &&
  validarPuntoDeVenta(identidad.codPuntoVenta).ok &&
  Boolean(
    identidad.direccion && identidad.departamento && identidad.municipio && identidad.distrito,
  );

/** The place's own identity when it is complete, else the company's. */
export function identidadDelEmisor(
  empresa: Establecimiento,
  ubicacion: Establecimiento | null | undefined,
): IdentidadDelEmisor {
  const propia = ubicacion && leer(ubicacion, 'ubicacion');
  return propia && estaCompleta(propia) ? propia : leer(empresa, 'empresa');
}

/** The company as a document from this place states it. Neither argument is changed. */
export function empresaConIdentidad<E extends Establecimiento>(
  empresa: E,
  ubicacion: Establecimiento | null | undefined,
): E {
  const identidad = identidadDelEmisor(empresa, ubicacion);
  if (!ubicacion || identidad.origen === 'empresa') return empresa;
  return {
    ...empresa,
    tipo_establecimiento: identidad.tipoEstablecimiento,
    cod_establecimiento: identidad.codEstable,
    cod_punto_venta: identidad.codPuntoVenta,
    // A place that the authority gave no codes numbers its documents with its own.
    cod_establecimiento_mh: ubicacion.cod_establecimiento_mh ?? identidad.codEstable,
    cod_punto_venta_mh: ubicacion.cod_punto_venta_mh ?? identidad.codPuntoVenta,
    department_code: identidad.departamento,
    municipality_code: identidad.municipio,
    distrito_code: identidad.distrito,
    department: ubicacion.department ?? empresa.department,
    municipality: ubicacion.municipality ?? empresa.municipality,
    distrito_name: ubicacion.distrito_name ?? empresa.distrito_name,
    address: identidad.direccion,
  };
}
