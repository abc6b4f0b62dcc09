import { createNavigationContainerRef, type NavigationProp } from '@react-navigation/native';

type Lista = ReactNavigation.RootParamList;

/** The one reference to the navigation, for code outside the screens. */
export const navegacionRaiz = createNavigationContainerRef<Lista>();

/** What a screen receives: `export function ClienteScreen({ navigation, route }: PropsDe<'Cliente'>)`. */
export interface PropsDe<R extends keyof Lista> {
  navigation: NavegacionApp;
  route: { key: string; name: R; params: Lista[R] };
}

export type NavegacionApp = NavigationProp<Lista> & {
  replace<R extends keyof Lista>(ruta: R, parametros?: Lista[R]): void;
  push<R extends keyof Lista>(ruta: R, parametros?: Lista[R]): void;
  popTo<R extends keyof Lista>(ruta: R, parametros?: Lista[R], como?: { merge: boolean }): void;
  popToTop(): void;
  pop(cuantas?: number): void;
};
