import { useState } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import type { CobroCreado } from '@/lib/cobros/pedidoDeCobro';
import { puedeQuedarPorCobrar } from '@/lib/cobros/puedeMandarLink';
import { cronometro } from '@/lib/cobros/tiempos';
import {
  Bajada,
  Boton,
  Cab,
  Chico,
  Cifra,
  Cuerpo,
  DosBotones,
  Mitad,
  Pastilla,
  Sobre,
  useAhora,
} from '@/ui';
import { MarcoDeQr } from '../../cobros/MarcoDeQr';
import { useCompartirLink } from '../../cobros/useCompartirLink';
import { Cubierta } from '../../venta/Cubierta';
import { LinkDelCobro, MandaleElLink } from '../../venta/LinkDelCobro';
import type { CobroEnCurso, Pasarela } from '../../venta/useCobroEnCurso';
import { LuzQueGira } from './LuzQueGira';
import { useTapLink } from './useTapLink';

function Esperando({ desde }: { desde: number }) {
  return (
    <Pastilla vivo tono="info" alto={30} style={e.pastilla}>
      {`Esperando el pago · ${cronometro(desde, useAhora().getTime())}`}
    </Pastilla>
  );
}

interface Props {
  cobro: CobroEnCurso;
  creado: CobroCreado;
  pasarela: Pasarela;
  comoLink: boolean;
}

/** A quick sale's gateway charge while it waits for its money. */
export function CobroEnEspera({ cobro, creado, pasarela, comoLink }: Props) {
  const { pedido, pidiendo } = cobro;
  const { urlQr, urlEnlace, rail } = creado;
  const [desde] = useState(Date.now);
  const [esLink, setEsLink] = useState(comoLink);
  const link = useCompartirLink(pedido.amount, urlEnlace, creado.intentId);
  const conTapLink = useTapLink(urlEnlace);
  const lado = Math.min(232, useWindowDimensions().width - 100);
  const delBanco = rail === 'quickpay';
  const simplificada = !pedido.mode;
  const despues = puedeQuedarPorCobrar({
    documento: '01',
    total: pedido.amount,
    rail,
    identificado: !!pedido.receptor && creado.receptorGuardado,
  });
  const como = delBanco
    ? 'Lo escanea con la app de su banco.'
    : 'Lo escanea con la cámara y paga con su tarjeta.';
  const luego = simplificada ? 'se emite sola la factura simplificada' : 'la factura sale sola';

  return (
    <Cubierta alVolver={pasarela.cancelar}>
      <Cuerpo>
        <Cab
          cierra
          titulo={delBanco ? 'Banco o QuickPay' : esLink ? 'Link de pago' : 'Escanea para pagar'}
          detalle={simplificada ? 'Factura simplificada' : 'Factura de consumidor final'}
          etiqueta={esLink ? 'Cancelar el link' : 'Cancelar el cobro'}
          alVolver={pasarela.cancelar}
        />
        {esLink ? (
          <LinkDelCobro
            cobro={cobro}
            pasarela={pasarela}
            link={link}
            despues={despues}
            promesa="la factura sale sola"
            alMostrarQr={() => setEsLink(false)}
          />
        ) : (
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
            {!!urlEnlace && !delBanco && <MandaleElLink onPress={() => setEsLink(true)} />}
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
              {despues.si && (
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
      </Cuerpo>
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
  monto: { maxWidth: '100%', marginTop: -8 },
  pastilla: { alignSelf: 'center', maxWidth: '100%' },
  carta: { borderRadius: 36 },
  texto: { textAlign: 'center' },
  botones: { marginTop: 10 },
});
