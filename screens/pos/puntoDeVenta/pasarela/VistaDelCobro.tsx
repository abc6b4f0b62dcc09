/*
 * Draws a gateway charge that still waits for its money: amount, QR, time left and the ways out.
 * MarcoDelCobro frames it and hands back mandale, which is placed among the actions at the bottom.
 * The cobro carries both what was asked (pedido) and what came of it (creado); until creado is
 * there, the view falls back on pedido or leaves its details out. Nothing here finds out that the
 * money is in.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { cronometro } from '@/lib/cobros/tiempos';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import { Aviso, Boton, Chico, Cifra, Pastilla, Sobre, useAhora } from '@/ui';
import { MarcoDeQr } from '../../cobros/MarcoDeQr';
import { MarcoDelCobro } from '../../venta/MarcoDelCobro';
import type { CobroEnCurso, Pasarela } from '../../venta/useCobroEnCurso';
import { DOCUMENTOS, type Ticket } from '../ticket/ticket';
import { HojaDeLoQueVe } from './hojas';

/** Only tells the time: a charge is still paid after it. */
function Vence({ instante }: { instante: number }) {
  // The clock is read in this small component, so its ticks redraw one line and not the QR, and
  // the hook may come and go with the countdown.
  return <Chico>{`Expira en ${cronometro(useAhora().getTime(), instante)}`}</Chico>;
}

interface Props {
  cobro: CobroEnCurso;
  /**
   * Goes on to MarcoDelCobro as well; the view itself only calls its cancelar.
   */
  pasarela: Pasarela;
  /**
   * Gives the kind of document and whether there is a table. The amount comes from the charge, so
   * a part shows its own and not the total of the sale.
   */
  ticket: Ticket;
  /** "Parte 2 de 3", when one part of a split is charged. */
  parte?: string | null;
  /** Begins as a link to send. */
  comoLink?: boolean;
}

/** A gateway charge while it waits for its money. */
export function VistaDelCobro({ cobro, pasarela, ticket, parte, comoLink = false }: Props) {
  const { pedido, creado, pidiendo } = cobro;
  const [explicando, setExplicando] = useState(false);
  // The rail of the created charge wins over the one asked for. It picks title, icon and texts,
  // and a QuickPay charge has no button for what the customer sees.
  const delBanco = (creado?.rail ?? pedido.rail) === 'quickpay';
  // A time that is missing or unreadable parses to NaN, and then no countdown is drawn.
  const vence = Date.parse(creado?.venceEn ?? '');

  return (
    <>
      <MarcoDelCobro
        cobro={cobro}
        pasarela={pasarela}
        venta={{ documento: ticket.documento, dividido: !!parte, mesa: !!ticket.mesa }}
        comoLink={comoLink}
        titulo={delBanco ? 'Banco / QuickPay' : 'Cobro con tarjeta'}
        detalle={`${DOCUMENTOS[ticket.documento].nombre} · ${formatCurrency(pedido.amount)}`}
        promesa="la factura sale sola por el total de la venta"
      >
        {({ mandale }) => (
          <>
            <View style={e.centro}>
              {!!parte && <Pastilla style={e.pastilla}>{`${parte} — pago dividido`}</Pastilla>}
              <View style={e.monto}>
                <Sobre>Tu cliente paga</Sobre>
                <Cifra monto={pedido.amount} />
              </View>
              <Pastilla icono={delBanco ? 'telefono' : 'qr'} alto={30} style={e.pastilla}>
                {delBanco
                  ? 'Escanea desde Chivo, Nequi o tu banca en línea'
                  : 'Escanea con la cámara y paga con tarjeta'}
              </Pastilla>
              <MarcoDeQr qr={creado?.urlQr} />
              <Pastilla vivo tono="info" alto={30} style={e.pastilla}>
                Esperando el pago…
              </Pastilla>
              {!Number.isNaN(vence) && <Vence instante={vence} />}
            </View>
            <View style={e.abajo}>
              <Aviso>
                {delBanco
                  ? 'La factura sale en cuanto entra el pago.'
                  : 'Al pagar, Wompi nos da su correo y la factura le llega sola.'}
              </Aviso>
              {mandale}
              <View>
                <Boton
                  variante="texto"
                  cargando={pidiendo === 'cancelar'}
                  onPress={pasarela.cancelar}
                >
                  {parte ? 'Cancelar esta parte' : 'Cancelar'}
                </Boton>
                {!delBanco && (
                  <Boton variante="texto" onPress={() => setExplicando(true)}>
                    Ver lo que ve tu cliente
                  </Boton>
                )}
              </View>
            </View>
          </>
        )}
      </MarcoDelCobro>
      {explicando && <HojaDeLoQueVe alCerrar={() => setExplicando(false)} />}
    </>
  );
}

/**
 * The centre grows into the spare height, which keeps the notice and the buttons below it.
 */
const e = StyleSheet.create({
  centro: {
    flexGrow: 1,
    alignItems: 'center',
    justifyContent: 'center',
    gap: 14,
    paddingVertical: 16,
  },
  monto: { alignItems: 'center', gap: 6, maxWidth: '100%' },
  pastilla: { alignSelf: 'center', maxWidth: '100%' },
  abajo: { gap: 10 },
});
