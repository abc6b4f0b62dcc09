/*
 * Keeps one live ticket for the life of the screen and hangs the whole sale on it: children change
 * it through ticketVivo, while this component subscribes to its store and passes down the ticket
 * and the accounts worked out from it. Charging first checks what is missing for the chosen
 * document, then opens the step that the ticket and its total call for. A single state holds the
 * open sheet, so opening one replaces another. The gateway charge has its own state in entero,
 * which also counts when the content behind is hidden from screen readers.
 */
import { useCallback, useEffect, useMemo, useState } from 'react';
import { Keyboard, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useStore } from 'zustand';
import { ambienteDeLaEmpresa } from '@/lib/fiscal/ambientes';
import type { PropsDe } from '@/lib/navegacion';
import { aDolares } from '@/lib/utils/dinero/centavos';
import { useLecturaDelCatalogo } from '@/screens/catalogue/useCatalogo';
import { completarElNegocio } from '@/screens/comunes/completarElNegocio';
import { compradorDe } from '@/stores/factura/borrador';
import { traerLaEmision } from '@/stores/factura/useInvoiceStore';
import { useProfileStore } from '@/stores/useProfileStore';
import { Cab, Margen, Pantalla, Redondo } from '@/ui';
import { arribaDelCuerpo } from '@/ui/marco/orillas';
import { medidas } from '@/ui/tokens';
import { EnEspera } from './enEspera/EnEspera';
import { vaciarAlEmitir } from './puntoDeVenta/cobro/proceedToReview';
import { useCobrar } from './puntoDeVenta/cobro/useCobrar';
import { HojasDelCobro, type PasoAbierto } from './puntoDeVenta/HojasDelCobro';
import { useCobroEntero } from './puntoDeVenta/pasarela/useCobroEntero';
import { AvisoDelTicket } from './puntoDeVenta/ticket/AvisoDelTicket';
import { BandaDeMesa } from './puntoDeVenta/ticket/BandaDeMesa';
import { crearTicketVivo } from './puntoDeVenta/ticket/crearTicketVivo';
import { cuentasDelTicket } from './puntoDeVenta/ticket/cuentasDelTicket';
import { HojaDelTicket } from './puntoDeVenta/ticket/HojaDelTicket';
import { HojaDeSuelto } from './puntoDeVenta/ticket/HojaDeSuelto';
import { Muelle } from './puntoDeVenta/ticket/Muelle';
import { siguientePaso, tieneDinero } from './puntoDeVenta/ticket/ticket';
import { useCuentaEnCaja } from './puntoDeVenta/ticket/useCuentaEnCaja';
import { useParametros } from './puntoDeVenta/ticket/useParametros';
import { Vitrina } from './puntoDeVenta/vitrina/Vitrina';
import {
  type FaltaParaCobrar,
  loQueFaltaParaCobrar,
  receptorConocidoDe,
} from './venta/loQueFaltaParaCobrar';
import { useFirmaParaCobrar } from './venta/useFirmaParaCobrar';

/** One state for all sheets: two are never open at once. */
type Abierta = 'ticket' | { suelto: string } | { paso: PasoAbierto } | null;

