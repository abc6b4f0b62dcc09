import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { type ComponentType, lazy, Suspense } from 'react';
import { View } from 'react-native';
import { PANTALLAS, type Rutas } from './routes';

const Pila = createNativeStackNavigator<Rutas>();

// biome-ignore lint/suspicious/noExplicitAny: each screen takes the props of its own route.
function diferida(cargar: () => Promise<{ default: ComponentType<any> }>) {
  const Pantalla = lazy(cargar);
  return function PantallaDiferida(props: object) {
    return (
      <Suspense fallback={<View style={{ flex: 1, backgroundColor: '#05080A' }} />}>
        <Pantalla {...props} />
      </Suspense>
    );
  };
}

const RUTAS = (Object.keys(PANTALLAS) as (keyof Rutas)[]).map((nombre) => ({
  nombre,
  Pantalla: diferida(PANTALLAS[nombre]),
}));

export function RootNavigator() {
  return (
    <Pila.Navigator
      initialRouteName="Splash"
      screenOptions={{
        headerShown: false,
        animation: 'slide_from_right',
        gestureEnabled: false,
        fullScreenGestureEnabled: false,
      }}
    >
      {RUTAS.map(({ nombre, Pantalla }) => (
        <Pila.Screen key={nombre} name={nombre} component={Pantalla} />
      ))}
    </Pila.Navigator>
  );
}
