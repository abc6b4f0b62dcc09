import { useNavigation } from '@react-navigation/native';
import type { EstadoDeVenta } from '@/lib/api/leerVentas';
import { uuid } from '@/lib/device/azar';
import { showAlert } from '@/lib/device/showAlert';
import type { NavegacionApp } from '@/lib/navegacion';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import { diaCortoSV } from '@/lib/utils/fechas/fechaEnPalabras';
import { hacerOtroDocumento } from '@/screens/invoice/hacerOtroDocumento';
import { borradorDeLaFila } from '@/stores/factura/solicitudDelBorrador';
import { useRol } from '@/stores/useRol';
import { Aviso, Boton } from '@/ui';
import type { Documento } from '../detalle/servidor';
import type { PreguntarPorSuDinero } from './usePreguntaPorSuDinero';

interface Props {
  documento: Documento;
  venta: EstadoDeVenta;
  preguntar: PreguntarPorSuDinero;
}

/** For a sale that was voided on a later day than it was paid, while nobody has said where its money is. */
export function DineroDeLaAnulada({ documento, venta, preguntar }: Props) {
  const navigation = useNavigation<NavegacionApp>();
  const { dirige, puedeAnular } = useRol();
  const monto = formatCurrency(venta.monto);
  const borrador = borradorDeLaFila(documento, uuid);
  // Whoever may not take money out of the day can still go on with it.
  const hacerOtra = () =>
    borrador &&
    showAlert(
      '¿Hacer otra factura?',
      `Hazla sólo si nadie devolvió los ${monto} y la venta no tiene ya otra factura. No se cobra otra vez.`,
      [
        { text: 'Cancelar', style: 'cancel' },
        { text: 'Hacerla', onPress: () => hacerOtroDocumento(navigation, borrador, venta) },
      ],
    );
  const puedeDecirlo = dirige || puedeAnular;
  return (
    <Aviso
      tono="warn"
      icono="efectivo"
      titulo={`¿Qué pasó con los ${monto}?`}
      botones={
        (puedeDecirlo || borrador) && (
          <Boton
            variante="suave"
            tamano="m"
            onPress={puedeDecirlo ? () => preguntar({ venta, borrador }) : hacerOtra}
          >
            {puedeDecirlo ? 'Decir qué pasó' : 'Hacer otra factura'}
          </Boton>
        )
      }
      style={{ marginTop: 20 }}
    >
      {`Tu cliente los pagó el ${diaCortoSV(venta.desde)}. Por ahora no cuentan como venta.`}
    </Aviso>
  );
}
