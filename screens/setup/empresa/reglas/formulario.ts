import type { Empresa } from '@/lib/api/filas';
import {
  codigoDeEstablecimiento,
  TIPO_ESTABLECIMIENTO,
} from '@/lib/fiscal/catalogos/establecimientos';
import { revisarSucursal } from '@/lib/fiscal/emisor/ubicaciones';
import { codigosDelLugar } from '@/lib/fiscal/territorio/territorio';
import { soloDigitos } from '@/lib/utils/texto/soloDigitos';
import { textoONull } from '@/lib/utils/texto/textoONull';
import {
  type ClaveDeTexto,
  companySchema,
  type TextosDeEmpresa,
  validateCompanyForm,
} from './companySchema';
import { camposDeFormalidad, type Formalidad, formalidadDeEmpresa } from './formalidad';

/** Of the establishment and the point of sale: their own codes and those that the authority gave. */
export interface CodigosDeEmpresa {
  codEstablecimiento: string;
  codEstablecimientoMh: string;
  codPuntoVenta: string;
  codPuntoVentaMh: string;
}

export interface FormularioDeEmpresa extends TextosDeEmpresa, CodigosDeEmpresa {
  /** Two activities may share a name: the code tells which one was tapped. */
  giroCode: string;
  identidad: Formalidad;
  tipoEstablecimiento: string;
  logoUrl: string | null;
}
export type ClaveDelFormulario = ClaveDeTexto | keyof CodigosDeEmpresa;

interface Sugerencias {
  correo?: string;
  /** With its country code, as profiles keep it. */
  telefono?: string;
}

export function formularioDe(
  empresa: Empresa | null,
  { correo = '', telefono = '' }: Sugerencias = {},
): FormularioDeEmpresa {
  const lugar = codigosDelLugar(empresa?.department, empresa?.municipality, empresa?.distrito_name);
  // A name that the catalogue no longer holds has no code, so it is chosen anew.
  const nombre = (codigo?: string, guardado?: string | null) => (codigo && guardado) || '';
  return {
    legalName: empresa?.legal_name ?? '',
    nit: empresa?.nit ?? '',
    nrc: empresa?.nrc ?? '',
    // Stored as the legal name when it was left empty: it goes on following it.
    commercialName:
      empresa && empresa.commercial_name !== empresa.legal_name
        ? (empresa.commercial_name ?? '')
        : '',
    giro: empresa?.giro ?? '',
    giroCode: empresa?.giro_code ?? '',
    department: nombre(lugar.departamento, empresa?.department),
    municipality: nombre(lugar.municipio, empresa?.municipality),
    distrito: nombre(lugar.distrito, empresa?.distrito_name),
    address: empresa?.address ?? '',
    phone: soloDigitos(empresa?.phone) || soloDigitos(telefono).slice(3),
    email: empresa?.email || correo,
    identidad: formalidadDeEmpresa(empresa),
    tipoEstablecimiento: empresa?.tipo_establecimiento || TIPO_ESTABLECIMIENTO.CASA_MATRIZ,
    codEstablecimiento: empresa?.cod_establecimiento || 'M001',
    codEstablecimientoMh: empresa ? (empresa.cod_establecimiento_mh ?? '') : 'M001',
    codPuntoVenta: empresa?.cod_punto_venta || 'P001',
    codPuntoVentaMh: empresa ? (empresa.cod_punto_venta_mh ?? '') : 'P001',
    logoUrl: empresa?.logo_url ?? null,
  };
}

/** Whether anything would be lost with the form. */
export const tieneTextos = (datos: FormularioDeEmpresa): boolean =>
  (Object.keys(companySchema) as ClaveDeTexto[]).some((clave) => datos[clave]);

/** The logo doesn't count: a business that exists has it stored as soon as it is picked. */
export const mismosDatos = (unos: FormularioDeEmpresa, otros: FormularioDeEmpresa): boolean =>
  JSON.stringify({ ...unos, logoUrl: null }) === JSON.stringify({ ...otros, logoUrl: null });

/** The row to store. The logo is not part of it: it is uploaded on its own. */
export function filaDeEmpresa(datos: FormularioDeEmpresa): Partial<Empresa> {
  const legal_name = datos.legalName.trim();
  const { department, municipality, distrito } = datos;
  const lugar = codigosDelLugar(department, municipality, distrito);
  return {
    legal_name,
    nit: datos.nit.trim(),
    ...camposDeFormalidad(datos.identidad, datos.nrc),
    commercial_name: textoONull(datos.commercialName) ?? legal_name,
    giro: datos.giro,
    giro_code: datos.giroCode,
    department,
    municipality,
    department_code: lugar.departamento,
    municipality_code: lugar.municipio,
    distrito_name: distrito,
    distrito_code: lugar.distrito,
    address: datos.address.trim(),
    phone: datos.phone,
    email: textoONull(datos.email),
    tipo_establecimiento: datos.tipoEstablecimiento as Empresa['tipo_establecimiento'],
    cod_establecimiento: datos.codEstablecimiento,
    cod_establecimiento_mh: textoONull(datos.codEstablecimientoMh),
    cod_punto_venta: datos.codPuntoVenta,
    cod_punto_venta_mh: textoONull(datos.codPuntoVentaMh),
  };
}

const CODIGOS = {
  codEstable: 'codEstablecimiento',
  codEstableMH: 'codEstablecimientoMh',
  codPuntoVenta: 'codPuntoVenta',
  codPuntoVentaMH: 'codPuntoVentaMh',
} as const;

/** The company's main place follows the rules of all its places. */
function problemasDeCodigos(datos: FormularioDeEmpresa): [keyof CodigosDeEmpresa, string][] {
  const lugar = {
    nombre: datos.legalName,
    direccion: datos.address,
    tipo: datos.tipoEstablecimiento as Empresa['tipo_establecimiento'],
    departmentCode: '',
    municipalityCode: '',
    distritoCode: '',
    codEstable: datos.codEstablecimiento,
    codEstableMH: datos.codEstablecimientoMh,
    codPuntoVenta: datos.codPuntoVenta,
    codPuntoVentaMH: datos.codPuntoVentaMh,
    telefono: '',
  };
  return revisarSucursal(lugar, []).flatMap(({ campo, mensaje }) =>
    campo in CODIGOS ? [[CODIGOS[campo as keyof typeof CODIGOS], mensaje]] : [],
  );
}

/** Another kind of place begins with its own code; one that follows no rule is the person's to mend. */
export function conTipo(
  { tipoEstablecimiento, codEstablecimiento }: FormularioDeEmpresa,
  tipo: string,
): Partial<FormularioDeEmpresa> {
  const codigo = codigoDeEstablecimiento(tipo, 1);
  if (!codigo || tipo === tipoEstablecimiento || !/^([MSBP]|$)/.test(codEstablecimiento))
    return { tipoEstablecimiento: tipo };
  return { tipoEstablecimiento: tipo, codEstablecimiento: codigo, codEstablecimientoMh: codigo };
}

/** Everything that keeps the form from being saved, by its field. */
export const problemasDe = (
  datos: FormularioDeEmpresa,
): Partial<Record<ClaveDelFormulario, string>> => ({
  ...validateCompanyForm(datos, { informal: datos.identidad === 'informal' }).errors,
  ...Object.fromEntries(problemasDeCodigos(datos)),
});
