/*
 * Decides whether to speak of a newer version, from the installed version, the remote manifest,
 * the session and what was put off. The manifest is read on mount and when the app returns to the
 * front, but not more often than ENTRE_LECTURAS_MS. The decision is worked out again on each
 * render, so a change of session or a postponement shows at once.
 */
import { useEffect, useRef, useState } from 'react';
import { AppState, Linking } from 'react-native';
import {
  ENLACE_DE_DESCARGA_ANDROID,
  leerManifiestoRemoto,
} from '@/lib/actualizacion/leerManifiestoRemoto';
import {
  HORAS_DE_SILENCIO,
  type Manifiesto,
  type Pospuesta,
  type QueHacer,
  queHacer,
  sePuedeSugerir,
} from '@/lib/actualizacion/reglas';
import { versionInstalada } from '@/lib/actualizacion/version';
import { almacen } from '@/lib/device/almacen';
import { useAuthStore } from '@/stores/useAuthStore';

const CLAVE = 'quintavela.actualizacion.pospuesta';
/**
 * Six hours: 6 × 3,600,000 ms. After a read at 8:00, returning at 13:00 reads nothing and
 * returning at 14:30 reads again.
 */
const ENTRE_LECTURAS_MS = 21_600_000;

/**
 * Nothing stored, unreadable text and failed storage all come out as null, that is, nothing put
 * off.
 */
const leerPospuesta = async (): Promise<Pospuesta | null> => {
  try {
    return JSON.parse((await almacen.getItem(CLAVE)) ?? 'null');
  } catch {
    return null;
  }
};

/** What this installation is told about newer versions, and its two answers. */
export function useActualizacion() {
  const [instalada] = useState(versionInstalada);
  const [manifiesto, setManifiesto] = useState<Manifiesto | null>(null);
  const [pospuesta, setPospuesta] = useState<Pospuesta | null>(null);
  const [bajando, setBajando] = useState(false);
  const ultimaLectura = useRef(0);
  // Until the stored session has been looked for nobody is signed out.
  const adentroOSinRed = useAuthStore((s) => !!s.session || s.sinConexion || !s.initialized);

  useEffect(() => {
    // Without a known installed version there is nothing to compare, so nothing is read.
    if (!instalada) return;
    const revisar = async () => {
      if (Date.now() - ultimaLectura.current < ENTRE_LECTURAS_MS) return;
      // Stamped before the read: a failed one waits its time too.
      ultimaLectura.current = Date.now();
      const [nuevo, guardada] = await Promise.all([leerManifiestoRemoto(), leerPospuesta()]);
      setPospuesta(guardada);
      // A read that brings nothing leaves the earlier manifest in force.
      if (nuevo) setManifiesto(nuevo);
    };
    revisar();
    const suscripcion = AppState.addEventListener('change', (estado) => {
      if (estado === 'active') revisar();
    });
    return () => suscripcion.remove();
  }, [instalada]);

  const decision = queHacer(instalada, manifiesto, adentroOSinRed);
  // Only a suggestion can be silenced; a demand passes whatever was put off.
  const callada =
    decision.tipo === 'sugerir' && !sePuedeSugerir(pospuesta, decision.ultima.version, Date.now());

  return {
    decision: callada ? ({ tipo: 'nada' } as QueHacer) : decision,
    bajando,
    descargar: () => {
      setBajando(true);
      Linking.openURL(ENLACE_DE_DESCARGA_ANDROID).catch(() => undefined);
    },
    posponer: (version: string) => {
      const nueva = { version, hasta: Date.now() + HORAS_DE_SILENCIO * 3_600_000 };
      setPospuesta(nueva);
      setBajando(false);
      // The state already hides the notice, so a failed write only forgets the postponement at the
      // next start.
      almacen.setItem(CLAVE, JSON.stringify(nueva)).catch(() => undefined);
    },
  };
}
