import { TIPO_OE_FSV } from '../fiscal/catalogos/operacionesEspeciales';
import { type Declaracion, type ItemEOE, numeroDelTiquete } from './declaracion';

const deCuando = (item: ItemEOE) => item.codigoGeneracionRef ?? item.fechaEmision;
const cuales = (item: ItemEOE) => [deCuando(item), item.docDel, item.docAl].join('|');

/** What makes two items the same one, whatever they are called. */
export const firmaDe = (item: ItemEOE): string =>
  [cuales(item), item.ventaGravada, item.ventaExenta, item.ventaNoSuj].join('|');

const seCruzan = (uno: ItemEOE, otro: ItemEOE) =>
  deCuando(uno) === deCuando(otro) &&
  numeroDelTiquete(uno.docDel) <= numeroDelTiquete(otro.docAl) &&
  numeroDelTiquete(otro.docDel) <= numeroDelTiquete(uno.docAl);

/** The items that the authority doesn't hold yet; null when one tells declared receipts differently. */
export function sinDeclarar(
  { tipo, periodo, items }: Declaracion,
  declarados: readonly ItemEOE[],
): ItemEOE[] | null {
  // Two registers may print the same numbers and amounts on one day: each is matched once.
  const sinPareja = new Map<string, ItemEOE[]>();
  for (const item of declarados)
    sinPareja.set(firmaDe(item), [...(sinPareja.get(firmaDe(item)) ?? []), item]);
  const nuevos = items.filter((item) => !sinPareja.get(firmaDe(item))?.pop());

  // A month has one book of simplified invoices, which went whole.
  if (tipo === TIPO_OE_FSV && periodo && declarados.length > 0 && nuevos.length > 0) return null;
  const rangos = new Set(declarados.map(cuales));
  // A declared day that is no longer listed has been replaced: its close by a Z cut, for one.
  const reemplazados = [...sinPareja.values()].flat();
  const repite = (item: ItemEOE) =>
    rangos.has(cuales(item)) || reemplazados.some((otro) => seCruzan(item, otro));
  return nuevos.some(repite) ? null : nuevos;
}
