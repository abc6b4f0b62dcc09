import { aCentavos, aDolares } from '@/lib/utils/dinero/centavos';
import { type TipoDte, tiposDte } from '../tiposDte';
import { netoDeBrutoEnCentavos } from './iva';

/**
 * The unit price a catalogue product takes on a line of this type. The catalogue holds VAT inside
 * the price of what is taxed; where the document adds its VAT, or sells without any, the price goes
 * in without it.
 */
export function precioDeCatalogo(tipo: TipoDte, precio: number, gravado = true): number {
  const { precio: base, cobra } = tiposDte[tipo];
  const sinIva = base === 'masIva' || (base === 'sinIva' && cobra);
  return gravado && sinIva ? aDolares(netoDeBrutoEnCentavos(aCentavos(precio))) : precio;
}
