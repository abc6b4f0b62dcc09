import { useNavigation } from '@react-navigation/native';
import type { ResumenDelDia } from '@/lib/caja/resumirDia';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import { horaSV } from '@/lib/utils/fechas/fechaEnPalabras';
import { useComprobanteQueFalta } from '@/screens/cash/comprobante/useComprobanteQueFalta';
import { FilaDePendiente } from '@/screens/cash/FilaDePendiente';
import { Aviso, Fila, Lista, Sec } from '@/ui';
import { e } from '../estilos';

export function Pendientes({
  resumen: { pendientes, ventas, total },
  recargar,
}: {
  resumen: ResumenDelDia;
  recargar: () => void;
}) {
  const navigation = useNavigation();
  const emitirCobroSinComprobante = useComprobanteQueFalta(recargar).hacer;
  if (pendientes.length === 0)
    return (
      total > 0 && (
        <Aviso tono="ok" titulo="Todo al día" style={e.bloque}>
          Cada venta tiene su comprobante.
        </Aviso>
      )
    );
  const sinDocumento = ventas.filter(
    ({ origen, monto }) => origen === 'sin_documento' && monto > 0,
  );
  const verFacturas = () => navigation.navigate('MisFacturas');
  return (
    <>
      <Sec titulo="Hay que resolver" />
      <Lista>
        {pendientes.map((pendiente) => (
          <FilaDePendiente
            key={pendiente.clase}
            pendiente={pendiente}
            comoEmitir="Emítela abajo, cobro por cobro."
            onPress={
              pendiente.clase === 'sin_entregar' || pendiente.clase === 'rechazado'
                ? verFacturas
                : undefined
            }
          />
        ))}
      </Lista>
      {sinDocumento.length > 0 && <Sec titulo="Emite lo que falta" />}
      <Lista>
        {sinDocumento.map(({ id, monto, hora }) => (
          <Fila
            key={id}
            icono="documento"
            color="rojo"
            titulo={`${formatCurrency(monto)} sin comprobante`}
            detalle={`Cobrado a las ${horaSV(hora)} · toca para emitirlo`}
            detalleLibre
            onPress={() => emitirCobroSinComprobante(id)}
          />
        ))}
      </Lista>
    </>
  );
}
