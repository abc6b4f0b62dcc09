import { soloDigitos } from '@/lib/utils/texto/soloDigitos';
import { nombreDte } from '../tiposDte';

/** The last four digits of a control number, which are those of its correlative. */
export const colaDelControl = (numeroControl: string | null | undefined): string =>
  soloDigitos(numeroControl).slice(-4);

/** "N.º 42", by what follows the last dash of a document's number; empty without one. */
export function correlativoEscrito(numero: string | null | undefined): string {
  const correlativo = Number(numero?.split('-').at(-1));
  return correlativo > 0 ? `N.º ${correlativo}` : '';
}

/** "Crédito fiscal …0042" */
export function tituloDelDocumento(
  tipo: string | null | undefined,
  numeroControl: string | null | undefined,
): string {
  const nombre = nombreDte(tipo, 'cliente');
  const cola = colaDelControl(numeroControl);
  return cola ? `${nombre} …${cola}` : nombre;
}
