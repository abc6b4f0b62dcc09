import { useMemo } from 'react';
import { leerDiaDeCaja } from '@/lib/api/leerDiaDeCaja';
import { armarDiaDeCaja, filasDelLugar } from '@/lib/caja/armarDiaDeCaja';
import type { Cierre } from '@/lib/caja/cierre';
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
  const armado = useMemo(() => {
    const dia = leidas && armarDiaDeCaja(hayLugares ? filasDelLugar(leidas, location_id) : leidas);
    return { dia, renglones: dia ? documentosDelDia(dia) : [] };
  }, [leidas, hayLugares, location_id]);
  return {
    cierre,
    ...armado,
    sinLeer,
    cargando: !armado.dia && !sinLeer && filas.cargando,
    releerCierre: guardado.recargar,
    recargar: () => Promise.all([guardado.recargar(), filas.recargar()]),
  };
}
