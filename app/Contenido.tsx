/*
 * Starts the app: it sets the listeners, loads the fonts, and then draws the navigator with its
 * notices and the verification sheet. Escuchas is mounted from the first render, so taps and links
 * are heard while the fonts still load. Work that can wait, such as the session, is started after
 * the first frame. Once the navigator is ready, each change of its state passes through alCambiar,
 * which reports the current route and sets off what depends on it.
 */
import { NavigationContainer } from '@react-navigation/native';
import { StatusBar } from 'expo-status-bar';
import { useEffect, useState } from 'react';
import { View } from 'react-native';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { primerCuadro } from '@/lib/device/primerCuadro';
import { quitarSplash } from '@/lib/device/splashNativo';
import { navegacionRaiz } from '@/lib/navegacion';
import { track } from '@/lib/posthog';
import { escucharToquesDeAvisos, prepararAvisosAlArrancar } from '@/lib/push/avisos';
import { Sentry } from '@/lib/sentry';
import { vigilarEstaSesion } from '@/lib/sesion/vigilante';
import { recordarLaCuenta } from '@/stores/cuentaRecordada';
import { initializeAuthListener } from '@/stores/useAuthStore';
import { useProfileStore } from '@/stores/useProfileStore';
import { vaciarLaMemoria } from '@/stores/vaciarLaMemoria';
import { WebAlertModal } from '@/ui/avisos/WebAlertModal';
import { cargarFuentes } from '@/ui/cargarFuentes';
import { letrasPuestas } from '@/ui/letras';
import { cederElPaso } from '@/ui/rebote/cederElPaso';
import { escuchaDeToques } from '@/ui/rebote/escuchaDeToques';
import { SinRebote } from '@/ui/rebote/SinRebote';
import { AvisoDeActualizacion } from './AvisoDeActualizacion';
import { escucharBotonDelNavegador } from './botonDelNavegador';
import { destinos } from './destinos';
import { escucharEnlaces } from './escucharEnlaces';
import { HojaDeVerificacion } from './HojaDeVerificacion';
import { medidasIniciales } from './medidasIniciales';
import { precargarDesde } from './pantallas';
import { RootNavigator } from './RootNavigator';
import { sincronizarSolo } from './sincronizarSolo';

const TITULO = 'Quintavela — Facturación Electrónica DTE';

/**
 * Runs for the first route and for later ones. Destinations are handed over here because a route
 * on show proves that the navigator can take them.
 */
function alMostrar(ruta: string) {
  track.screenViewed(ruta);
  destinos.entregar();
  precargarDesde(ruta);
}

/**
 * The container does not call onStateChange for its initial state, so the first screen is reported
 * from onReady.
 */
function alEmpezar() {
  const ruta = navegacionRaiz.getCurrentRoute()?.name;
  if (ruta) alMostrar(ruta);
}

/**
 * The way is yielded even when no route can be read; the breadcrumb and the rest need a name.
 */
function alCambiar() {
  cederElPaso();
  const ruta = navegacionRaiz.getCurrentRoute()?.name;
  if (!ruta) return;
  Sentry.addBreadcrumb({ category: 'navigation', message: ruta, level: 'info' });
  alMostrar(ruta);
}

/** What the app starts with. It stands before the screens, so that it listens before they ask. */
function Escuchas() {
  useEffect(() => {
    // Each call answers the function that stops it, and the cleanup runs them all on unmount.
    const parar = [
      escucharToquesDeAvisos((datos) => destinos.abrir(datos.pantalla)),
      escucharEnlaces(),
      escucharBotonDelNavegador(),
      sincronizarSolo(),
    ];
    primerCuadro().then(() => {
      initializeAuthListener();
      recordarLaCuenta();
      // The profile id goes in as a function, so the watcher reads the id of the moment and not
      // the one at start.
      vigilarEstaSesion(vaciarLaMemoria, () => useProfileStore.getState().profile?.id);
      prepararAvisosAlArrancar();
    });
    return () => {
      for (const detener of parar) detener();
    };
  }, []);

  return null;
}

/** Nothing is drawn until the fonts have loaded. */
export function Contenido() {
  const [conLetras, setConLetras] = useState(letrasPuestas);
  useEffect(() => {
    // The catch stands before the finally: a failed load is only logged, and the app still draws,
    // with whatever letters the system has.
    cargarFuentes()
      .catch((error) => console.warn('Font preload failed:', error))
      .finally(() => setConLetras(true));
  }, []);

  // The splash goes on the first layout of the View, which is mounted only once the letters are
  // in.
  return (
    <>
      <Escuchas />
      {conLetras && (
        <SafeAreaProvider initialMetrics={medidasIniciales}>
          <StatusBar style="light" />
          <View {...escuchaDeToques} style={{ flex: 1 }} onLayout={quitarSplash}>
            <NavigationContainer
              ref={navegacionRaiz}
              documentTitle={{ formatter: () => TITULO }}
              onReady={alEmpezar}
              onStateChange={alCambiar}
            >
              <RootNavigator />
              <WebAlertModal />
              <AvisoDeActualizacion />
            </NavigationContainer>
            <SinRebote />
          </View>
          <HojaDeVerificacion />
        </SafeAreaProvider>
      )}
    </>
  );
}
