import type { PartePagada } from '@/lib/api/leerPartesCobradas';
import { aCentavos, aDolares, type Centavos, proporcion } from '@/lib/utils/dinero/centavos';
import { sumarMontos } from '@/lib/utils/dinero/sumarMontos';
import type { Borrador } from '@/stores/factura/borrador';
import { conPartesPagadas, pagoDelReparto, SIN_REPARTIR } from '../puntoDeVenta/cobro/reparto';
import { cuentasDelTicket, loExento } from '../puntoDeVenta/ticket/cuentasDelTicket';
import { borradorDeLaVenta, type Linea, lineaSuelta, type Venta } from '../venta/borradorDeLaVenta';
import type { Encargo } from './servidor';
import { ticketDelResto } from './ticketDelResto';

const deLaVenta = (centavos: Centavos, tax_type: 'GRAVADO' | 'EXENTO'): Linea =>
  lineaSuelta({ id: tax_type, name: 'Venta', price: aDolares(centavos), tax_type });

interface Anticipo {
  ventaId: string;
  partes: PartePagada[];
  /** It stays in the drawer that took it. */
  lugar: string | null;
  canal: string;
}

/**
 * The document of what was paid so far of an order: of the type that was ordered, for its client, and exempt as far as the
 * order is. Where its type can't come to what was paid, it comes to a cent more: no document is smaller than its money.
 * The one that completes the order names its articles, so that they leave the stock.
 */
export function borradorDelAnticipo(
  { ventaId, partes, lugar, canal }: Anticipo,
  encargo?: Encargo,
): Borrador {
  const pagado = aCentavos(sumarMontos(partes, ({ amount }) => amount));
  const pago = pagoDelReparto(conPartesPagadas(null, pagado, partes) ?? SIN_REPARTIR);
  const resto = encargo?.resto === ventaId && ticketDelResto(encargo);
  if (resto && cuentasDelTicket(resto, undefined).total === pagado)
    return { ...borradorDeLaVenta(resto, pago), location_id: lugar };
  const suExento = encargo
    ? Math.min(proporcion(loExento(encargo.venta.lineas), pagado, encargo.total), pagado)
    : 0;
  const ventaCon = (gravado: Centavos): Venta => ({
    documento: '01',
    canal,
    comprador: null,
    correo: '',
    ...encargo?.venta,
    dteId: ventaId,
    lineas: [deLaVenta(gravado, 'GRAVADO'), deLaVenta(suExento, 'EXENTO')].filter(
      ({ price }) => price > 0,
    ),
  });
  const falta = (gravado: Centavos) =>
    pagado - cuentasDelTicket(ventaCon(gravado), undefined).total;
  let gravado = pagado - suExento;
  // A large taxpayer withholds 1 % of the price. Half of what lacks never goes too far, whatever is rounded.
  while (gravado > 0 && falta(gravado) > 0) gravado += Math.ceil(falta(gravado) / 2);
  return { ...borradorDeLaVenta(ventaCon(gravado), pago), location_id: lugar };
}
