import { useEffect, useRef } from 'react';
import type { Relaciones } from '../api/Database';
import { nombreDeCanal } from '../api/nombreDeCanal';
import { supabase } from '../api/supabase';
import { deUnaEnUna } from '../utils/deUnaEnUna';

const RAFAGA_MS = 120;

/**
 * Loads again when rows of the business change in one of the tables; `recargar` answers its promise.
 * A burst starts one load, and changes during a load one more. No business, no channel.
 *
 *     useCambios(['payments', 'dtes'], empresa?.id, recargar);
 */
export function useCambios(
  tablas: readonly (keyof Relaciones)[],
  empresaId: string | null | undefined,
  recargar: () => unknown,
): void {
  const ultima = useRef(recargar);
  ultima.current = recargar;
  const nombres = tablas.join();
  useEffect(() => {
    if (!empresaId) return;
    const { pedir, parar } = deUnaEnUna(() => ultima.current(), RAFAGA_MS);
    const canal = supabase.channel(nombreDeCanal('cambios'));
    const filter = `company_id=eq.${empresaId}`;
    for (const table of nombres.split(','))
      canal.on('postgres_changes', { event: '*', schema: 'public', table, filter }, pedir);
    canal.subscribe((estado) => {
      // What changed before the channel was up, at first or again, is not told afterwards.
      if (estado === 'SUBSCRIBED') pedir();
    });
    return () => {
      parar();
      supabase.removeChannel(canal);
    };
  }, [nombres, empresaId]);
}
