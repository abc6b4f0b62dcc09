import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useDeferredValue, useMemo, useState } from 'react';
import { useCargaRecordada } from '@/stores/useCargaRecordada';
import { useClientStore } from '@/stores/useClientStore';
import { useProfileStore } from '@/stores/useProfileStore';
import { esEmpresa } from './reglas/enPalabras';
import { buscarClientes, ordenarClientes, prepararClientes } from './reglas/listaDeClientes';
import { resumenDeClientes } from './servidor';

/** Reads the company's clients each time the screen comes to the front. */
export function useLecturaDeClientes() {
  const companyId = useProfileStore((s) => s.company?.id);
  const fetchClients = useClientStore((s) => s.fetchClients);
  const [leidos, setLeidos] = useState(false);
  const leer = useCallback(async () => {
    if (!companyId) return;
    await fetchClients(companyId);
    setLeidos(true);
  }, [companyId, fetchClients]);
  useFocusEffect(
    useCallback(() => {
      leer();
    }, [leer]),
  );
  return { leidos, leer };
}

/** What each client bought; null until it is known, and when the documents could not be read. */
export function useResumenes() {
  const { datos, error, recargar } = useCargaRecordada('compras-de-clientes', resumenDeClientes);
  return { resumenes: error ? null : datos, fallo: !!error, recargar };
}

export type Segmento = 'todos' | 'empresas' | 'personas';

/**
 * All clients, and those in sight. Both follow the store when there is time to draw them: no touch
 * and no key waits for a long list.
 */
export function useClientesVisibles(
  segmento: Segmento,
  resumenes: Parameters<typeof ordenarClientes>[1],
) {
  const guardados = useClientStore((s) => s.clients);
  const clientes = useDeferredValue(guardados);
  const consulta = useDeferredValue(useClientStore((s) => s.searchQuery));
  const preparados = useMemo(() => prepararClientes(clientes), [clientes]);
  const enOrden = useMemo(() => ordenarClientes(preparados, resumenes), [preparados, resumenes]);
  const visibles = useMemo(
    () =>
      buscarClientes(enOrden, consulta)
        .map(({ cliente }) => cliente)
        .filter((uno) => segmento === 'todos' || esEmpresa(uno) === (segmento === 'empresas')),
    [enOrden, consulta, segmento],
  );
  return { clientes, visibles, porDibujar: clientes !== guardados };
}
