import { useEffect, useState } from 'react';
import type { Empresa } from '@/lib/api/filas';
import { useCarga } from '@/lib/hooks/useCarga';
import { useProfileStore } from '@/stores/useProfileStore';
import {
  type Analisis,
  type Bloques,
  leerProductosYTributos,
  loadAnalytics,
  loadBreakdowns,
  type ProductosYTributos,
} from './servidor';

/** What fills in after the figures at the top; undefined while it is being read. */
export interface Resto {
  bloques?: Bloques;
  vendido?: ProductosYTributos;
}

/**
 * A period's report, top first: one read after another's answer, so the slow ones hold nobody up.
 * Without an `empresa` nothing is asked. Answers for an earlier period are dropped.
 */
export function useReporte(empresa: Empresa | null, dias: number) {
  const {
    datos: analisis,
    error,
    recargar,
  } = useCarga(
    async () => empresa && loadAnalytics(empresa, dias),
    [empresa?.id, empresa?.mh_environment, dias],
  );
  const [leido, setLeido] = useState<Resto & { de?: Analisis }>({});
  useEffect(() => {
    if (!analisis) return;
    let vigente = true;
    const { profile } = useProfileStore.getState();
    const dueno = { id: profile?.id ?? '', nombre: profile?.full_name || 'Tú' };
    loadBreakdowns(analisis.ventana, dueno).then(async (bloques) => {
      if (!vigente) return;
      setLeido({ de: analisis, bloques });
      const vendido = await leerProductosYTributos(analisis.ventana);
      if (vigente) setLeido({ de: analisis, bloques, vendido });
    });
    return () => {
      vigente = false;
    };
  }, [analisis]);
  const resto: Resto = leido.de === analisis ? leido : {};
  return { analisis, resto, error, recargar };
}
