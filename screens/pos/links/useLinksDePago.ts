import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useEffect, useMemo, useRef, useState } from 'react';
import { type FilaDeCobro, resumenDeLinks } from '@/lib/cobros/links';
import { claveDeVista, recordarVista, vistaRecordada } from '@/lib/db/vistas';
import { useAlVolverAlFrente } from '@/lib/hooks/useAlVolverAlFrente';
import { useCambios } from '@/lib/hooks/useCambios';
import { useProfileStore } from '@/stores/useProfileStore';
import { mismaMemoria } from '@/stores/vaciarLaMemoria';
import { cargadorDeLinks } from './reglas/cargadorDeLinks';
import { barrerVencidos, leerCobros } from './servidor';

const RELOJ_MS = 30_000;
const NINGUNA: FilaDeCobro[] = [];

interface Carga {
  /** Whose rows these are: those of another business are never shown. */
  clave: string | null;
  filas: FilaDeCobro[] | null;
  fallo: boolean;
}

/**
 * The business's newest charges as payment links, kept up to date while the screen is open. With
 * `activo` false it asks for nothing and has nothing.
 */
export function useLinksDePago({ activo = true }: { activo?: boolean } = {}) {
  const usuario = useProfileStore((s) => s.profile?.id);
  const empresaId = useProfileStore((s) => (activo ? s.company?.id : undefined));
  const clave = claveDeVista('links', usuario, empresaId);
  const [carga, setCarga] = useState<Carga | null>(null);
  const [ahora, setAhora] = useState(Date.now);
  const vigente = useRef(clave);
  vigente.current = clave;

  const cargar = useMemo(() => {
    if (!empresaId) return async () => {};
    const leer = async () => {
      const sigue = mismaMemoria();
      const filas = await leerCobros(empresaId).catch(() => null);
      if (filas && sigue()) recordarVista(clave, filas);
      if (vigente.current !== clave) return;
      if (filas) setAhora(Date.now());
      setCarga((antes) => ({
        clave,
        filas: filas ?? (antes?.clave === clave ? antes.filas : null),
        fallo: !filas,
      }));
    };
    return cargadorDeLinks(leer, () => barrerVencidos(empresaId));
  }, [clave, empresaId]);
  const recargar = useCallback(() => cargar(true), [cargar]);

  useFocusEffect(
    useCallback(() => {
      recargar();
    }, [recargar]),
  );
  useAlVolverAlFrente(recargar);
  useCambios(['payment_intents'], empresaId, () => cargar(false));

  const propia = carga?.clave === clave ? carga : null;
  const filas = empresaId ? (propia?.filas ?? vistaRecordada<FilaDeCobro[]>(clave)) : NINGUNA;
  const resumen = useMemo(() => resumenDeLinks(filas ?? NINGUNA, ahora), [filas, ahora]);

  const seMueve = resumen.vivos.length > 0 || resumen.recienPagados.length > 0;
  useEffect(() => {
    if (!seMueve) return;
    const reloj = setInterval(() => setAhora(Date.now()), RELOJ_MS);
    return () => clearInterval(reloj);
  }, [seMueve]);

  return { resumen, cargando: !filas, fallo: !!propia?.fallo, ahora, recargar };
}
