import { useState } from 'react';
import { Keyboard, StyleSheet, View } from 'react-native';
import type { Rail } from '@/lib/cobros/pedidoDeCobro';
import { showAlert } from '@/lib/device/showAlert';
import type { NavegacionApp } from '@/lib/navegacion';
import { AvisoDelTotal } from '@/screens/comunes/AvisoDelTotal';
import { Boton, HojaEnPantalla, Segmento } from '@/ui';
import { useCederElPaso } from '@/ui/rebote/useCederElPaso';
import { app } from '@/ui/tokens';
import type { CobrosConTarjeta } from '../../cobros/useCobrosConTarjeta';
import { PanelDeActivacion } from '../../venta/PanelDeActivacion';
import type { Pasarela } from '../../venta/useCobroEnCurso';
import { BotonesDelPie } from '../BotonesDelPie';
import { VistaDelCobro } from '../pasarela/VistaDelCobro';
import type { TicketVivo } from '../ticket/crearTicketVivo';
import { type Cuentas, enDinero } from '../ticket/cuentasDelTicket';
import type { Ticket } from '../ticket/ticket';
import { CabezaDelCobro } from './CabezaDelCobro';
import { MetodoUnico } from './MetodoUnico';
import { type Abierta, abrirParte, ParteAbierta, parteDe, sePuedeCobrar } from './ParteAbierta';
import { Partes } from './Partes';
import { efectivoDe, formaNueva, METODOS, type Metodo, noAlcanza } from './piezas';
import { proceedToReview } from './proceedToReview';
import {
  dividir,
  loCobrado,
  loQueResta,
  numeroDeLaParte,
  porCobrar,
  SIN_REPARTIR,
} from './reparto';
import { useCobroPorPartes } from './useCobroPorPartes';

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
  alCambiarContribuyente: () => void;
  alCerrar: () => void;
}

/** Where the cashier says how a sale was paid: in one form, or in parts. */
export function HojaDeCobro(props: Props) {
  const { ticketVivo, ticket, cuentas, cobros, pasarela, navigation, alCerrar } = props;
  const { reparto } = ticket;
  const { total } = cuentas;
  const cobrado = loCobrado(reparto);
  const resta = loQueResta(reparto, total);
  const [forma, setForma] = useState(() => formaNueva(props.metodoInicial));
  const [abierta, setAbierta] = useState<Abierta | null>(null);
  const [pidioActivar, setPidioActivar] = useState(false);
  // The button that notes a part's money stands where "Cobrar parte" stood.
  useCederElPaso(abierta?.id);
  const activando = pidioActivar && cobros.paso !== 'listo';
  const { ocupado, cobrarParte } = useCobroPorPartes({
    ticketVivo,
    total,
    pasarela,
    navigation,
    alCobrar: () => setAbierta(null),
    alSalir: alCerrar,
  });

  const conTarjeta = (cobrar: () => void) => {
    Keyboard.dismiss();
    if (cobros.paso === 'listo') cobrar();
    else setPidioActivar(true);
  };

  /** Charged in any other way, a part that did reach the register would stand in it twice. */
  function faltaConfirmar(): boolean {
    if (ticket.sinConfirmar === 0) return false;
    showAlert(
      'Falta confirmar una parte',
      `Cobraste ${enDinero(ticket.sinConfirmar)} y no sabemos si se anotaron. Confirma esa parte otra vez: se anota una sola vez.`,
    );
    return true;
  }

  function cerrarCobro() {
    if (ocupado) return;
    if (activando) return setPidioActivar(false);
    if (abierta) return setAbierta(null);
    if (cobrado === 0) return alCerrar();
    showAlert(
      `Ya cobraste ${enDinero(cobrado)} de esta venta`,
      `Faltan ${enDinero(resta)}. Si sales, lo cobrado queda en tu caja; vuelve a «Cobrar» para terminarla y que salga la factura.`,
      [
        { text: 'Seguir cobrando', style: 'cancel' },
        { text: 'Salir', onPress: alCerrar },
      ],
    );
  }

  function elegirModo(dividido: boolean) {
    if (dividido === !!reparto || faltaConfirmar()) return;
    if (cobrado === 0)
      return ticketVivo.poner({ reparto: dividido ? dividir(SIN_REPARTIR, total, 2) : null });
    showAlert(
      'Ya cobraste una parte',
      `Hay ${enDinero(cobrado)} en tu caja de esta venta. Termina de cobrar lo que falta por partes.`,
    );
  }

  function handleCobroConfirm() {
    alCerrar();
    void proceedToReview(ticketVivo, navigation, {
      paymentMethod: forma.metodo,
      efectivo: efectivoDe(forma, total),
    });
  }

  const parte =
    abierta &&
    reparto &&
    `Parte ${numeroDeLaParte(reparto, parteDe(abierta))} de ${reparto.partes.length}`;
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

  const botonPrincipal = () => {
    if (abierta)
      return (
        <Boton
          variante="verde"
          apagado={!sePuedeCobrar(abierta, resta)}
          cargando={ocupado}
          onPress={() => cobrarParte(parteDe(abierta), false)}
        >
          {METODOS[abierta.metodo].confirmaParte}
        </Boton>
      );
    if (!reparto)
      return (
        <Boton variante="verde" apagado={noAlcanza(forma, total)} onPress={handleCobroConfirm}>
          {METODOS[forma.metodo].confirma}
        </Boton>
      );
    const siguiente = porCobrar(reparto).find(({ centavos }) => centavos > 0);
    return (
      <Boton
        variante="verde"
        apagado={!siguiente}
        cifra={siguiente && enDinero(siguiente.centavos)}
        onPress={() => siguiente && setAbierta(abrirParte(siguiente, resta))}
      >
        {siguiente ? `Cobrar parte ${numeroDeLaParte(reparto, siguiente)}` : 'Divide la cuenta'}
      </Boton>
    );
  };

  return (
    <HojaEnPantalla
      visible
      titulo={parte ?? undefined}
      alCerrar={cerrarCobro}
      pie={
        <BotonesDelPie
          salida={cobrado > 0 && !abierta ? 'Salir' : 'Volver'}
          alSalir={cerrarCobro}
          ocupado={ocupado}
        >
          {botonPrincipal()}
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
            alCambiar={setAbierta}
            alQr={() =>
              sePuedeCobrar(abierta, resta) &&
              !faltaConfirmar() &&
              conTarjeta(() => cobrarParte(parteDe(abierta), true))
            }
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
              alCambiar={elegirModo}
              style={e.pista}
            />
            {reparto ? (
              <Partes
                reparto={reparto}
                total={total}
                alCambiar={(otro) => ticketVivo.poner({ reparto: otro })}
                alAbrir={(una) => setAbierta(abrirParte(una, resta))}
              />
            ) : (
              <MetodoUnico
                ticket={ticket}
                total={total}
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

const e = StyleSheet.create({
  cuerpo: { gap: 14, paddingBottom: 6 },
  intocable: { pointerEvents: 'none' },
  pista: { backgroundColor: app.s1 },
});
