/*
 * Turns each route name into a component that loads its screen's file on demand and offers a way
 * out when that fails. Loads go through one shared map of promises, so a screen that opens while
 * its file is being preloaded waits for the same load. What has arrived is kept in a second map,
 * which lets later mounts draw without a blank frame.
 */
import { type ComponentType, useEffect, useState } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { PaginaVieja } from '@/lib/actualizacion/PaginaVieja';
import { enReposo } from '@/lib/device/enReposo';
import { recargarPagina } from '@/lib/device/recargarPagina';
import type { NavegacionApp } from '@/lib/navegacion';
import { SplashScreen } from '@/screens/arranque/SplashScreen';
import { PANTALLAS, type Rutas, SIGUIENTES } from './routes';

type Ruta = keyof Rutas;
// biome-ignore lint/suspicious/noExplicitAny: each screen takes the props of its own route.
type Pantalla = ComponentType<any>;

/** The first screen comes with the app itself. */
const cargadas = new Map<Ruta, Pantalla>([['Splash', SplashScreen]]);
/**
 * Holds finished loads as well as running ones; only a failed one is taken out, so that a retry
 * asks again.
 */
const enCamino = new Map<Ruta, Promise<Pantalla>>();

function cargar(ruta: Ruta): Promise<Pantalla> {
  let carga = enCamino.get(ruta);
  if (!carga) {
    carga = PANTALLAS[ruta]().then((modulo) => modulo.default);
    enCamino.set(ruta, carga);
    carga.then(
      (pantalla) => cargadas.set(ruta, pantalla),
      () => enCamino.delete(ruta),
    );
  }
  return carga;
}

/** A route's screen: drawn at once when its file is here, else as soon as it has come. */
export function pantallaDe(ruta: Ruta) {
  // A new component type comes from each call, so call it once per route and outside rendering, or
  // React would remount the screen.
  return function PantallaDeRuta(props: { navigation: NavegacionApp }) {
    const [Contenido, setContenido] = useState<Pantalla | undefined>(() => cargadas.get(ruta));
    const [intento, setIntento] = useState(0);
    const [fallo, setFallo] = useState<unknown>(null);
    // biome-ignore lint/correctness/useExhaustiveDependencies: each attempt loads again.
    useEffect(() => {
      if (Contenido) return;
      let sigue = true;
      setFallo(null);
      // The screen is itself a function, and React would call it as an updater if it were handed
      // over bare.
      cargar(ruta).then(
        (pantalla) => sigue && setContenido(() => pantalla),
        (error) => sigue && setFallo(error),
      );
      // A load can outlast its screen; the late answer then changes nothing here, but the file
      // stays in the map.
      return () => {
        sigue = false;
      };
    }, [intento]);

    return (
      <View testID={`ruta-${ruta}`} style={estilos.fondo}>
        {Contenido ? (
          <Contenido {...props} />
        ) : (
          !!fallo && (
            <NoAbre
              navigation={props.navigation}
              fallo={fallo}
              alReintentar={() => setIntento(intento + 1)}
            />
          )
        )}
      </View>
    );
  };
}

interface PropsDeNoAbre {
  navigation: NavegacionApp;
  fallo: unknown;
  alReintentar: () => void;
}

function NoAbre({ navigation, fallo, alReintentar }: PropsDeNoAbre) {
  // Trying again can't help a page whose files the server has replaced, so this one error reloads
  // the page instead.
  const vieja = fallo instanceof PaginaVieja;
  return (
    <View style={estilos.falla}>
      <Text style={estilos.texto}>
        {vieja ? fallo.message : 'No pudimos abrir esta pantalla. Revisa tu conexión.'}
      </Text>
      <Pressable accessibilityRole="button" onPress={vieja ? recargarPagina : alReintentar}>
        <Text style={estilos.enlace}>{vieja ? 'Cargar de nuevo' : 'Reintentar'}</Text>
      </Pressable>
      {navigation.canGoBack() && (
        <Pressable accessibilityRole="button" onPress={navigation.goBack}>
          <Text style={estilos.enlace}>Volver</Text>
        </Pressable>
      )}
    </View>
  );
}

/** Brings what people open next from a route, one file at a time while nothing else runs. */
export function precargarDesde(ruta: string): void {
  // The list is worked off in its order: "Splash" brings "Welcome", then "Home". A failure ends
  // the chain quietly, and the next call picks up what is still absent.
  const faltan = (SIGUIENTES[ruta as Ruta] ?? []).filter((una) => !enCamino.has(una));
  const seguir = () => {
    const una = faltan.shift();
    if (una) enReposo(() => void cargar(una).then(seguir, () => undefined));
  };
  seguir();
}

const estilos = StyleSheet.create({
  fondo: { flex: 1, backgroundColor: '#050807' },
  falla: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: 12, padding: 24 },
  texto: { fontSize: 16, textAlign: 'center', color: '#F2F6F3' },
  enlace: { padding: 12, fontSize: 16, color: '#4BE38A' },
});
