import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { puedeMandarLink, puedeQuedarPorCobrar } from '@/lib/cobros/puedeMandarLink';
import { cronometro } from '@/lib/cobros/tiempos';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import { Aviso, Boton, Cab, Chico, Cifra, Cuerpo, Pastilla, Sobre, useAhora } from '@/ui';
import { MarcoDeQr } from '../../cobros/MarcoDeQr';
import { useCompartirLink } from '../../cobros/useCompartirLink';
import { Cubierta } from '../../venta/Cubierta';
import { LinkDelCobro, MandaleElLink } from '../../venta/LinkDelCobro';
import type { CobroEnCurso, Pasarela } from '../../venta/useCobroEnCurso';
import { DOCUMENTOS, type Ticket } from '../ticket/ticket';
import { HojaDeLoQueVe } from './hojas';

/** Only tells the time: a charge is still paid after it. */
function Vence({ instante }: { instante: number }) {
  return <Chico>{`Expira en ${cronometro(useAhora().getTime(), instante)}`}</Chico>;
}

interface Props {
  cobro: CobroEnCurso;
  pasarela: Pasarela;
  ticket: Ticket;
  /** "Parte 2 de 3", when one part of a split is charged. */
  parte?: string | null;
  /** Begins as a link to send. */
  comoLink?: boolean;
}

/** A gateway charge while it waits for its money. */
export function VistaDelCobro({ cobro, pasarela, ticket, parte, comoLink = false }: Props) {
  const { pedido, creado, pidiendo } = cobro;
  const [pideLink, setPideLink] = useState(comoLink);
  const [explicando, setExplicando] = useState(false);
  const link = useCompartirLink(pedido.amount, creado?.urlEnlace ?? null, creado?.intentId);
  const rail = creado?.rail ?? pedido.rail;
  const delBanco = rail === 'quickpay';
  const venta = { documento: ticket.documento, dividido: !!parte, mesa: !!ticket.mesa };
  const seManda = !delBanco && puedeMandarLink(venta).si;
  const esLink = pideLink && seManda;
  const vence = Date.parse(creado?.venceEn ?? '');

  return (
    <Cubierta alVolver={pasarela.cancelar}>
      <Cuerpo>
        <Cab
          cierra
          titulo={delBanco ? 'Banco / QuickPay' : esLink ? 'Link de pago' : 'Cobro con tarjeta'}
          detalle={`${DOCUMENTOS[ticket.documento].nombre} · ${formatCurrency(pedido.amount)}`}
          etiqueta={esLink ? 'Cancelar el link' : 'Cancelar el cobro'}
          alVolver={pasarela.cancelar}
        />
        {esLink ? (
          <LinkDelCobro
            cobro={cobro}
            pasarela={pasarela}
            link={link}
            despues={puedeQuedarPorCobrar({
              ...venta,
              total: pedido.amount,
              rail,
              // Until the backend has answered, the buyer that it was sent.
              identificado: !!pedido.receptor && creado?.receptorGuardado !== false,
            })}
            promesa="la factura sale sola por el total de la venta"
            alMostrarQr={() => setPideLink(false)}
          />
        ) : (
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
              {seManda && !!creado?.urlEnlace && (
                <MandaleElLink onPress={() => setPideLink(true)} />
              )}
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
      </Cuerpo>
      {explicando && <HojaDeLoQueVe alCerrar={() => setExplicando(false)} />}
    </Cubierta>
  );
}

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
