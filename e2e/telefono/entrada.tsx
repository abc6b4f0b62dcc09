import {
  NavigationContext,
  NavigationRouteContext,
  PreventRemoveContext,
} from '@react-navigation/native';
import { Component, type ComponentType, type ReactNode } from 'react';
import { AppRegistry } from 'react-native';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { PANTALLAS } from '@/app/routes';
import { PAGINAS } from '@/screens/galeria/paginas';

/** Registers every screen and every page of the gallery; `correr.ts` draws them one by one. */

const nada = () => {};
const RESPUESTAS: Record<string, unknown> = {
  isFocused: () => true,
  canGoBack: () => true,
  addListener: () => nada,
  getParent: nada,
  getState: () => ({ index: 0, routes: [] }),
};
// biome-ignore lint/suspicious/noExplicitAny: a stand-in for the navigator.
const navigation: any = new Proxy(RESPUESTAS, { get: (de, nombre: string) => de[nombre] ?? nada });

const SALIDA_LIBRE = { preventedRoutes: {}, setPreventRemove: nada, notifyPreventRemove: nada };

const MEDIDAS = {
  frame: { x: 0, y: 0, width: 412, height: 915 },
  insets: { top: 24, right: 0, bottom: 16, left: 0 },
};

class Red extends Component<{ children: ReactNode }> {
  override state = { cayo: false };
  static getDerivedStateFromError = () => ({ cayo: true });
  override componentDidCatch(error: Error) {
    console.error(error.stack);
  }
  override render() {
    return this.state.cayo ? null : this.props.children;
  }
}

async function registrar(nombre: string, cargar: () => Promise<{ default: unknown }>) {
  // biome-ignore lint/suspicious/noExplicitAny: each screen takes the props of its own route.
  const Pantalla = (await cargar()).default as ComponentType<any>;
  const route = { key: nombre, name: nombre, params: {} };
  AppRegistry.registerComponent(nombre, () => () => (
    <Red>
      <SafeAreaProvider initialMetrics={MEDIDAS}>
        <NavigationContext value={navigation}>
          <NavigationRouteContext value={route}>
            <PreventRemoveContext value={SALIDA_LIBRE}>
              <Pantalla navigation={navigation} route={route} />
            </PreventRemoveContext>
          </NavigationRouteContext>
        </NavigationContext>
      </SafeAreaProvider>
    </Red>
  ));
  return nombre;
}

Object.assign(globalThis, {
  registradas: Promise.all(
    Object.entries({ ...PANTALLAS, ...PAGINAS }).map(([nombre, cargar]) =>
      registrar(nombre, cargar),
    ),
  ),
});
