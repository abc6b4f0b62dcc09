import { TIPO_OE_FSV } from '../fiscal/catalogos/operacionesEspeciales';
import { type Declaracion, type ItemEOE, numeroDelTiquete } from './declaracion';

const deCuando = (item: ItemEOE) => item.codigoGeneracionRef ?? item.fechaEmision;
/** A tape prints "0012" where a person types 12. */
const sinCeros = (numero: string | null) => numero?.replace(/(^|-)0+(?=\d+$)/, '$1');
const tiquetesDe = (item: ItemEOE) => `${sinCeros(item.docDel)}|${sinCeros(item.docAl)}`;
const cuales = (item: ItemEOE) => `${deCuando(item)}|${tiquetesDe(item)}`;

/** What makes two items the same one, whatever they are called. */
export const firmaDe = (item: ItemEOE): string =>
  [cuales(item), item.ventaGravada, item.ventaExenta, item.ventaNoSuj].join('|');

const seCruzan = (uno: ItemEOE, otro: ItemEOE) =>
  deCuando(uno) === deCuando(otro) &&
  numeroDelTiquete(uno.docDel) <= numeroDelTiquete(otro.docAl) &&
  numeroDelTiquete(otro.docDel) <= numeroDelTiquete(uno.docAl);

/**
 * The items that the authority doesn't hold yet, and those that tell declared receipts differently:
 * these can't go any more.
 */
export function sinDeclarar(
  { tipo, periodo, items }: Declaracion,
  declarados: readonly ItemEOE[],
): { nuevos: ItemEOE[]; contradicen: ItemEOE[] } {
  // Two registers may print the same numbers and amounts on one day: each is matched once.
  const sinPareja = new Map<string, ItemEOE[]>();
  for (const item of declarados)
    sinPareja.set(firmaDe(item), [...(sinPareja.get(firmaDe(item)) ?? []), item]);
  const otros = items.filter((item) => !sinPareja.get(firmaDe(item))?.pop());

  // A month has one book of simplified invoices, which went whole.
  if (tipo === TIPO_OE_FSV && periodo && declarados.length > 0)
    return { nuevos: [], contradicen: otros };
  const rangos = new Set(declarados.map(cuales));
  // A declared day that is no longer listed has been replaced: its close by a Z cut, for one, which may
  // bear another date.
  const reemplazados = [...sinPareja.values()].flat();
  const repite = (item: ItemEOE) =>
    rangos.has(cuales(item)) ||
    reemplazados.some(
      (otro) => seCruzan(item, otro) || (!!periodo && tiquetesDe(item) === tiquetesDe(otro)),
    );
  return {
    nuevos: otros.filter((item) => !repite(item)),
    contradicen: otros.filter(repite),
  };
}
