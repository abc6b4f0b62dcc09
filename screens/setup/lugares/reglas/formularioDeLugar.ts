/*
 * Builds the starting values of the place form and turns a filled form into the shape that
 * validation and saving work on. The form keeps department, municipality and district as names,
 * and `conCodigos` swaps them for codes at the end. The functions have no state of their own: the
 * caller passes in the other active places, against which free codes and the single main house are
 * worked out.
 */
import type { Empresa } from '@/lib/api/filas';
import { PATRON_PUNTO_VENTA, TIPO_ESTABLECIMIENTO } from '@/lib/fiscal/catalogos/establecimientos';
import {
  type FormularioDeUbicacion,
  siguienteCodigo,
  type Ubicacion,
} from '@/lib/fiscal/emisor/ubicaciones';
import { type LugarElegido, SIN_LUGAR } from '@/lib/fiscal/territorio/selectoresDeLugar';
import {
  getDepartmentCode,
  getDistritoCode,
  getMunicipalityCode,
} from '@/lib/fiscal/territorio/territorio';

const { CASA_MATRIZ, SUCURSAL } = TIPO_ESTABLECIMIENTO;

/** The form names the territory; its codes follow from the names. */
export type FormularioDeLugar = Omit<
  FormularioDeUbicacion,
  'departmentCode' | 'municipalityCode' | 'distritoCode'
> &
  LugarElegido;

export type LugarNuevo = 'sucursal' | 'casa_matriz';

export const hayCasaMatriz = (otras: readonly Ubicacion[]) =>
  otras.some(({ tipo_establecimiento }) => tipo_establecimiento === CASA_MATRIZ);

/**
 * The empty string stands for "no code left". Callers that need a value use `||`, since `??` would
 * let the empty string through.
 */
export const codigoLibre = (tipo: string, otras: readonly Ubicacion[]) =>
  siguienteCodigo(
    tipo,
    otras.map(({ cod_establecimiento }) => cod_establecimiento),
  ) ?? '';

/** What a place and its company both say of where they are. */
const dondeEsta = (fila: Ubicacion | Empresa) => ({
  direccion: fila.address ?? '',
  departamento: fila.department ?? '',
  municipio: fila.municipality ?? '',
  distrito: fila.distrito_name ?? '',
  codEstableMH: fila.cod_establecimiento_mh ?? '',
  codPuntoVentaMH: fila.cod_punto_venta_mh ?? '',
});

/** `otras`: the active places but the one being edited. */
export function formularioInicial(
  empresa: Empresa,
  otras: readonly Ubicacion[],
  editando: Ubicacion | null,
  inicial: LugarNuevo,
): FormularioDeLugar {
  // An existing place keeps its own values, even codes that a new one would not get. Only nulls
  // are filled: the kind falls back to branch and the point of sale to 'P001', while a missing
  // establishment code stays empty.
  if (editando)
    return {
      ...dondeEsta(editando),
      nombre: editando.name,
      tipo: editando.tipo_establecimiento ?? SUCURSAL,
      codEstable: editando.cod_establecimiento ?? '',
      codPuntoVenta: editando.cod_punto_venta ?? 'P001',
      telefono: editando.phone ?? '',
    };
  // When there is a main house already, the request is passed over and the form starts as a
  // branch.
  if (inicial === 'casa_matriz' && !hayCasaMatriz(otras)) {
    // The company's own codes are reused only if they have the right shape. 'M002' is kept;
    // 'S001', 'M2' or an empty value gives way to the next free code, and to 'M001' if there is
    // none.
    const [propio, punto] = [empresa.cod_establecimiento ?? '', empresa.cod_punto_venta ?? ''];
    return {
      ...dondeEsta(empresa),
      nombre: 'Casa matriz',
      tipo: CASA_MATRIZ,
      codEstable: /^M\d{3}$/.test(propio) ? propio : codigoLibre(CASA_MATRIZ, otras) || 'M001',
      codPuntoVenta: PATRON_PUNTO_VENTA.test(punto) ? punto : 'P001',
      telefono: '',
    };
  }
  return {
    ...SIN_LUGAR,
    nombre: '',
    direccion: '',
    tipo: SUCURSAL,
    codEstable: codigoLibre(SUCURSAL, otras) || 'S001',
    codPuntoVenta: 'P001',
    codEstableMH: '',
    codPuntoVentaMH: '',
    telefono: '',
  };
}

/**
 * The three names are taken out of `resto`, so they do not travel along with the codes. A
 * municipality is looked up within its department, and a district within both.
 */
export const conCodigos = ({
  departamento,
  municipio,
  distrito,
  ...resto
}: FormularioDeLugar): FormularioDeUbicacion => ({
  ...resto,
  departmentCode: getDepartmentCode(departamento),
  municipalityCode: getMunicipalityCode(departamento, municipio),
  distritoCode: getDistritoCode(departamento, municipio, distrito),
});
