/*
 * Shows the QR of a gateway charge that already exists, with the time waited and the ways out of
 * it. The charge itself lives in `pasarela`: the buttons call its cancelar and dejarPorCobrar, and
 * the result comes back through `cobro`. MarcoDelCobro wraps the content and hands it two things
 * through its render function, the `mandale` element and whether the charge may be left for later.
 * No payment is detected here; the view goes away when its parent stops rendering it.
 */
import { useState } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import type { CobroCreado } from '@/lib/cobros/pedidoDeCobro';
import { cronometro } from '@/lib/cobros/tiempos';
import { Bajada, Boton, Chico, Cifra, DosBotones, Mitad, Pastilla, Sobre, useAhora } from '@/ui';
import { MarcoDeQr } from '../../cobros/MarcoDeQr';
import { MarcoDelCobro } from '../../venta/MarcoDelCobro';
import type { CobroEnCurso, Pasarela } from '../../venta/useCobroEnCurso';
import { LuzQueGira } from './LuzQueGira';
import { useTapLink } from './useTapLink';

/**
 * Kept as its own component so that the updates of useAhora re-render this pill and not the QR and
 * the rest of the view.
 */
function Esperando({ desde }: { desde: number }) {
  return (
    <Pastilla vivo tono="info" alto={30} style={e.pastilla}>
      {`Esperando el pago · ${cronometro(desde, useAhora().getTime())}`}
    </Pastilla>
  );
}

interface Props {
  cobro: CobroEnCurso;
  /**
   * Passed apart from `cobro`, whose own `creado` may be null; the parent renders this view once
   * it is there.
   */
  creado: CobroCreado;
  pasarela: Pasarela;
  comoLink: boolean;
}

/** A quick sale's gateway charge while it waits for its money. */
export function CobroEnEspera({ cobro, creado, pasarela, comoLink }: Props) {
  // While a request waits, its button shows the spinner. The other one is not disabled, but a
  // press on it does nothing, because the gateway hook ignores requests while one is pending.
  const { pedido, pidiendo } = cobro;
  const { urlQr, urlEnlace, rail } = creado;
  // Date.now is handed over uncalled, so React runs it once, on mount. The wait is therefore
  // counted from when this view appeared, and a remount starts it again from zero.
  const [desde] = useState(Date.now);
  const conTapLink = useTapLink(urlEnlace);
  // Leaves 100 points for margins and the light around the code: a 320-wide window gives 220, and
  // from 332 upwards it stays at 232.
  const lado = Math.min(232, useWindowDimensions().width - 100);
  const delBanco = rail === 'quickpay';
  // A request without a `mode` is presented as a simplified invoice; this changes the wording
  // here, not the charge.
  const simplificada = !pedido.mode;
  const como = delBanco
    ? 'Lo escanea con la app de su banco.'
    : 'Lo escanea con la cámara y paga con su tarjeta.';
  const luego = simplificada ? 'se emite sola la factura simplificada' : 'la factura sale sola';

  // 'Cobrar después' appears only if the frame allows it through `puedeQuedar`; without it the
  // cancel button stands alone in the row.
  return (
    <MarcoDelCobro
      cobro={cobro}
      pasarela={pasarela}
      venta={{ documento: '01' }}
      comoLink={comoLink}
      titulo={delBanco ? 'Banco o QuickPay' : 'Escanea para pagar'}
      detalle={simplificada ? 'Factura simplificada' : 'Factura de consumidor final'}
      promesa="la factura sale sola"
    >
      {({ mandale, puedeQuedar }) => (
        <>
          <View style={e.centro}>
            <Sobre>Tu cliente paga</Sobre>
            <Cifra monto={pedido.amount} style={e.monto} />
            {delBanco && (
              <Pastilla icono="telefono" alto={30} style={e.pastilla}>
                Escanea desde Chivo, Nequi o tu banca en línea
              </Pastilla>
            )}
            <LuzQueGira lado={lado + 32}>
              <MarcoDeQr qr={urlQr} lado={lado} tinta="#0B1410" style={e.carta} />
            </LuzQueGira>
            <Esperando desde={desde} />
            <Bajada style={e.texto}>{`${como} Apenas pague, ${luego}.`}</Bajada>
            {conTapLink && (
              <Chico style={e.texto}>
                TapLink activo: también puede acercar su teléfono al tuyo.
              </Chico>
            )}
          </View>
          {mandale}
          <DosBotones style={e.botones}>
            <Mitad>
              <Boton
                variante="suave"
                tamano="m"
                cargando={pidiendo === 'cancelar'}
                onPress={pasarela.cancelar}
              >
                Otro método
              </Boton>
            </Mitad>
            {puedeQuedar && (
              <Mitad>
                <Boton
                  variante="suave"
                  tamano="m"
                  icono="reloj"
                  cargando={pidiendo === 'dejar'}
                  onPress={pasarela.dejarPorCobrar}
                >
                  Cobrar después
                </Boton>
              </Mitad>
            )}
          </DosBotones>
        </>
      )}
    </MarcoDelCobro>
  );
}

/**
 * The negative margin on `monto` takes back part of the 14 gap, so the amount sits 6 below its
 * heading.
 */
const e = StyleSheet.create({
  centro: {
    flexGrow: 1,
    alignItems: 'center',
    justifyContent: 'center',
    gap: 14,
    paddingVertical: 16,
  },
  monto: { maxWidth: '100%', marginTop: -8 },
  pastilla: { alignSelf: 'center', maxWidth: '100%' },
  carta: { borderRadius: 36 },
  texto: { textAlign: 'center' },
  botones: { marginTop: 10 },
});
