/*
 * Splits a line whose price includes a tax that must stand on a line of its own. partir turns such
 * a line into an article and a tax line and gives back any other as it was. conTributosAparte then
 * gathers the articles first, the taxes after them, and numbers them all anew.
 */
import type { DTERequestItem } from '@/lib/fiscal/documentos/solicitud';
import { ivaContenidoEnCentavos } from '@/lib/fiscal/precios/iva';
import { getTributo, nombreOficial, vaEnSuLinea } from '@/lib/fiscal/precios/tributos';
import { aCentavos, aDolares } from '@/lib/utils/dinero/centavos';
import { round2 } from '@/lib/utils/dinero/round2';
import { aOchoDecimales } from './lineas';

interface Linea {
  numItem: number;
  tipoItem: number;
  codTributo: string | null;
  descripcion: string;
  cantidad: number;
  uniMedida: number;
  precioUni: number;
  montoDescu: number;
  ventaExenta: number;
  ventaGravada: number;
  tributos: string[] | null;
  ivaItem?: number;
}

/** CAT-011. */
const OTROS_TRIBUTOS = 4;
const OTRA_UNIDAD = 99;

/** The price holds the tax: the article's line yields what is the tax's, and both bear VAT. */
function partir<L extends Linea>(linea: L, { tributos_especificos }: DTERequestItem): L[] {
  // Only the first tax that vaEnSuLinea accepts is split off; a line has at most one tax line.
  const elegido = tributos_especificos?.find(({ codigo }) => vaEnSuLinea(codigo));
  const venta = round2(linea.ventaExenta + linea.ventaGravada);
  if (!elegido || venta <= 0) return [linea];
  const { codigo, valor } = elegido;
  // A rate on the item goes before the catalogue's. At 0.30, a sale of 130.00 leaves 100.00 for
  // the article.
  const sinTributo = round2(venta / (1 + (valor ?? getTributo(codigo)!.valor)));
  // The amount goes into the column the line already used, taxable or exempt, and ivaItem is
  // worked out again only where the line had one.
  const por = (monto: number): L => ({
    ...linea,
    ...(linea.ventaGravada > 0
      ? {
          ventaGravada: monto,
          ...(linea.ivaItem !== undefined && {
            ivaItem: aDolares(ivaContenidoEnCentavos(aCentavos(monto))),
          }),
        }
      : { ventaExenta: monto }),
  });
  // Taken by subtraction and not from the rate, so that both parts add up to the sale to the cent.
  const monto = round2(venta - sinTributo);
  return [
    {
      ...por(sinTributo),
      precioUni: aOchoDecimales((sinTributo + linea.montoDescu) / linea.cantidad),
    },
    {
      ...por(monto),
      tipoItem: OTROS_TRIBUTOS,
      codTributo: codigo,
      descripcion: nombreOficial(codigo)!,
      cantidad: 1,
      uniMedida: OTRA_UNIDAD,
      precioUni: monto,
      montoDescu: 0,
      tributos: linea.tributos?.includes('20') ? ['20'] : null,
    },
  ];
}

/**
 * The body of a document, its taxes that are lines of their own (that on arms) after the articles. What
 * it comes to stays the same.
 */
export function conTributosAparte<L extends Linea>(lineas: L[], items: DTERequestItem[]): L[] {
  // Lines and items are paired by position, so both lists must have the same order and length.
  const partidas = lineas.map((linea, i) => partir(linea, items[i]!));
  const articulos = partidas.flatMap(([articulo]) => articulo ?? []);
  const aparte = partidas.flatMap(([, ...suyos]) => suyos);
  return [...articulos, ...aparte].map((linea, i) => ({ ...linea, numItem: i + 1 }));
}
