import { useNavigation } from '@react-navigation/native';
import { StyleSheet } from 'react-native';
import { TIPOS_DOCUMENTO } from '@/lib/fiscal/catalogos/documentosDeIdentidad';
import { MONTO_LEGAL_FE } from '@/lib/fiscal/montoLegal';
import type { NavegacionApp } from '@/lib/navegacion';
import { aDolares } from '@/lib/utils/dinero/centavos';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import { completarElNegocio } from '@/screens/comunes/completarElNegocio';
import { Aviso } from '@/ui';
import type { VentaEnEspera } from '../../enEspera/ventasEnEspera';
import type { FaltaParaCobrar } from '../../venta/loQueFaltaParaCobrar';
import { useAlto } from '../useAlto';
import type { VentaRapida } from '../VentaRapida';

interface Props {
  venta: VentaRapida;
  /** The same sale, when its money is in and its document is not known to be out. */
  intentada: VentaEnEspera | undefined;
  alRetomar: () => void;
  falta: FaltaParaCobrar | null;
  /** It gets a Factura, which names its buyer from a certain amount on. */
  conFactura: boolean;
  alPedirCliente: () => void;
}

/** What is to be known or put right about the sale on the keypad. */
export function AvisosDeLaVenta({
  venta: { centavos, comprador },
  intentada,
  alRetomar,
  falta,
  conFactura,
  alPedirCliente,
}: Props) {
  const navigation = useNavigation<NavegacionApp>();
  const { compacta } = useAlto();
  const resolver = ({ que }: FaltaParaCobrar) => {
    if (que === 'firma') navigation.navigate('Firma');
    else if (que === 'negocio') completarElNegocio(navigation);
    else alPedirCliente();
  };
  return (
    <>
      {intentada && (
        <Aviso
          tono="warn"
          icono="candado"
          compacto={compacta}
          style={compacta && e.pastilla}
          titulo={`Ya cobraste ${formatCurrency(aDolares(intentada.cobrado))} de esta venta`}
          onPress={alRetomar}
        >
          Sólo falta su factura. Toca aquí para emitirla: no se cobra otra vez.
        </Aviso>
      )}
      {falta && (
        <Aviso tono="warn" titulo={falta.titulo} onPress={() => resolver(falta)}>
          {falta.texto}
        </Aviso>
      )}
      {!falta && conFactura && comprador && aDolares(centavos) >= MONTO_LEGAL_FE && (
        <Aviso
          tono="ok"
          titulo={`Factura para ${comprador.nombre}`}
          accion={{ texto: 'Cambiar', onPress: alPedirCliente }}
        >
          {`${TIPOS_DOCUMENTO[comprador.tipo].label} ${comprador.numero}`}
        </Aviso>
      )}
    </>
  );
}

const e = StyleSheet.create({ pastilla: { alignSelf: 'center' } });
