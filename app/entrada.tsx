import { registerRootComponent } from 'expo';
import { lazy } from 'react';
import { retenerSplash } from '@/lib/device/splashNativo';
import { initSentry, Sentry } from '@/lib/sentry';
import { App } from './App';

const conGaleria =
  __DEV__ && typeof location === 'object' && /[?&]galeria\b/.test(location.search ?? '');

initSentry();
retenerSplash();
registerRootComponent(
  conGaleria ? lazy(() => import('@/screens/galeria/Galeria')) : Sentry.wrap(App),
);
