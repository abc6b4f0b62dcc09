import type { EstadoDeVenta } from '@/lib/api/leerVentas';
import { estaAnulado } from '@/lib/fiscal/documentos/estadosDelDocumento';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import { useRol } from '@/stores/useRol';
import { Aviso, Boton } from '@/ui';
import type { Detalle } from '../detalle/servidor';
import { PanelDelRechazo } from '../reenvio/PanelDelRechazo';
import { DineroDeLaAnulada } from './DineroDeLaAnulada';
import { EnOtroDocumento } from './EnOtroDocumento';
import type { EnSuVenta } from './enSuVenta';
import { faltaSaberDeSuDinero, type PreguntarPorSuDinero } from './usePreguntaPorSuDinero';
import { YaHayOtro } from './YaHayOtro';

interface Props extends EnSuVenta, Pick<Detalle, 'documento'> {
  venta: EstadoDeVenta;
  preguntar: PreguntarPorSuDinero;
  releer: () => unknown;
}

/** What became of the sale of a document that isn't in force, and what is left to do about it. */
export function SuVenta({ documento, venta, otro, sobra, estado, preguntar, releer }: Props) {
  const { dirige } = useRol();
  const { monto, devuelto, rechazada } = venta;
  if (otro) return <EnOtroDocumento otro={otro} />;
  const yaNoCuenta = monto === 0 && devuelto > 0 && (
    <Aviso
      tono="neutro"
      icono="efectivo"
      titulo={`${formatCurrency(devuelto)} ya no cuentan como venta`}
      style={ARRIBA}
    >
      Los devolviste, o esta venta tiene otra factura.
    </Aviso>
  );
  if (estaAnulado(documento.status))
    return faltaSaberDeSuDinero(venta) ? (
      <DineroDeLaAnulada documento={documento} venta={venta} preguntar={preguntar} />
    ) : (
      yaNoCuenta
    );
  return (
    <>
      {yaNoCuenta}
      {rechazada && monto > 0 && (
        <Aviso
          icono="candado"
          titulo={`Ya cobraste ${formatCurrency(monto)}`}
          botones={
            dirige && (
              <Boton variante="suave" tamano="m" onPress={() => preguntar({ venta })}>
                Los devolví, o tiene otra factura
              </Boton>
            )
          }
          style={ARRIBA}
        >
          Su dinero ya cuenta en tu día, aunque su documento no salió. Si la venta ya tiene otra
          factura, no lo reenvíes.
        </Aviso>
      )}
      {rechazada && monto + devuelto === 0 && (
        <YaHayOtro documento={documento} sobra={sobra} releer={releer} />
      )}
      {estado === 'rejected' && <PanelDelRechazo documento={documento} />}
    </>
  );
}

const ARRIBA = { marginTop: 20 };
