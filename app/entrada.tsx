/*
 * Starts the app: the bundle loader is wrapped before any screen can be loaded late, then the root
 * is registered. In development, a query with "galeria" shows the gallery instead.
 */
import { registerRootComponent } from 'expo';
import { lazy } from 'react';
import { retenerSplash } from '@/lib/device/splashNativo';
import { initSentry, Sentry } from '@/lib/sentry';
import { App } from './App';
import { esperarLoCompartido } from './esperarLoCompartido';

const conGaleria =
  __DEV__ && typeof location === 'object' && /[?&]galeria\b/.test(location.search ?? '');

esperarLoCompartido();
initSentry();
retenerSplash();
registerRootComponent(
  conGaleria ? lazy(() => import('@/screens/galeria/Galeria')) : Sentry.wrap(App),
);
