/*
 * Takes a typed amount to a charged sale. The amount lives in cents in useVenta, and useModo tells
 * whether the sale goes out under the simplified range or as an invoice, which decides the checks
 * made before charging. Pressing the button opens the payment sheet; from there useCobroRapido
 * carries the sale, and its pagada and lista replace the sheet with the result. Starting another
 * sale resets all of these together.
 */
import { useEffect, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { TOPE_FSV } from '@/lib/fiscal/documentos/documentoFSV';
import type { PropsDe } from '@/lib/navegacion';
import { aDolares } from '@/lib/utils/dinero/centavos';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import { traerLaEmision } from '@/stores/factura/useInvoiceStore';
import { useProfileStore } from '@/stores/useProfileStore';
import { Boton, Cab, Cuerpo, NoCargo, Pantalla, Pastilla } from '@/ui';
import { LoadingOverlay } from '@/ui/older/LoadingOverlay';
import { useCobrosConTarjeta } from './cobros/useCobrosConTarjeta';
import { EnEspera } from './enEspera/EnEspera';
import { siNoEsLaMisma } from './enEspera/retomar';
import { HojaDelCliente } from './venta/HojaDelCliente';
import { loQueFaltaParaCobrar, receptorConocidoDe } from './venta/loQueFaltaParaCobrar';
import { useAgenda } from './venta/useAgenda';
import { useAntesDeCobrar } from './venta/useAntesDeCobrar';
import { useFirmaParaCobrar } from './venta/useFirmaParaCobrar';
import { HojaDeCobroRapido } from './ventaRapida/cobro/HojaDeCobroRapido';
import { useCobroRapido } from './ventaRapida/cobro/useCobroRapido';
import { PagoRecibido } from './ventaRapida/lista/PagoRecibido';
import { VistaDeVentaLista } from './ventaRapida/lista/VistaDeVentaLista';
import { nombreDelDocumento, numerosQueQuedan, pasaDelTope } from './ventaRapida/reglas';
import { AvisosDeLaVenta } from './ventaRapida/teclado/AvisosDeLaVenta';
import { LinksEsperando } from './ventaRapida/teclado/LinksEsperando';
import { AvisoDelRango, Monto } from './ventaRapida/teclado/Monto';
import { Teclas } from './ventaRapida/teclado/Teclas';
import { useAlto } from './ventaRapida/useAlto';
import { useIntentada } from './ventaRapida/useIntentada';
import { useModo } from './ventaRapida/useModo';
import { useVenta, vueltoDe } from './ventaRapida/useVenta';

/**
 * Below this many numbers left the badge changes tone: 49 shows as "espera", 50 still as "nulo".
 */
const RANGO_CORTO = 50;

/** Sells one typed amount, and issues its document at once. */
export function VentaRapidaScreen({ navigation, route }: PropsDe<'VentaRapida'>) {
  const { venta, cambiar, teclear, empezarOtra } = useVenta(route.params);
  const { modo, leyendo, fallo, loadAuth } = useModo();
  const { simplificadas } = modo;
  const { comprador } = venta;
  const { compacta } = useAlto();
  // In dollars, for display and checks. The sale itself stays in cents: 1999 typed becomes 19.99
  // here.
  const monto = aDolares(venta.centavos);
  const [hoja, setHoja] = useState<'cobro' | 'cliente' | null>(null);
  const cobros = useCobrosConTarjeta();
  // The customer list is asked for once a sheet is open, as the keypad alone has no use for it.
  const clientes = useAgenda(hoja !== null);
  // otraVenta can be passed before its place in the code because function declarations are
  // hoisted. It uses cobro when called, by which time this line has run.
  const cobro = useCobroRapido({ modo, navigation, loadAuth, alOtraVenta: otraVenta });
  // False also while the range is being read, so the invoice's preparations do not start before it
  // is known that an invoice is needed.
  const conFactura = !simplificadas && !leyendo;
  useEffect(() => void (conFactura && traerLaEmision()), [conFactura]);
  // porRetomar waits for the reading to end, because resuming a held sale needs the mode settled.
  // The keypad must get alTeclear and not teclear, or this hook would not see the keys.
  const { intentada, alTeclear } = useIntentada({
    venta,
    teclear,
    cobro,
    porRetomar: !!route.params?.enEspera && !leyendo,
  });

  // Everything goes together: with cobro not forgotten, its pagada or lista would still cover the
  // keypad of the new sale. The authorisation is read again because the sale just made may have
  // used a number of the range.
  function otraVenta() {
    setHoja(null);
    cobro.olvidar();
    empezarOtra();
    void loadAuth();
  }

  // While the mode is being read this checks as FSV. That verdict charges nothing, as the button
  // shows itself loading meanwhile, and it is worked out again once the mode is known.
  const veredicto = loQueFaltaParaCobrar({
    documento: conFactura ? '01' : 'FSV',
    total: monto,
    receptor: receptorConocidoDe(comprador, venta.correo),
    firma: useFirmaParaCobrar({ activo: conFactura }),
    negocio: useProfileStore((s) => s.company),
  });
  const falta = veredicto.listo ? null : veredicto;
  // Compares this sale with those on hold before taking payment. seguir opens the payment sheet;
  // if it turns out to be the same sale, a new one is started so that it is not charged twice. The
  // total goes in cents.
  const alElegirPago = () =>
    siNoEsLaMisma(
      navigation,
      { dteId: venta.dteId, total: venta.centavos },
      { seguir: () => setHoja('cobro'), alSerLaMisma: empezarOtra },
    );
  // The amount and the missing data are checked again here because the preparation takes time, and
  // the sale may have changed before it ends.
  const conNumeracion = useAntesDeCobrar(() => monto > 0 && !falta && alElegirPago());
  // Sales under the simplified range skip the invoice's preparation and go straight to the
  // comparison with held sales.
  const abrirCobro = () => (simplificadas ? alElegirPago() : conNumeracion.hacer());

  // The first reason that applies is the one shown on the button, and null leaves it enabled. The
  // order matters: with nothing typed and the signature missing, it asks for the amount first. The
  // limit applies under the simplified range alone, since larger sales go as an invoice.
  const impedimento = () => {
    if (simplificadas && pasaDelTope(venta.centavos)) return `Más de $${TOPE_FSV}: va con Factura`;
    if (monto === 0) return 'Escribe el monto';
    if (!falta) return null;
    if (falta.que === 'negocio') return 'Faltan datos de tu negocio';
    return falta.que === 'firma' ? 'Sin tu firma no se cobra' : 'Faltan los datos de tu cliente';
  };
  const impide = impedimento();
  // Null without a simplified range, and then no badge is drawn. A range with 0 left still shows
  // its badge, since the test is against null.
  const quedan = simplificadas && numerosQueQuedan(simplificadas);
  const vuelto = vueltoDe(venta);

  // Built once and placed in one of two spots: above the amount on a normal screen, after the
  // sale's own notices on a compact one.
  const avisos = (
    <>
      <LinksEsperando activo={cobros.paso !== 'conectar'} />
      {fallo && (
        <NoCargo titulo="No pudimos leer tu rango" alReintentar={loadAuth}>
          Mientras tanto, cada venta sale como Factura de consumidor final.
        </NoCargo>
      )}
      {!fallo && !leyendo && <AvisoDelRango modo={modo} />}
    </>
  );
  // Shown inside PagoRecibido when a payment was received and by itself otherwise; its presence
  // also keeps the payment sheet closed. Change is passed for method 01 when it is above zero and
  // the sale carries no avisoDeAntes.
  const lista = cobro.lista && (
    <VistaDeVentaLista
      lista={cobro.lista}
      pagada={!!cobro.pagada}
      efectivo={
        cobro.lista.metodo === '01' && !cobro.lista.avisoDeAntes && vuelto > 0
          ? { billete: venta.billete ?? 0, vuelto }
          : null
      }
      alOtraVenta={otraVenta}
    />
  );

  // The overlay at the end covers work done with no sheet open, such as resuming a sale.
  return (
    <Pantalla>
      <View style={e.llena} aria-hidden={hoja !== null}>
        <Cuerpo fijo style={e.cuerpo}>
          <Cab
            titulo="Venta Rápida"
            detalle={leyendo ? undefined : nombreDelDocumento(modo)}
            derecha={
              quedan !== null && (
                <View accessible accessibilityLabel={`Te quedan ${quedan} números en tu rango`}>
                  <Pastilla
                    tono={quedan < RANGO_CORTO ? 'espera' : 'nulo'}
                  >{`${quedan} N°`}</Pastilla>
                </View>
              )
            }
          />
          <ScrollView
            bounces={false}
            showsVerticalScrollIndicator={false}
            contentContainerStyle={e.arriba}
          >
            {/* Where there is no room for both, the sale at hand speaks first. */}
            {!(compacta && intentada) && <EnEspera compacto aLaMano={venta.dteId} />}
            {/* Where room is short, nothing else pushes the amount out of sight. */}
            {!compacta && avisos}
            <Monto centavos={venta.centavos} modo={modo} />
            <AvisosDeLaVenta
              venta={venta}
              intentada={intentada}
              alRetomar={() => cobro.retomar(venta)}
              falta={falta}
              conFactura={conFactura}
              alPedirCliente={() => setHoja('cliente')}
            />
            {compacta && avisos}
          </ScrollView>
          <Teclas teclear={alTeclear} />
          <Boton
            variante="verde"
            apagado={impide !== null}
            // Which document it gets is not known yet.
            cargando={!impide && leyendo}
            cifra={impide ? undefined : formatCurrency(monto)}
            accessibilityLabel={impide ?? `Cobrar ${formatCurrency(monto)}`}
            onPress={abrirCobro}
          >
            {impide ?? 'Cobrar'}
          </Boton>
        </Cuerpo>
      </View>
      {hoja === 'cobro' && !cobro.pagada && !lista && (
        <HojaDeCobroRapido
          venta={venta}
          modo={modo}
          cobro={cobro}
          cobros={cobros}
          clientes={clientes}
          alCambiar={cambiar}
          alCerrar={() => setHoja(null)}
        />
      )}
      {cobro.pagada ? (
        <PagoRecibido
          monto={monto}
          emitiendo={cobro.pagada === 'emitiendo'}
          alCorregir={
            cobro.pagada === 'rechazada'
              ? () => navigation.navigate('InvoiceDetail', { invoiceId: venta.dteId })
              : null
          }
          alOtraVenta={otraVenta}
        >
          {lista}
        </PagoRecibido>
      ) : (
        lista
      )}
      <LoadingOverlay visible={cobro.ocupado && hoja === null} message="Revisando tu venta…" />
      <HojaDelCliente
        visible={hoja === 'cliente'}
        cliente={comprador}
        alCerrar={() => setHoja(null)}
        alListo={(otro) => {
          // The sale keeps the email apart from the buyer, and the check of what is missing reads
          // both, so they are changed in one go.
          cambiar({ comprador: otro, correo: otro.correo });
          setHoja(null);
        }}
      />
    </Pantalla>
  );
}

const e = StyleSheet.create({
  llena: { flex: 1 },
  cuerpo: { gap: 12 },
  arriba: { flexGrow: 1, gap: 10 },
});
