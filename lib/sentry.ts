import type { Breadcrumb } from '@sentry/react-native';
import { type ComponentType, createElement, useState } from 'react';
import { SENTRY_DSN } from './config';
import { sinDatosPersonales } from './utils/texto/sinDatosPersonales';

type Cliente = typeof import('@sentry/react-native');

let cliente: Cliente | undefined;
let llegada: Promise<Cliente> | undefined;

/**
 * Starts the crash reporter; without an address of its own it is not even loaded. On a phone it is
 * there before the first frame, in a browser it comes beside it.
 */
export function initSentry(): void {
  if (!SENTRY_DSN) return;
  llegada = import('@sentry/react-native').then((sentry) => {
    sentry.init({
      dsn: SENTRY_DSN,
      enabled: true,
      environment: 'production',
      tracesSampleRate: 0.2,
      beforeSend: sinDatosPersonales,
      beforeSendTransaction: sinDatosPersonales,
      beforeBreadcrumb: sinDatosPersonales,
    });
    cliente = sentry;
    return sentry;
  });
  llegada.catch((error) => console.warn('Los reportes de fallas quedan apagados:', error));
}

const con = (hacer: (sentry: Cliente) => void): void =>
  void llegada?.then(hacer).catch(() => undefined);

/** The crash reporter as the app uses it. Calls made before it has loaded wait for it. */
export const Sentry = {
  wrap<P extends Record<string, unknown>>(Raiz: ComponentType<P>): ComponentType<P> {
    return function ConReportes(props: P) {
      const [Envuelta] = useState(() => cliente?.wrap(Raiz) ?? Raiz);
      return createElement(Envuelta, props);
    };
  },
  addBreadcrumb: (miga: Breadcrumb) => con((sentry) => sentry.addBreadcrumb(miga)),
  captureException: (...datos: Parameters<Cliente['captureException']>) =>
    con((sentry) => sentry.captureException(...datos)),
};

export const setSentryUser = (usuario: string, empresa: string): void =>
  con((sentry) => {
    sentry.setUser({ id: usuario });
    sentry.setContext('company', { id: empresa });
  });

export const clearSentryUser = (): void =>
  con((sentry) => {
    sentry.setUser(null);
    sentry.setContext('company', null);
  });
