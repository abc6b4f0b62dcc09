import type { Empresa } from '@/lib/api/filas';
import { TOPE_FSV } from '@/lib/fiscal/documentos/documentoFSV';
import type { Centavos } from '@/lib/utils/dinero/centavos';
import type { Rango } from './servidor';

/** From here on the amount takes no further digit and no chip. */
const LIMITE: Centavos = 100_000_000;

export const conDigito = (monto: Centavos, digito: number): Centavos =>
  monto < LIMITE ? monto * 10 + digito : monto;

export const conDolares = (monto: Centavos, dolares: number): Centavos =>
  monto < LIMITE ? monto + dolares * 100 : monto;

export const sinUltimoDigito = (monto: Centavos): Centavos => Math.floor(monto / 10);

export const pasaDelTope = (monto: Centavos): boolean => monto > TOPE_FSV * 100;

/** Which document the business's quick sales get. */
export interface Modo {
  rango: Rango | null;
  /** The range that numbers its simplified invoices; null when its sales get a Factura. */
  simplificadas: Rango | null;
  /** It means to issue simplified invoices, and has no number for one. */
  sinNumeros: boolean;
  deControlInterno: boolean;
}

/** `rangos` come newest first; `hoy` is El Salvador's day. */
export function modoDe(
  perfil: Empresa['fiscal_profile'],
  rangos: readonly Rango[],
  hoy: string,
): Modo {
  const conNumeros = rangos.filter(
    ({ siguiente, rango_hasta, vigencia_hasta }) =>
      siguiente <= rango_hasta && (vigencia_hasta ?? hoy) >= hoy,
  );
  const delTipo = (tipo: string) => conNumeros.find((uno) => uno.tipo_documento === tipo) ?? null;
  const simplificadas = perfil === 'simplificada' ? delTipo('02') : null;
  return {
    rango: conNumeros[0] ?? null,
    simplificadas,
    sinNumeros: perfil === 'simplificada' && !simplificadas,
    deControlInterno: perfil === 'control_interno' && !!delTipo('97'),
  };
}

export const numerosQueQuedan = ({ siguiente, rango_hasta }: Rango): number =>
  rango_hasta - siguiente + 1;

export const nombreDelDocumento = ({ simplificadas }: Modo): string =>
  simplificadas
    ? `Factura simplificada · N° ${simplificadas.siguiente}`
    : 'Factura de consumidor final';
