import { aCentavos, type Centavos } from '@/lib/utils/dinero/centavos';
import { getTributo } from '../precios/tributos';
import { montoDelRetorno, saldoDeRetornos } from './cifrasDelDocumento';
import { cifra, lista, type Registro, registro, texto } from './lectura';

/** What goes back of one line of a factura; an older phone doesn't say of which. */
export interface MontoDevuelto {
  numItem: number | null;
  monto: Centavos;
}

interface ImpuestoDevuelto {
  codigo: string;
  descripcion: string;
  monto: Centavos;
}

const montoDe = (linea: Registro) =>
  cifra(linea.ventaGravada) + cifra(linea.ventaExenta) + cifra(linea.ventaNoSuj);

export const llevaTributo = (linea: Registro, codigo: string): boolean =>
  Array.isArray(linea.tributos) && linea.tributos.includes(codigo);

/** Some taxes are charged by unit, the others on the amount. */
const pesoDe = (linea: Registro, codigo: string): number =>
  llevaTributo(linea, codigo)
    ? getTributo(codigo)?.calculo === 'ad_valorem_precio'
      ? montoDe(linea)
      : cifra(linea.cantidad)
    : 0;

const sumar = (montos: number[]) => montos.reduce((suma, monto) => suma + monto, 0);

/** What several of them come to. */
export const sumarDevueltos = (partes: readonly { monto: Centavos }[]): Centavos =>
  sumar(partes.map(({ monto }) => monto));

/**
 * The taxes that came on top of what goes back, in proportion: those of tourism and fuel. A return that
 * completes the document takes all that earlier ones, whose summaries are `anteriores`, left of them.
 */
export function impuestosDelRetorno(
  dte_json: { cuerpoDocumento?: unknown; resumen?: unknown },
  devueltos: readonly MontoDevuelto[],
  anteriores: readonly unknown[],
): ImpuestoDevuelto[] {
  const lineas = lista(dte_json.cuerpoDocumento);
  const { tributos, subTotalVentas } = registro(dte_json.resumen);
  const deAntes = anteriores.map(registro);
  const enVentas = sumarDevueltos(devueltos);
  const loCompleta =
    enVentas + sumar(deAntes.map((r) => aCentavos(cifra(r.subTotalVentas)))) >=
    aCentavos(cifra(subTotalVentas));
  const { queda } = saldoDeRetornos({ dte_json }, anteriores.map(montoDelRetorno));
  let cabe = aCentavos(queda) - enVentas;

  return lista(tributos).flatMap(({ codigo: suyo, descripcion, valor }) => {
    const codigo = texto(suyo);
    if (!getTributo(codigo)?.exentoDeIva) return [];
    const cobrado = aCentavos(cifra(valor));
    const pesos = sumar(lineas.map((linea) => pesoDe(linea, codigo)));
    const parte = sumar(
      devueltos.map(({ numItem, monto }) => {
        const linea = lineas.find((una) => una.numItem === numItem);
        const peso = linea ? pesoDe(linea, codigo) : 0;
        return peso && (peso / pesos) * (monto / aCentavos(montoDe(linea!)));
      }),
    );
    if (!parte) return [];
    const resto =
      cobrado -
      sumar(
        deAntes
          .flatMap((r) => lista(r.tributos))
          .map((uno) => (uno.codigo === codigo ? aCentavos(cifra(uno.valor)) : 0)),
      );
    const monto = Math.min(loCompleta ? resto : Math.round(cobrado * parte), resto, cabe);
    if (monto <= 0) return [];
    cabe -= monto;
    return [{ codigo, descripcion: texto(descripcion), monto }];
  });
}
