/*
 * Takes the screen through up to three phases after a payment: a timed celebration, a wait while
 * the document is being issued, and then the finished sale or a fallback that explains where the
 * document stands. The timer is local state, while the rest comes from the parent through props.
 * The checks run in that order, so an earlier phase hides whatever a later one already has to
 * show.
 */
import { useNavigation } from '@react-navigation/native';
import { type ReactNode, useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Anillo, Aviso, Bajada, Boton, Cab, Cifra, Cuerpo, Em, Giro, Sobre, Titular } from '@/ui';
import { app } from '@/ui/tokens';
import { Cubierta } from '../../venta/Cubierta';
import { useAlto } from '../useAlto';
import { Entrada, FONDO_PAGADO, ladoDeLaMarca, Marca } from './Marca';

const CELEBRACION_MS = 1_500;
/**
 * Handed over as the back action of the first two phases, so going back does not leave the sale
 * while its document is still being settled.
 */
const nada = () => {};

interface Props {
  monto: number;
  /**
   * Has no visible effect until the celebration ends. A document that takes 400 ms never shows the
   * waiting phase, while one that takes 4 seconds shows it for about 2.5.
   */
  emitiendo: boolean;
  /** Opens the document that the authority refused. */
  alCorregir: (() => void) | null;
  alOtraVenta: () => void;
  /** The finished sale, once it has its document. */
  children: ReactNode;
}

/** What shows from a gateway payment on. Its document is already on its way while it is celebrated. */
export function PagoRecibido({ monto, emitiendo, alCorregir, alOtraVenta, children }: Props) {
  const navigation = useNavigation();
  const { compacta } = useAlto();
  const [celebrando, setCelebrando] = useState(true);
  // The empty dependency list ties the timer to the mount: changing props neither restart nor
  // shorten it, and a new payment is celebrated only if the component mounts again. The cleanup
  // cancels the timer when the screen goes away early.
  useEffect(() => {
    const plazo = setTimeout(() => setCelebrando(false), CELEBRACION_MS);
    return () => clearTimeout(plazo);
  }, []);

  if (celebrando)
    return (
      <Cubierta alVolver={nada} style={FONDO_PAGADO}>
        <Entrada desde={0.6} friction={6} tension={70} style={e.centro}>
          <Anillo
            avance={1}
            tamano={ladoDeLaMarca(compacta) + 30}
            grosor={4}
            etiqueta="Pago recibido"
          >
            <Marca clara chica={compacta} />
          </Anillo>
          <Titular style={e.blanco}>
            ¡Pago <Em>recibido!</Em>
          </Titular>
          <Cifra monto={monto} color={app.blanco} colorSuave={app.blanco} />
        </Entrada>
      </Cubierta>
    );

  // Comes before the children are looked at, so a sale passed in while this is still true stays
  // hidden until it turns false.
  if (emitiendo)
    return (
      <Cubierta alVolver={nada} style={FONDO_PAGADO}>
        <View accessibilityLiveRegion="polite" style={e.centro}>
          <Marca>
            <Giro tamano={40} />
          </Marca>
          <Titular style={e.blanco}>
            Emitiendo tu <Em>factura…</Em>
          </Titular>
          <Bajada style={e.blanco}>El pago ya entró. La estamos firmando y enviando.</Bajada>
        </View>
      </Cubierta>
    );

  // The fallback depends on the children being falsy, so a parent without a finished sale must
  // pass null or false. An element that merely renders nothing still counts as present and would
  // leave the screen empty. In the fallback, alCorregir picks the message: a function means the
  // document was refused and can be opened, null points to the list of invoices. Back now starts
  // another sale.
  return (
    children || (
      <Cubierta alVolver={alOtraVenta}>
        <Cuerpo>
          <Cab alVolver={false} titulo="Venta Rápida" detalle="Factura de consumidor final" />
          <View style={e.centro}>
            <Sobre>Tu cliente pagó</Sobre>
            <Cifra monto={monto} />
            <Marca chica={compacta} />
          </View>
          <View style={e.abajo}>
            {alCorregir ? (
              <>
                <Aviso tono="error" titulo="El pago entró, pero Hacienda rechazó la factura">
                  No lo cobres otra vez. Abre la factura para ver qué pide corregir y envíala de
                  nuevo.
                </Aviso>
                <Boton onPress={alCorregir}>Abrir la factura</Boton>
              </>
            ) : (
              <>
                <Aviso tono="ok" titulo="El pago ya entró">
                  Si su factura no salió desde aquí, el servidor la emite sola en unos segundos.
                  Mírala en Mis facturas.
                </Aviso>
                <Boton onPress={() => navigation.navigate('MisFacturas')}>Ver Mis facturas</Boton>
              </>
            )}
            <Boton variante="texto" onPress={alOtraVenta}>
              Nueva venta
            </Boton>
          </View>
        </Cuerpo>
      </Cubierta>
    )
  );
}

const e = StyleSheet.create({
  centro: { flexGrow: 1, alignItems: 'center', justifyContent: 'center', gap: 18, padding: 20 },
  blanco: { color: app.blanco, textAlign: 'center' },
  abajo: { gap: 10 },
});
