/*
 * Runs the payment sheet of a ticket, in one form or in parts. The ticket's `reparto` decides the
 * mode: the split lives in the live ticket, while the single form is local state here. Three views
 * compete for the screen, in this order: a gateway charge in progress, the activation of card
 * payments, and the sheet itself. Confirming a single payment first asks the gateway about an
 * earlier charge and then whether the ticket is still the same, before going on to the review.
 */
import { useState } from 'react';
import { Keyboard, StyleSheet, View } from 'react-native';
import type { Rail } from '@/lib/cobros/pedidoDeCobro';
import { useAccion } from '@/lib/hooks/useAccion';
import type { NavegacionApp } from '@/lib/navegacion';
import { AvisoDelTotal } from '@/screens/comunes/AvisoDelTotal';
import { Boton, HojaEnPantalla, Segmento } from '@/ui';
import { app } from '@/ui/tokens';
import type { CobrosConTarjeta } from '../../cobros/useCobrosConTarjeta';
import { PanelDeActivacion } from '../../venta/PanelDeActivacion';
import type { Cobro } from '../../venta/servidor';
import type { Pasarela } from '../../venta/useCobroEnCurso';
import { BotonesDelPie } from '../BotonesDelPie';
import { VistaDelCobro } from '../pasarela/VistaDelCobro';
import type { TicketVivo } from '../ticket/crearTicketVivo';
import type { Cuentas } from '../ticket/cuentasDelTicket';
import type { Ticket } from '../ticket/ticket';
import { BotonDeLaParte } from './BotonDeLaParte';
import { CabezaDelCobro } from './CabezaDelCobro';
import { MetodoUnico } from './MetodoUnico';
import { abrirParte, ParteAbierta, parteDe } from './ParteAbierta';
import { Partes } from './Partes';
import { efectivoDe, formaNueva, METODOS, type Metodo, noAlcanza } from './piezas';
import { proceedToReview } from './proceedToReview';
import { numeroDeLaParte, SIN_REPARTIR } from './reparto';
import { usePagoDividido } from './usePagoDividido';

/**
 * The values are booleans because the selected one is simply whether the ticket has a `reparto`.
 */
const MODOS = [
  { valor: false, etiqueta: 'Método único' },
  { valor: true, etiqueta: 'Pago dividido' },
];

interface Props {
  ticketVivo: TicketVivo;
  ticket: Ticket;
  cuentas: Cuentas;
  metodoInicial: Metodo;
  cobros: CobrosConTarjeta;
  pasarela: Pasarela;
  navigation: NavegacionApp;
  /** The whole sale is to be charged through the gateway. */
  alPasarela: (rail: Rail, comoLink: boolean) => void;
  /** A charge that was given up has paid the sale after all. */
  alEstarPagada: (cobro: Cobro) => unknown;
  alCambiarContribuyente: () => void;
  alCerrar: () => void;
}

