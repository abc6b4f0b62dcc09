import { useCallback, useEffect, useRef, useState } from 'react';
import { primerCuadro } from '@/lib/device/primerCuadro';
import { escucharRed } from '@/lib/device/red';
import { useEstable } from '@/lib/hooks/useEstable';
import { cuentaRecordada, seguirCon } from '@/stores/cuentaRecordada';
import { useAuthStore } from '@/stores/useAuthStore';
import { type Arranque, destinoDeArranque } from './destinoDeArranque';
import { MARCA_MS } from './tiempos';

const PERRO_GUARDIAN_MS = 20_000;
const REINTENTO_MS = 15_000;

const hasta = (instante: number) =>
  new Promise((listo) => setTimeout(listo, Math.max(0, instante - Date.now())));

/**
 * The attempts to open the app. Each runs until the next takes its place; without a connection the
 * panel shows, and the app tries again by itself when the network returns or some time has passed.
 * Meanwhile a till may go on with the account that the phone remembers: customers don't wait.
 */
export function useArranque(salir: (arranque: Arranque) => void) {
  const [intento, setIntento] = useState(0);
  const [sinSenal, setSinSenal] = useState(false);
  const [cuenta, setCuenta] = useState<Awaited<ReturnType<typeof cuentaRecordada>>>(null);
  const seFue = useRef(false);
  const irse = useEstable((arranque: Arranque) => {
    if (seFue.current) return;
    seFue.current = true;
    salir(arranque);
  });

  const reintentar = useCallback(() => {
    setSinSenal(false);
    setIntento((antes) => antes + 1);
  }, []);

  useEffect(() => {
    let vivo = true;
    const marca = Date.now() + (intento === 0 ? MARCA_MS : 0);
    const mostrarPanel = () => {
      if (vivo) setSinSenal(true);
    };
    const perro = setTimeout(mostrarPanel, PERRO_GUARDIAN_MS);
    (async () => {
      let arranque: Arranque | null;
      try {
        await primerCuadro();
        arranque = await destinoDeArranque();
      } catch (error) {
        console.error('Error initializing app:', error);
        arranque = useAuthStore.getState().user ? null : { destino: 'Welcome' };
      }
      if (!arranque) return mostrarPanel();
      await hasta(marca);
      if (vivo) irse(arranque);
    })();
    return () => {
      vivo = false;
      clearTimeout(perro);
    };
  }, [intento, irse]);

  useEffect(() => {
    if (!sinSenal) return;
    cuentaRecordada().then(setCuenta, () => undefined);
    let conectaba: boolean | undefined;
    const dejarDeOir = escucharRed(({ conectado, sinInternet }) => {
      const conecta = conectado && !sinInternet;
      if (conecta && conectaba === false) reintentar();
      conectaba = conecta;
    });
    // The session may be confirmed behind the panel.
    const dejarDeVer = useAuthStore.subscribe((ahora, antes) => {
      if (antes.sinConexion && !ahora.sinConexion) reintentar();
    });
    const reloj = setInterval(reintentar, REINTENTO_MS);
    return () => {
      dejarDeOir();
      dejarDeVer();
      clearInterval(reloj);
    };
  }, [sinSenal, reintentar]);

  const seguirSinConexion =
    cuenta &&
    (() => {
      seguirCon(cuenta);
      setSinSenal(false);
      irse({ destino: 'Home' });
    });
  return { intento, sinSenal, reintentar, seguirSinConexion };
}
