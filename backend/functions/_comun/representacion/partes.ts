/*
 * Describes one side of a document, issuer or receiver, as a name and a list of labelled facts.
 * `parte` formats each field with the helpers above it and passes the pairs through `datos`, which
 * drops the empty ones, so one function serves parties that carry very different fields.
 */
import {
  TIPO_DOC_DUI,
  TIPO_DOC_NIT,
  TIPO_DOC_OTRO,
  TIPOS_DOCUMENTO,
} from '@/lib/fiscal/catalogos/documentosDeIdentidad';
import { TIPOS_DE_LUGAR } from '@/lib/fiscal/catalogos/establecimientos';
import { lugarEnNombres } from '@/lib/fiscal/territorio/lugarEnNombres';
import { nitConGuiones } from '@/lib/utils/texto/mascaras';
import { datos, type Registro, registro, texto } from './lectura';
import type { Parte } from './Representacion';

/**
 * A filled `nit` wins over the generic pair of type and number. A type that is unknown, or the one
 * for "other", is labelled 'Documento', and only the local types get their dashes.
 */
function identidad(quien: Registro): [string, string] {
  if (quien.nit) return ['NIT', nitConGuiones(texto(quien.nit))];
  const tipo = texto(quien.tipoDocumento);
  const numero = texto(quien.numDocumento);
  const esDeAqui = tipo === TIPO_DOC_NIT || tipo === TIPO_DOC_DUI;
  const nombre = Object.values(TIPOS_DOCUMENTO).find(
    ({ value }) => value === tipo && value !== TIPO_DOC_OTRO,
  )?.label;
  return [nombre ?? 'Documento', esDeAqui ? nitConGuiones(numero) : numero];
}

/** "1234567" as "123456-7", the way cards and signs have it. */
const nrcConGuion = (nrc: unknown): string =>
  texto(nrc)
    .replace('-', '')
    .replace(/(.+)(.)$/, '$1-$2');

function direccion(quien: Registro): string {
  const { complemento, departamento, municipio, distrito } = registro(quien.direccion);
  const lugar = lugarEnNombres({
    department: texto(departamento),
    municipality: texto(municipio),
    distrito: texto(distrito),
  });
  // The street may come inside the address or beside it, as simplified invoices pass it. A name
  // that repeats is kept once, at its first place: "Calle 1", "A", "A", "B" reads "Calle 1, A, B".
  return [complemento ?? quien.complemento, lugar.distrito, lugar.municipio, lugar.departamento]
    .map(texto)
    .filter((parte, i, partes) => parte && partes.indexOf(parte) === i)
    .join(', ');
}

const esTelefonoDeAqui = /^\d{8}$/;
/**
 * Only eight bare digits are split, 12345678 into 1234-5678; anything else stays as typed.
 */
const telefono = (valor: unknown): string =>
  esTelefonoDeAqui.test(texto(valor)) ? texto(valor).replace(/^(.{4})/, '$1-') : texto(valor);

/** Kind of place by the first letter of its code. */
export const establecimiento = ({ codEstable }: Registro): string =>
  TIPOS_DE_LUGAR.find(({ letra }) => texto(codEstable).startsWith(letra))?.nombre ?? '';

export function parte(papel: string, quien: Registro, mas: [string, string][] = []): Parte {
  const nombre = texto(quien.nombre);
  const comercial = texto(quien.nombreComercial);
  return {
    papel,
    nombre,
    datos: datos(
      ['Nombre comercial', comercial === nombre ? '' : comercial],
      identidad(quien),
      ['NRC', nrcConGuion(quien.nrc)],
      ['Actividad', texto(quien.descActividad)],
      ['Dirección', direccion(quien)],
      ['País', texto(quien.nombrePais)],
      ['Teléfono', telefono(quien.telefono)],
      ['Correo', texto(quien.correo)],
      ...mas,
    ),
  };
}