/** Sells from the catalogue. It issues nothing itself: a paid ticket goes to the document's last step. */
export function PuntoDeVentaScreen(props: PropsDe<'PuntoDeVenta'>) {
  const { navigation } = props;
  const orillas = useSafeAreaInsets();
  const cajero = useProfileStore((s) => s.profile?.full_name);
  const ambiente = useProfileStore((s) => ambienteDeLaEmpresa(s.company) ?? undefined);
  // The initializer runs once per mount, so a later change of the enEspera parameter does not
  // replace the ticket here. The setter is left out because the object must stay the same: effects
  // and callbacks depend on it.
  const [ticketVivo] = useState(() => crearTicketVivo(props.route.params?.enEspera));
  const ticket = useStore(ticketVivo.tienda);
  // The total in these accounts is in cents, and is passed on that way to the charging steps. The
  // check of what is missing takes dollars, so 1250 here becomes 12.5 there.
  const cuentas = useMemo(() => cuentasDelTicket(ticket, ambiente), [ticket, ambiente]);
  const [busqueda, setBusqueda] = useState('');
  const [abierta, setAbierta] = useState<Abierta>(null);
  const cerrar = () => setAbierta(null);
  const { leido, leer } = useLecturaDelCatalogo();
  const entero = useCobroEntero(ticketVivo, navigation);
  const hayLineas = ticket.lineas.length > 0;

  useParametros(props, ticketVivo, {
    catalogoLeido: leido,
    // A table's ticket arrives already filled, so its sheet opens for the cashier to see what is
    // on it.
    alCargarMesa: () => setAbierta('ticket'),
  });
  // What the call returns is handed to React as the effect's cleanup, so it is tied to this ticket
  // and ends with the screen.
  useEffect(() => vaciarAlEmitir(ticketVivo), [ticketVivo]);
  // Its document may go out from another phone: the sheets that were charging it close with the ticket.
  // biome-ignore lint/correctness/useExhaustiveDependencies: once a sale.
  useEffect(
    () => setAbierta((una) => (typeof una === 'object' && una && 'paso' in una ? null : una)),
    [ticket.dteId],
  );
  useCuentaEnCaja(ticket.mesa?.cuentaId);
  // A boolean and not the sheet itself, so the effect below runs on going from no sheet to one,
  // and not on moving from the ticket to a charging step. The void there keeps the result from
  // being returned to React as a cleanup.
  const aPuntoDeCobrar = abierta !== null;
  useEffect(() => void (aPuntoDeCobrar && traerLaEmision()), [aPuntoDeCobrar]);

  // Document 03 takes its buyer from the taxpayer's data, with an empty object when none was
  // given; the others use the plain buyer and email. The two hooks inside the argument are legal
  // because this call is unconditional, and must stay so.
  const veredicto = loQueFaltaParaCobrar({
    documento: ticket.documento,
    total: aDolares(cuentas.total),
    receptor:
      ticket.documento === '03'
        ? compradorDe(ticket.contribuyente ?? {})
        : receptorConocidoDe(ticket.comprador, ticket.correo),
    firma: useFirmaParaCobrar(),
    negocio: useProfileStore((s) => s.company),
  });
  // An empty ticket reports nothing missing, even when the verdict is not ready, so the notice
  // does not ask for data before there is something to sell.
  const falta = hayLineas && !veredicto.listo ? veredicto : null;

  // The single way into the charging sheets; null closes whatever is open. The old split is
  // cleared before the sheet is shown, so that its parts cannot add up to a total that has since
  // changed. Once the ticket holds money the split is kept, since it then tells what was paid.
  const abrirPaso = (paso: PasoAbierto | null) => {
    Keyboard.dismiss();
    // Parts that were only laid out were those of an earlier total.
    if (paso === 'cobro' && !tieneDinero(ticketVivo.actual())) ticketVivo.poner({ reparto: null });
    setAbierta(paso && { paso });
  };
  // Reads the ticket from the store and not from this render, so a change made just before the
  // press counts when choosing the step.
  const abrirCobro = () => abrirPaso(siguientePaso(ticketVivo.actual(), cuentas.total));
  // The dock, the notice and the ticket sheet share this one action, so its busy state shows on
  // the dock and on the sheet alike, wherever the charge began.
  const cobrar = useCobrar({
    ticketVivo,
    ticket,
    total: cuentas.total,
    falta,
    navigation,
    mostrar: setAbierta,
    abrirCobro,
  });
  // The signature and the business's data are completed outside the sheets of this screen, by
  // navigating. What concerns the buyer opens here: "cliente" leads to the short form, and
  // whatever remains to the taxpayer's.
  const resolverLoQueFalta = ({ que }: FaltaParaCobrar) => {
    if (que === 'firma') navigation.navigate('Firma');
    else if (que === 'negocio') completarElNegocio(navigation);
    else abrirPaso(que === 'cliente' ? 'soloCliente' : 'contrib');
  };
  // Since ticketVivo does not change, the callback keeps its identity and Vitrina gets the same
  // one on each render.
  const alSuelto = useCallback(
    (suelto: string) => {
      Keyboard.dismiss();
      // A ticket that can no longer be changed opens no sheet, so no name and price are typed that
      // could not be added.
      if (ticketVivo.sePuedeCambiar()) setAbierta({ suelto });
    },
    [ticketVivo],
  );

  // A gateway charge can cover the screen with no sheet open, which is why abierta alone does not
  // settle it.
  const tapada = abierta !== null || !!entero.pasarela.enCurso || entero.porCobrar !== null;
  // typeof null is also "object", so a closed state passes through as null, and the "ticket"
  // string becomes null too. What is left is an object, told apart below by its suelto or paso
  // key.
  const hoja = typeof abierta === 'object' ? abierta : null;
  return (
    <Pantalla>
      <View style={e.llena} aria-hidden={tapada}>
        <Margen style={[e.columna, { paddingTop: arribaDelCuerpo(orillas) }]}>
          <Cab
            titulo="Punto de Venta"
            detalle={cajero ? `${cajero} en turno` : undefined}
            derecha={
              <View style={e.botones}>
                <Redondo
                  icono="escanear"
                  etiqueta="Escanear"
                  onPress={() => navigation.navigate('BarcodeScanner', { mode: 'pos' })}
                />
                <Redondo
                  icono="salon"
                  etiqueta="Salón"
                  onPress={() => navigation.navigate('Salon')}
                />
              </View>
            }
          />
          {ticket.mesa && (
            <BandaDeMesa
              mesa={ticket.mesa}
              propinaIncluida={cuentas.propina > 0}
              alSoltar={() =>
                ticketVivo.preguntarPorElDinero('Soltar', navigation) || ticketVivo.vaciar()
              }
            />
          )}
        </Margen>
        <Vitrina
          ticketVivo={ticketVivo}
          busqueda={busqueda}
          alBuscar={setBusqueda}
          alSuelto={alSuelto}
          leido={leido}
          alReleer={leer}
        />
        <View style={[e.columna, e.pie, { paddingBottom: Math.max(orillas.bottom, 12) }]}>
          <EnEspera compacto aLaMano={ticket.dteId} />
          <AvisoDelTicket
            ticket={ticket}
            cuentas={cuentas}
            falta={falta}
            alResolver={resolverLoQueFalta}
            alCobrar={cobrar.hacer}
            alEmpezarOtra={ticketVivo.empezarOtra}
          />
          <Muelle
            documento={ticket.documento}
            cuentas={cuentas}
            alVerTicket={() => setAbierta('ticket')}
            alCobrar={cobrar.hacer}
            cobrando={cobrar.ocupado}
          />
        </View>
      </View>
      {abierta === 'ticket' && (
        <HojaDelTicket
          ticketVivo={ticketVivo}
          ticket={ticket}
          cuentas={cuentas}
          alCobrar={cobrar.hacer}
          cobrando={cobrar.ocupado}
          alCerrar={cerrar}
        />
      )}
      {hoja && 'suelto' in hoja && (
        <HojaDeSuelto
          nombreInicial={hoja.suelto}
          alCerrar={cerrar}
          alAgregar={(nombre, precio) => {
            ticketVivo.agregarSuelto(nombre, precio);
            // The search text was for the item just added by hand, so it is cleared to bring the
            // catalogue back for the next one.
            setBusqueda('');
            cerrar();
          }}
        />
      )}
      <HojasDelCobro
        {...props}
        ticketVivo={ticketVivo}
        ticket={ticket}
        cuentas={cuentas}
        paso={hoja && 'paso' in hoja ? hoja.paso : null}
        alPaso={abrirPaso}
        entero={entero}
      />
    </Pantalla>
  );
}

const e = StyleSheet.create({
  llena: { flex: 1 },
  columna: { width: '100%', maxWidth: medidas.columna, alignSelf: 'center', gap: 10 },
  botones: { flexDirection: 'row', gap: 8 },
  pie: { paddingTop: 8, paddingHorizontal: 12 },
});
