import { precioConDescuento } from '@/lib/fiscal/precios/precioConDescuento';
import { aCentavos, aDolares, type Centavos, proporcion } from '@/lib/utils/dinero/centavos';
import { cuentasDelTicket, loExento } from '../puntoDeVenta/ticket/cuentasDelTicket';
import { type Ticket, ticketNuevo } from '../puntoDeVenta/ticket/ticket';
import { esGravada, type Linea, lineaSuelta } from '../venta/borradorDeLaVenta';
import type { Encargo } from './servidor';

const DEL_RESTO = 'resto-';

/** What was ordered, and nothing that was added to it since. */
export const esDelResto = ({ id }: Linea): boolean => id.startsWith(DEL_RESTO);

/** The most cents, up to `tope`, with which something still fits. With none it does. */
function elMayor(tope: Centavos, cabe: (centavos: Centavos) => boolean): Centavos {
  let [mayor, demasiado] = [0, tope + 1];
  while (demasiado - mayor > 1) {
    const medio = Math.floor((mayor + demasiado) / 2);
    if (cabe(medio)) mayor = medio;
    else demasiado = medio;
  }
  return mayor;
}

/**
 * The articles of an order, so that they leave the stock, at what is left of their price. What that comes to is the
 * builders' word: a Crédito fiscal rounds each price once more, and where it can't say an amount, it says a cent less.
 */
function lineasDelResto({ venta, total, documentado }: Encargo): Linea[] {
  const resto = total - documentado;
  const suma = (lineas: Linea[]) => cuentasDelTicket({ ...venta, dteId: '', lineas }, '01').total;

  // A tax by the piece doesn't shrink with its price, and may be more than what is left.
  const cabenSusTributos = suma(venta.lineas.map((linea) => ({ ...linea, price: 0 }))) <= resto;
  const precios = venta.lineas.map((linea) => aCentavos(precioConDescuento(linea)));
  const elMasCaro = Math.max(1, ...precios);
  /** All prices in proportion to that of the dearest article. */
  const piezasA = (precio: Centavos): Linea[] =>
    venta.lineas.map((linea, i) => ({
      ...linea,
      id: DEL_RESTO + linea.id,
      producto: linea.id,
      name: documentado > 0 ? `Resto de ${linea.name}` : linea.name,
      price: aDolares(Math.floor((precios[i]! * precio) / elMasCaro)),
      discount_active: false,
      discount_percent: 0,
      tributos_especificos: cabenSusTributos ? linea.tributos_especificos : [],
    }));
  const piezas = piezasA(elMayor(elMasCaro, (precio) => suma(piezasA(precio)) <= resto));

  /** Cents that don't go into several pieces are put on a single one, or else on a line of their own. */
  function completar(lineas: Linea[], tax_type: 'GRAVADO' | 'EXENTO', hasta: Centavos): Linea[] {
    const redondeo = lineaSuelta({
      id: DEL_RESTO + tax_type,
      name: 'Redondeo',
      price: 0,
      tax_type,
    });
    const sola = lineas.find(
      (linea) =>
        linea.qty === 1 &&
        linea.price > 0 &&
        !linea.tributos_especificos?.length &&
        esGravada(linea) === esGravada(redondeo),
    );
    const con = (centavos: Centavos) =>
      (sola ? lineas : [...lineas, redondeo]).map((linea) =>
        linea === (sola ?? redondeo)
          ? { ...linea, price: aDolares(aCentavos(linea.price) + centavos) }
          : linea,
      );
    const centavos = elMayor(resto, (n) => suma(con(n)) <= hasta);
    return centavos > 0 ? con(centavos) : lineas;
  }
  if (!venta.lineas.some(esGravada)) return completar(piezas, 'EXENTO', resto);
  const faltaExento = proporcion(loExento(venta.lineas), resto, total) - loExento(piezas);
  const gravadas = completar(piezas, 'GRAVADO', resto - Math.max(0, faltaExento));
  return venta.lineas.every(esGravada) ? gravadas : completar(gravadas, 'EXENTO', resto);
}

/** What is left of an order, as a sale of its own: its first part has its document. */
export const ticketDelResto = (encargo: Encargo): Ticket => ({
  ...ticketNuevo(),
  ...encargo.venta,
  correoPreguntado: true,
  dteId: encargo.resto,
  lineas: lineasDelResto(encargo),
  encargo: { total: encargo.total, documentado: encargo.documentado },
});
