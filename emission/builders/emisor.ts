/*
 * Turns a company's record into the issuer section of a document. The NIT is checked while the
 * section is built, so a company without one stops it with a message meant for the user, while
 * other blank numbers and codes become null. The liquidation variant calls the general one and
 * rearranges its keys.
 */
import type { IdentidadDeEmpresa } from '@/lib/fiscal/documentos/documento';
import { sinGuiones } from '@/lib/utils/texto/sinGuiones';
import { textoONull } from '@/lib/utils/texto/textoONull';
import { buildDireccion } from './direccion';

/** The schemas admit no longer trade name; it may stay empty, and a document goes out without it. */
export const nombreComercialDe = (nombre: string | null | undefined): string | null =>
  nombre && nombre.length <= 150 ? nombre : null;

function nitDelEmisor({ nit }: IdentidadDeEmpresa): string {
  const limpio = sinGuiones(nit);
  // An empty result counts as missing too, so a null NIT ends in the error below.
  if (limpio) return limpio;
  throw new Error(
    'El documento no se puede emitir sin el NIT del negocio. Complétalo en la ficha y vuelve a intentar.',
  );
}

export function buildEmisorSection(empresa: IdentidadDeEmpresa, documento?: string) {
  return {
    nit: nitDelEmisor(empresa),
    nrc: sinGuiones(empresa.nrc) || null,
    nombre: empresa.legal_name,
    codActividad: empresa.giro_code || '00000',
    descActividad: empresa.giro,
    nombreComercial: nombreComercialDe(empresa.commercial_name || empresa.legal_name),
    direccion: buildDireccion(empresa, documento),
    telefono: empresa.phone,
    correo: textoONull(empresa.email),
    codEstable: empresa.cod_establecimiento || null,
    codPuntoVenta: empresa.cod_punto_venta || null,
  };
}

/** The accounting liquidation has the address after the contact. */
export function buildEmisorSectionDCL(empresa: IdentidadDeEmpresa) {
  // Keys keep the order they are spread in, so the five named here are taken out and put back
  // after the rest.
  const { direccion, telefono, correo, codEstable, codPuntoVenta, ...quien } =
    buildEmisorSection(empresa);
  return { ...quien, telefono, correo, direccion, codEstable, codPuntoVenta };
}
