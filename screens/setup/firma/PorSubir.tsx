/*
 * Explains how to get a certificate uploaded from a computer, both for a first one and for a
 * renewal. Whether the state holds a certificate chooses between the two: the heading, the
 * notices, the first step's text and the second footer button all depend on it. The steps only
 * inform; the work is done by the firma object, which shares or copies the link and reads the
 * state again on request.
 */
import { StyleSheet, Text } from 'react-native';
import { PAGINA_DEL_CERTIFICADO_CORTA } from '@/lib/api/certificado';
import type { NavegacionApp } from '@/lib/navegacion';
import { diaSV } from '@/lib/utils/fechas/diaSV';
import { diaEnPalabras } from '@/lib/utils/fechas/fechaEnPalabras';
import {
  Aviso,
  Bajada,
  Boton,
  Cuerpo,
  DosBotones,
  Em,
  Fuerte,
  Ilustracion,
  PasoDeLinea,
  Pie,
  Titular,
} from '@/ui';
import { app, letra } from '@/ui/tokens';
import { Cabeza } from './Cabeza';
import type { Firma } from './useFirma';

/**
 * The navigation serves only the help link of the first step, which a renewal doesn't show.
 */
interface Props {
  firma: Firma;
  navigation: NavegacionApp;
  salir: () => void;
}

/** No certificate yet, or one that is over: how a new one is uploaded. */
export function PorSubir({ firma, navigation, salir }: Props) {
  // The state must have been read before this is rendered. Any certificate found here is announced
  // as expired, without looking at its validity, so the caller must not bring one that is still in
  // force.
  const { certificate } = firma.estado!;
  // In a renewal the footer offers "Ya la renové", which checks again and shows itself busy
  // meanwhile, so the header is the only way out. Without a certificate that place is taken by "Lo
  // hago después", which leaves. The expiry date may be missing, and then the notice just asks for
  // a new file. The help link is a Text nested in another and would flow on the same line, so it
  // starts with a line break. The explicit blank before the bold words is needed because JSX drops
  // the one at the end of a line.
  return (
    <>
      <Cuerpo conPie={190}>
        <Cabeza alCerrar={salir} />
        {certificate ? (
          <>
            <Titular style={e.titular}>
              Tu firma <Em>venció</Em>
            </Titular>
            <Bajada style={e.bajada}>
              Sin una firma vigente, Hacienda no recibe tus facturas. Se renueva igual que la
              primera vez.
            </Bajada>
            <Aviso tono="error" titulo="El certificado ya no es válido" style={e.aviso}>
              {certificate.valid_until
                ? `Venció el ${diaEnPalabras(diaSV(certificate.valid_until))}.`
                : 'Hay que subir uno nuevo.'}
            </Aviso>
          </>
        ) : (
          <>
            <Ilustracion nombre="firmaCert" ancho={220} style={e.dibujo} />
            <Titular>
              Activa tu <Em>firma</Em>
            </Titular>
            <Bajada style={e.bajada}>
              Hacienda pide firmar cada factura con tu certificado. Se sube{' '}
              <Fuerte>una sola vez</Fuerte>, desde una computadora.
            </Bajada>
          </>
        )}
        <PasoDeLinea
          n={1}
          titulo={certificate ? 'Pide el nuevo en Hacienda' : 'Descarga tu certificado'}
          estado="actual"
        >
          <Text style={e.archivo}>
            Es el archivo .crt del portal de Hacienda.
            {!certificate && (
              <Text
                accessibilityRole="link"
                onPress={() => navigation.navigate('MHSupport')}
                style={e.enlace}
              >
                {'\n'}¿Cómo lo obtengo?
              </Text>
            )}
          </Text>
        </PasoDeLinea>
        <PasoDeLinea n={2} titulo="Entra desde la computadora">
          {`${PAGINA_DEL_CERTIFICADO_CORTA}, con tu mismo correo.`}
        </PasoDeLinea>
        <PasoDeLinea n={3} titulo="Súbelo y confirma" ultimo>
          Te mandamos un código al correo para confirmar.
        </PasoDeLinea>
        {!certificate && (
          <Aviso icono="candado" titulo="Va cifrado y es sólo tuyo" style={e.candado}>
            Nadie más puede firmar a nombre de tu negocio.
          </Aviso>
        )}
      </Cuerpo>
      <Pie>
        <Boton icono="compartir" onPress={firma.compartir}>
          Mandarme el enlace
        </Boton>
        <DosBotones style={e.dos}>
          <Boton style={e.crece} tamano="m" variante="suave" onPress={firma.copiar}>
            Copiar enlace
          </Boton>
          {certificate ? (
            <Boton
              style={e.crece}
              tamano="m"
              variante="suave"
              cargando={firma.revisar.ocupado}
              onPress={firma.revisar.hacer}
            >
              Ya la renové
            </Boton>
          ) : (
            <Boton style={e.crece} tamano="m" variante="suave" onPress={salir}>
              Lo hago después
            </Boton>
          )}
        </DosBotones>
      </Pie>
    </>
  );
}

/**
 * In archivo the shared letter style is spread first, so that the size and margin written after it
 * win.
 */
const e = StyleSheet.create({
  // As wide as their words: halves would cut the longer ones on a small phone.
  dos: { flexWrap: 'wrap' },
  crece: { flexGrow: 1 },
  titular: { marginTop: 28 },
  bajada: { marginTop: 8, marginBottom: 24 },
  dibujo: { alignSelf: 'center', marginTop: 12, marginBottom: 8 },
  archivo: { ...letra.bajada, fontSize: 14, marginTop: 2 },
  enlace: { lineHeight: 30, color: app.menta },
  aviso: { marginBottom: 24 },
  candado: { marginTop: 26 },
});