/** Where the cashier says how a sale was paid: in one form, or in parts. */
export function HojaDeCobro(props: Props) {
  const { ticketVivo, ticket, cuentas, cobros, pasarela, navigation, alCerrar } = props;
  const { reparto } = ticket;
  const { total, propinaAparte } = cuentas;
  // The initial method is read on the first render alone; a later change of that prop does not
  // touch what the cashier has picked.
  const [forma, setForma] = useState(() => formaNueva(props.metodoInicial));
  const [pidioActivar, setPidioActivar] = useState(false);
  // Derived and not stored: once the card setup reaches 'listo' the activation panel goes away by
  // itself, even with the flag still set.
  const activando = pidioActivar && cobros.paso !== 'listo';

  // Gate for gateway charges, in single and split mode alike. If cards are not ready it opens the
  // activation and does not keep `cobrar`, so the cashier has to press again afterwards.
  const conTarjeta = (cobrar: () => void) => {
    Keyboard.dismiss();
    if (cobros.paso === 'listo') cobrar();
    else setPidioActivar(true);
  };
  const dividido = usePagoDividido({
    ticketVivo,
    ticket,
    total,
    pasarela,
    navigation,
    conTarjeta,
    alSalir: alCerrar,
  });
  const { abierta, resta } = dividido;

  // The sale is confirmed by hand only through `siNoSePago`, which takes one path for an unpaid
  // document and another for a charge that did pay it. Skipping it could record the same sale as
  // paid twice.
  const confirmacion = useAccion(() =>
    pasarela.siNoSePago(
      ticket.dteId,
      async () => {
        // Asked before closing and acted on after it: the sheet closes either way, but a ticket
        // that changed meanwhile does not go on to the review with these amounts.
        const sigue = await ticketVivo.sigueIgual();
        alCerrar();
        if (!sigue) return;
        return proceedToReview(ticketVivo, navigation, {
          paymentMethod: forma.metodo,
          efectivo: efectivoDe(forma, total + propinaAparte, propinaAparte),
        });
      },
      (cobro) => {
        // Here the method chosen on the sheet is dropped, as the money came in through the charge
        // that is handed on.
        alCerrar();
        return props.alEstarPagada(cobro);
      },
    ),
  );
  // Either action blocks the sheet, so a part and a whole sale cannot be confirmed at once.
  const ocupado = dividido.ocupado || confirmacion.ocupado;

  // Leaving is ignored while something is being charged. From the activation it goes back one step
  // to the sheet; otherwise the split payment's `volver` handles it.
  function cerrarCobro() {
    if (ocupado) return;
    if (activando) setPidioActivar(false);
    else dividido.volver();
  }

  // Stays empty unless a part is open and the ticket is split, so the sheet then has no title. The
  // open part goes through `parteDe` because the numbering works on parts, not on the typed form.
  const parte =
    abierta &&
    reparto &&
    `Parte ${numeroDeLaParte(reparto, parteDe(abierta))} de ${reparto.partes.length}`;
  // Comes after the hooks above, which must run on each render, and before the activation, so a
  // charge in progress is not hidden by it.
  if (pasarela.enCurso)
    return (
      <VistaDelCobro cobro={pasarela.enCurso} pasarela={pasarela} ticket={ticket} parte={parte} />
    );

  if (activando)
    return (
      <HojaEnPantalla visible titulo="Cobros con tarjeta" alCerrar={cerrarCobro}>
        <PanelDeActivacion cobros={cobros} alVolver={() => setPidioActivar(false)} />
      </HojaEnPantalla>
    );

  // An open part keeps the part button even when the ticket has no `reparto`; `SIN_REPARTIR`
  // stands in for it then. The single payment is checked against total plus separate tip: with
  // $10.00 and $1.00, cash below $11.00 keeps the button off.
  return (
    <HojaEnPantalla
      visible
      titulo={parte ?? undefined}
      alCerrar={cerrarCobro}
      pie={
        <BotonesDelPie
          salida={dividido.cobrado > 0 && !abierta ? 'Salir' : 'Volver'}
          alSalir={cerrarCobro}
          ocupado={ocupado}
        >
          {reparto || abierta ? (
            <BotonDeLaParte reparto={reparto ?? SIN_REPARTIR} dividido={dividido} />
          ) : (
            <Boton
              variante="verde"
              apagado={noAlcanza(forma, total + propinaAparte)}
              cargando={confirmacion.ocupado}
              onPress={() => confirmacion.hacer()}
            >
              {METODOS[forma.metodo].confirma}
            </Boton>
          )}
        </BotonesDelPie>
      }
    >
      <View style={[e.cuerpo, ocupado && e.intocable]}>
        <AvisoDelTotal tipo={ticket.documento} cuentas={cuentas} />
        {abierta ? (
          <ParteAbierta
            abierta={abierta}
            total={total}
            resta={resta}
            alCambiar={dividido.setAbierta}
            alQr={() => dividido.cobrarConQr(abierta)}
          />
        ) : (
          <>
            <CabezaDelCobro
              ticket={ticket}
              total={total}
              alCambiarContribuyente={props.alCambiarContribuyente}
            />
            <Segmento
              etiqueta="Cómo se cobra"
              opciones={MODOS}
              valor={!!reparto}
              alCambiar={dividido.elegirModo}
              style={e.pista}
            />
            {reparto ? (
              <Partes
                reparto={reparto}
                total={total}
                propina={propinaAparte}
                alCambiar={(otro) => ticketVivo.poner({ reparto: otro })}
                alAbrir={(una) => dividido.setAbierta(abrirParte(una, resta))}
              />
            ) : (
              <MetodoUnico
                ticket={ticket}
                total={total}
                propina={propinaAparte}
                forma={forma}
                alCambiar={setForma}
                alPasarela={(rail, comoLink = false) =>
                  conTarjeta(() => props.alPasarela(rail, comoLink))
                }
              />
            )}
          </>
        )}
      </View>
    </HojaEnPantalla>
  );
}

/**
 * `intocable` stops touches on the body while busy, so the method and amounts stay as they were
 * when the charge began. The footer lies outside that view and receives `ocupado` itself.
 */
const e = StyleSheet.create({
  cuerpo: { gap: 14, paddingBottom: 6 },
  intocable: { pointerEvents: 'none' },
  pista: { backgroundColor: app.s1 },
});
