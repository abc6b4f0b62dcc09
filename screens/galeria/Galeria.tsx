import { NavigationContainer } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { type ComponentType, lazy, Suspense, useEffect, useState } from 'react';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { quitarMarcaDeLaPagina } from '@/lib/device/splashNativo';
import { Cab, Cuerpo, Fila, Grupo, Pantalla } from '@/ui';
import { WebAlertModal } from '@/ui/avisos/WebAlertModal';
import { cargarFuentes } from '@/ui/cargarFuentes';
import { PAGINAS } from './paginas';

const Pila = createNativeStackNavigator<Record<string, undefined>>();

function Indice() {
  return (
    <Pantalla>
      <Cuerpo>
        <Cab titulo="Galería" alVolver={false} style={{ marginBottom: 20 }} />
        <Grupo sangria={16}>
          {Object.keys(PAGINAS).map((nombre) => (
            <Fila
              key={nombre}
              titulo={nombre}
              onPress={() => {
                window.location.search = `?galeria=${nombre}`;
              }}
            />
          ))}
        </Grupo>
      </Cuerpo>
    </Pantalla>
  );
}

const nombre = new URLSearchParams(window.location.search).get('galeria') ?? '';
const cargar = PAGINAS[nombre];
const Pagina: ComponentType = cargar ? lazy(cargar) : Indice;

/** Every component of the kits in its states, in development builds: open the app with `?galeria=`. */
export default function Galeria() {
  const [listo, setListo] = useState(false);
  useEffect(() => {
    cargarFuentes().then(() => {
      quitarMarcaDeLaPagina();
      setListo(true);
    });
  }, []);
  if (!listo) return null;
  return (
    <SafeAreaProvider>
      <Suspense>
        <NavigationContainer>
          <Pila.Navigator screenOptions={{ headerShown: false }}>
            <Pila.Screen name="Galeria" component={Pagina} />
          </Pila.Navigator>
          <WebAlertModal />
        </NavigationContainer>
      </Suspense>
    </SafeAreaProvider>
  );
}
