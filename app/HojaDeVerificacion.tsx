/*
 * Shows a web page in a bottom sheet and hands its verdict to whoever asked for it. The asker
 * reaches abrir through cuandoPidanLaFicha; abrir keeps the callback in a ref, mounts a fresh web
 * view and opens the sheet. The page may answer by message or by going to an address, and several
 * web view events look for that address. They all end in responder, which closes the sheet and
 * calls the callback once. Closing the sheet, a newer request or an unmount answers "cancelada",
 * so no asker is left waiting.
 */
import { useEffect, useRef, useState } from 'react';
import { ActivityIndicator, Linking, Modal, Pressable, StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import {
  cargaPermitidaEnLaHoja,
  esDelProveedor,
  type FichaHumana,
  fichaDeLaDireccion,
  fichaDelMensaje,
  PAGINA_DE_VERIFICACION,
} from '@/lib/otp/paginaDeVerificacion';
import { cuandoPidanLaFicha } from '@/lib/otp/pedirFichaHumana';
import { FAMILIA } from '@/ui/familia';
import { Icono } from '@/ui/onboarding/Icono';
import { noche } from '@/ui/onboarding/tokens';

type Responder = (ficha: FichaHumana) => void;
/**
 * A type taken through import() is erased when compiled, so it does not load the package that
 * otraVez loads on demand.
 */
type Pagina = typeof import('react-native-webview').WebView;

/** Shows the page that checks that a person asks for a code. One request at a time, one answer each. */
export function HojaDeVerificacion() {
  const orillas = useSafeAreaInsets();
  // A ref and not state, because several events can bring the same answer before the next render,
  // and the second must already find it empty.
  const pendiente = useRef<Responder | null>(null);
  const [visible, setVisible] = useState(false);
  // Serves as the web view's key: a new number throws the old page away and loads a new one.
  const [vez, setVez] = useState(0);
  // "cargando" lays the spinner over the page, "cargada" uncovers it, and "fallo" removes the page
  // and offers a retry.
  const [estado, setEstado] = useState<'cargando' | 'cargada' | 'fallo'>('cargando');
  const [Pagina, setPagina] = useState<Pagina | null>(null);

  // Runs for a new request and for the retry button. The spinner covers the wait for the package
  // as well as for the page, and a package that cannot be loaded ends in the same failure view.
  // The setter gets a function that returns WebView, since React would call a bare component as an
  // updater.
  const otraVez = () => {
    setEstado('cargando');
    setVez((antes) => antes + 1);
    // The web view is heavy, and only who signs in needs it.
    import('react-native-webview').then(
      ({ WebView }) => setPagina(() => WebView),
      () => setEstado('fallo'),
    );
  };

  // Answers true only when it delivered something. A null ficha means that the message or address
  // held no answer; an empty ref means that the answer was already given. For example, if
  // onLoadStart and onLoadProgress tell of the same final address, the first delivers and the
  // second gets false. The ref is emptied before the callback runs, so a callback that asks again
  // at once does not lose its new request.
  const responder = (ficha: FichaHumana | null) => {
    const aQuien = pendiente.current;
    if (!ficha || !aQuien) return false;
    pendiente.current = null;
    setVisible(false);
    aQuien(ficha);
    return true;
  };
  const cancelar = () => void responder({ estado: 'cancelada' });

  // The ref keeps the function of the first render, so the effect below registers it once. That is
  // sound because it touches only refs and state setters, which do not change between renders. If
  // B asks while A still waits, A hears "cancelada" and B takes its place.
  const abrir = useRef((nuevo: Responder) => {
    pendiente.current?.({ estado: 'cancelada' });
    pendiente.current = nuevo;
    otraVez();
    setVisible(true);
  }).current;

  // On unmount it first withdraws the registration, so that no request reaches a sheet that is
  // gone, and then cancels the one that waits.
  useEffect(() => {
    cuandoPidanLaFicha(abrir);
    return () => {
      cuandoPidanLaFicha(null);
      pendiente.current?.({ estado: 'cancelada' });
      pendiente.current = null;
    };
  }, [abrir]);

  /** A page that reports by going to an address is heard whichever event tells of it. */
  const mirar = ({ nativeEvent: { url } }: { nativeEvent: { url: string } }) =>
    void responder(fichaDeLaDireccion(url));

  // The page is mounted only while the sheet is visible, the package is in and nothing has failed.
  // In onShouldStartLoadWithRequest, an address that carries the answer is delivered and not
  // loaded; other addresses go on only if cargaPermitidaEnLaHoja lets them. The spinner's cover
  // lets touches through to the page, while the failure cover takes them for its button.
  return (
    <Modal
      visible={visible}
      transparent
      animationType="slide"
      statusBarTranslucent
      navigationBarTranslucent
      onRequestClose={cancelar}
    >
      <View style={e.velo}>
        <View style={[e.hoja, { marginBottom: Math.max(orillas.bottom, 16) + 8 }]}>
          <View style={e.asa} />
          <View style={e.cabeza}>
            <Text accessibilityRole="header" style={e.titulo}>
              Antes de mandarte el código
            </Text>
            <Pressable
              accessibilityRole="button"
              accessibilityLabel="Cancelar"
              hitSlop={10}
              onPress={cancelar}
              style={e.cerrar}
            >
              <Icono nombre="cerrar" tamano={20} color={noche.texto2} />
            </Pressable>
          </View>
          <Text style={e.texto}>
            Confirma que eres una persona: así nadie puede pedir códigos a tu nombre con un
            programa.
          </Text>
          <View style={e.marco}>
            {visible && Pagina && estado !== 'fallo' && (
              <Pagina
                key={vez}
                source={{ uri: PAGINA_DE_VERIFICACION }}
                style={e.pagina}
                originWhitelist={['*']}
                javaScriptEnabled
                domStorageEnabled
                thirdPartyCookiesEnabled
                mixedContentMode="never"
                allowFileAccess={false}
                allowsLinkPreview={false}
                bounces={false}
                overScrollMode="never"
                textZoom={100}
                webviewDebuggingEnabled={false}
                setSupportMultipleWindows
                onMessage={({ nativeEvent: { data, url } }) =>
                  void responder(fichaDelMensaje(data, url))
                }
                onShouldStartLoadWithRequest={({ url, isTopFrame }) =>
                  !responder(fichaDeLaDireccion(url)) && cargaPermitidaEnLaHoja(url, isTopFrame)
                }
                onOpenWindow={({ nativeEvent: { targetUrl } }) => {
                  // A link that wants its own window opens outside the app if it belongs to the
                  // provider; others are dropped.
                  if (esDelProveedor(targetUrl)) Linking.openURL(targetUrl).catch(() => undefined);
                }}
                onLoadStart={mirar}
                onLoadProgress={mirar}
                onNavigationStateChange={({ url }) => void responder(fichaDeLaDireccion(url))}
                onLoadEnd={(evento) => {
                  mirar(evento);
                  // The web view also reports the end of a load that failed, so only "cargando"
                  // may become "cargada" and a failure stays on view.
                  setEstado((antes) => (antes === 'cargando' ? 'cargada' : antes));
                }}
                onError={() => setEstado('fallo')}
                onHttpError={() => setEstado('fallo')}
              />
            )}
            {estado === 'cargando' && (
              <View style={[e.tapa, e.sinToques]}>
                <ActivityIndicator color={noche.verde} />
              </View>
            )}
            {estado === 'fallo' && (
              <View style={e.tapa}>
                <Text style={e.tituloDeFallo}>No pudimos abrir la verificación</Text>
                <Text style={[e.texto, e.centrado]}>Revisa tu conexión e inténtalo de nuevo.</Text>
                <Pressable accessibilityRole="button" onPress={otraVez} style={e.boton}>
                  <Text style={e.enElBoton}>Reintentar</Text>
                </Pressable>
              </View>
            )}
          </View>
        </View>
      </View>
    </Modal>
  );
}

const e = StyleSheet.create({
  velo: {
    flex: 1,
    justifyContent: 'flex-end',
    paddingHorizontal: 8,
    backgroundColor: 'rgba(0,0,0,0.66)',
  },
  hoja: {
    gap: 14,
    padding: 20,
    paddingTop: 10,
    borderRadius: 30,
    borderWidth: 1,
    borderColor: noche.linea2,
    backgroundColor: noche.fondo2,
  },
  asa: {
    alignSelf: 'center',
    width: 38,
    height: 4,
    borderRadius: 2,
    backgroundColor: noche.linea3,
  },
  cabeza: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  titulo: { flex: 1, fontFamily: FAMILIA.sansFuerte, fontSize: 20, color: noche.texto },
  cerrar: {
    alignItems: 'center',
    justifyContent: 'center',
    width: 36,
    height: 36,
    borderRadius: 18,
    backgroundColor: noche.fondo3,
  },
  texto: { fontFamily: FAMILIA.sans, fontSize: 15, lineHeight: 22, color: noche.texto2 },
  centrado: { textAlign: 'center' },
  marco: { height: 236, overflow: 'hidden', borderRadius: 20, backgroundColor: noche.fondo3 },
  pagina: { flex: 1, backgroundColor: 'transparent' },
  tapa: {
    ...StyleSheet.absoluteFill,
    alignItems: 'center',
    justifyContent: 'center',
    gap: 8,
    padding: 20,
    backgroundColor: noche.fondo3,
  },
  sinToques: { pointerEvents: 'none' },
  tituloDeFallo: { fontFamily: FAMILIA.sansFuerte, fontSize: 17, color: noche.texto },
  boton: {
    marginTop: 8,
    paddingVertical: 12,
    paddingHorizontal: 28,
    borderRadius: 24,
    backgroundColor: noche.verde,
  },
  enElBoton: { fontFamily: FAMILIA.sansFuerte, fontSize: 15, color: noche.tinta },
});
