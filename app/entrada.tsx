import { registerRootComponent } from 'expo';
import { lazy } from 'react';
import { App } from './App';

const conGaleria =
  __DEV__ && typeof location === 'object' && /[?&]galeria\b/.test(location.search ?? '');

registerRootComponent(conGaleria ? lazy(() => import('@/screens/galeria/Galeria')) : App);
