import { useNavigation } from '@react-navigation/native';
import type { EstadoDeVenta } from '@/lib/api/leerVentas';
import { fichaDte } from '@/lib/fiscal/tiposDte';
import type { NavegacionApp } from '@/lib/navegacion';
import { Aviso } from '@/ui';

/** Where the sale went of a document that can't follow it any more. */
export function EnOtroDocumento({ otro }: { otro: NonNullable<EstadoDeVenta['documento']> }) {
  const navigation = useNavigation<NavegacionApp>();
  const nombre = fichaDte(otro.tipo)?.nombres.frase;
  const cual = `${nombre ?? 'la Factura Simplificada'} N° ${otro.numero?.slice(-6) ?? ''}`;
  const ver = () => navigation.push('InvoiceDetail', { invoiceId: otro.id });
  return (
    <Aviso
      tono="neutro"
      icono="documento"
      titulo={otro.salio ? 'Su venta salió en otro documento' : 'Su venta espera en otro documento'}
      accion={nombre ? { texto: 'Verlo', onPress: ver } : undefined}
      style={{ marginTop: 20 }}
    >
      {otro.salio
        ? `Es ${cual}. Éste no cuenta, y no hay que enviarlo.`
        : `Es ${cual}, y Hacienda todavía no responde. Si lo rechaza, podrás enviar éste.`}
    </Aviso>
  );
}
