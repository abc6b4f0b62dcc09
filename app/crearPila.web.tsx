import {
  createNavigatorFactory,
  StackRouter,
  useNavigationBuilder,
} from '@react-navigation/native';
import type { createNativeStackNavigator } from '@react-navigation/native-stack';
import { StyleSheet, View } from 'react-native';

type Props = Parameters<typeof useNavigationBuilder>[1];

/**
 * The phone's stack as a browser can show it: the newest screen in front, the others kept as they
 * are. The library's own brings headers and their colours along, which no screen here has.
 */
function Pila(props: Props) {
  const { state, descriptors, render } = useNavigationBuilder(StackRouter, props);
  return render(
    state.routes.map(({ key }, i) => {
      const enFrente = i === state.index;
      return (
        <View key={key} aria-hidden={!enFrente} style={[e.pantalla, !enFrente && e.detras]}>
          {descriptors[key]!.render()}
        </View>
      );
    }),
  );
}

const e = StyleSheet.create({
  pantalla: StyleSheet.absoluteFill,
  detras: { display: 'none' },
});

export const crearPila = createNavigatorFactory(
  Pila,
) as unknown as typeof createNativeStackNavigator;
