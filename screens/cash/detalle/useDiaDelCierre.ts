import { useCallback, useMemo } from 'react';
import { leerDiaDeCaja } from '@/lib/api/leerDiaDeCaja';
import { armarDiaDeCaja, filasDelLugar } from '@/lib/caja/armarDiaDeCaja';
import type { Cierre } from '@/lib/caja/cierre';
import type { FilasDelDia } from '@/lib/caja/filasDelDia';
import { useCarga } from '@/lib/hooks/useCarga';
import { useLocationStore } from '@/stores/useLocationStore';
import { useProfileStore } from '@/stores/useProfileStore';
import { documentosDelDia } from '../reglas/documentosDelDia';
import { leerCierre } from '../servidor';

/** A close as it is stored now, and its place's day. While either cannot be read there is no day. */
export function useDiaDelCierre(recibido: Cierre) {
  const empresaId = useProfileStore((s) => s.company?.id);
  const hayLugares = useLocationStore((s) => s.locations.length > 0);
  const guardado = useCarga(() => leerCierre(recibido.id), [recibido.id]);
  const cierre = guardado.datos ?? recibido;
  const { fecha, location_id } = cierre;
  const filas = useCarga(
    async () => (empresaId ? leerDiaDeCaja(empresaId, fecha) : null),
    [empresaId, fecha],
  );

  const sinLeer = !!(guardado.error || filas.error);
  const leidas = sinLeer ? null : filas.datos;
  const armar = useCallback(
    (todas: FilasDelDia) => armarDiaDeCaja(hayLugares ? filasDelLugar(todas, location_id) : todas),
    [hayLugares, location_id],
  );
  const armado = useMemo(() => {
    const dia = leidas && armar(leidas);
    return { dia, renglones: dia ? documentosDelDia(dia) : [] };
  }, [leidas, armar]);
  return {
    cierre,
    ...armado,
    sinLeer,
    cargando: !armado.dia && !sinLeer && filas.cargando,
    /** With its drawer as whoever counts it now finds it. */
    leerAlContar: async () =>
      empresaId ? armar(await leerDiaDeCaja(empresaId, fecha, true)) : null,
    recargar: () => Promise.all([guardado.recargar(), filas.recargar()]),
  };
}
