/*
 * Builds the root stack from the table of routes and keeps push registration tied to the current
 * company. Each name in PANTALLAS becomes one screen, with its component from pantallaDe, so a
 * route added there needs no change here unless it wants its own options.
 */
import type { NativeStackNavigationOptions } from '@react-navigation/native-stack';
import { useEffect } from 'react';
import { registerForPush } from '@/lib/push/avisos';
import { useProfileStore } from '@/stores/useProfileStore';
import { crearPila } from './crearPila';
import { pantallaDe } from './pantallas';
import { PANTALLAS, type Rutas } from './routes';

const Pila = crearPila<Rutas>();

/** The bottom bar changes between these: they replace each other rather than slide in. */
const DE_LA_BARRA: NativeStackNavigationOptions = { animation: 'fade', animationDuration: 160 };
/**
 * Routes not named here get undefined and keep the navigator's slide from the right.
 */
const OPCIONES: Partial<Record<keyof Rutas, NativeStackNavigationOptions>> = {
  Ajustes: DE_LA_BARRA,
  Contingencia: DE_LA_BARRA,
  QuintavelaTesmo: DE_LA_BARRA,
  BarcodeScanner: { presentation: 'fullScreenModal' },
};

/**
 * Made once, outside the component: a screen whose component changed between renders would be
 * mounted anew and lose its state.
 */
const RUTAS = (Object.keys(PANTALLAS) as (keyof Rutas)[]).map((nombre) => ({
  nombre,
  Pantalla: pantallaDe(nombre),
}));

export function RootNavigator() {
  // Selecting only the id spares a render when other profile data changes. Registration waits for
  // a company and runs again when another takes its place.
  const empresa = useProfileStore((s) => s.company?.id);
  useEffect(() => {
    if (empresa) registerForPush(empresa);
  }, [empresa]);

  return (
    <Pila.Navigator
      initialRouteName="Splash"
      screenOptions={{
        headerShown: false,
        animation: 'slide_from_right',
        gestureEnabled: false,
        fullScreenGestureEnabled: false,
        contentStyle: { backgroundColor: '#050807' },
      }}
    >
      {RUTAS.map(({ nombre, Pantalla }) => (
        <Pila.Screen key={nombre} name={nombre} component={Pantalla} options={OPCIONES[nombre]} />
      ))}
    </Pila.Navigator>
  );
}
