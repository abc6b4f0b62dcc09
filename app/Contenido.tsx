import { NavigationContainer } from '@react-navigation/native';
import { StatusBar } from 'expo-status-bar';
import { useEffect, useState } from 'react';
import { View } from 'react-native';
import { initialWindowMetrics, SafeAreaProvider } from 'react-native-safe-area-context';
import { quitarSplash } from '@/lib/device/splashNativo';
import { navegacionRaiz } from '@/lib/navegacion';
import { track } from '@/lib/posthog';
import { escucharToquesDeAvisos, prepararAvisosAlArrancar } from '@/lib/push/avisos';
import { Sentry } from '@/lib/sentry';
import { vigilarEstaSesion } from '@/lib/sesion/vigilante';
import { initializeAuthListener } from '@/stores/useAuthStore';
import { vaciarLaMemoria } from '@/stores/vaciarLaMemoria';
import { WebAlertModal } from '@/ui/avisos/WebAlertModal';
import { cargarFuentes } from '@/ui/cargarFuentes';
import { AvisoDeActualizacion } from './AvisoDeActualizacion';
import { escucharBotonDelNavegador } from './botonDelNavegador';
import { destinos } from './destinos';
import { escucharEnlaces } from './escucharEnlaces';
import { HojaDeVerificacion } from './HojaDeVerificacion';
import { precargarDesde } from './pantallas';
import { RootNavigator } from './RootNavigator';
import { sincronizarSolo } from './sincronizarSolo';

const TITULO = 'Quintavela — Facturación Electrónica DTE';

function alMostrar(ruta: string) {
  track.screenViewed(ruta);
  destinos.entregar();
  precargarDesde(ruta);
}

function alEmpezar() {
  const ruta = navegacionRaiz.getCurrentRoute()?.name;
  if (ruta) alMostrar(ruta);
}

function alCambiar() {
  const ruta = navegacionRaiz.getCurrentRoute()?.name;
  if (!ruta) return;
  Sentry.addBreadcrumb({ category: 'navigation', message: ruta, level: 'info' });
  alMostrar(ruta);
}

/** What the app starts with, and what it draws once its letters are there. */
export function Contenido() {
  const [conLetras, setConLetras] = useState(false);

  useEffect(() => {
    const parar = [
      escucharToquesDeAvisos((datos) => destinos.abrir(datos.pantalla)),
      escucharEnlaces(),
      escucharBotonDelNavegador(),
      sincronizarSolo(),
    ];
    cargarFuentes()
      .catch((error) => console.warn('Font preload failed:', error))
      .finally(() => setConLetras(true));
    initializeAuthListener();
    vigilarEstaSesion(vaciarLaMemoria);
    prepararAvisosAlArrancar();
    return () => {
      for (const detener of parar) detener();
    };
  }, []);

  if (!conLetras) return null;
  return (
    <SafeAreaProvider initialMetrics={initialWindowMetrics}>
      <StatusBar style="light" />
      <View style={{ flex: 1 }} onLayout={quitarSplash}>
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
      </View>
      <HojaDeVerificacion />
    </SafeAreaProvider>
  );
}
