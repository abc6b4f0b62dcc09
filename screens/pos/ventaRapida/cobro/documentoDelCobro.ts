import {
  cerrarEmisionDelCobro,
  esperarDocumentoDelCobro,
  reclamarEmisionDelCobro,
  soltarEmisionDelCobro,
} from '@/emission/turnoDelCobro';
import type { Cobro } from '../../venta/servidor';
import type { VentaLista } from '../lista/VentaLista';
import type { Rango } from '../servidor';
import type { VentaRapida } from '../VentaRapida';
import { emitirFacturaCF, type Mostrador } from './emitir';

async function emitirLaFacturaDelCobro(cobro: Cobro, venta: VentaRapida, mostrador: Mostrador) {
  const lista = await emitirFacturaCF(
    venta,
    {
      paymentMethod: '02',
      paymentReference: cobro.wompi_authorization_code ?? cobro.referencia,
      paymentIds: [cobro.id],
      correo: cobro.payer_email,
    },
    mostrador,
  );
  void (lista ? cerrarEmisionDelCobro(cobro.id, lista.dteId) : soltarEmisionDelCobro(cobro.id));
  return lista;
}

/**
 * The document of a paid charge: the simplified invoice that the backend numbered with the payment,
 * the Factura that this phone gets to issue, or the one that somebody else does, as when the range ran
 * out meanwhile. Null when none is there yet; the backend then sees to it.
 */
export async function documentoDelCobro(
  cobro: Cobro,
  venta: VentaRapida,
  rango: Rango | null,
  mostrador: Mostrador,
): Promise<VentaLista | null> {
  const { id, correlativo, amount, mode } = cobro;
  const pagada = { amount, metodo: '02', fecha: new Date() };
  if (correlativo) {
    const esDeEse = rango && correlativo >= rango.siguiente && correlativo <= rango.rango_hasta;
    return {
      ...pagada,
      correlativo,
      restantes: esDeEse ? rango.rango_hasta - correlativo : undefined,
    };
  }
  if (mode === 'cobro_only' && (await reclamarEmisionDelCobro(id)) !== 'de_otro')
    return emitirLaFacturaDelCobro(cobro, venta, mostrador);
  const documento = await esperarDocumentoDelCobro(id);
  return documento && { ...pagada, ...documento, correlativo: 0 };
}
