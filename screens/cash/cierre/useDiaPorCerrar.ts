import { useMemo } from 'react';
import { armarDiaDeCaja, filasDelLugar } from '@/lib/caja/armarDiaDeCaja';
import { useCarga } from '@/lib/hooks/useCarga';
import { useLocationStore } from '@/stores/useLocationStore';
import { useProfileStore } from '@/stores/useProfileStore';
import type { LoEscrito } from '../reglas/formularioDeCierre';
import { leerDiaPorCerrar } from '../servidor';

export type DiaPorCerrar = ReturnType<typeof useDiaPorCerrar>;

/** What the app knows of the chosen place's day, and the close that it has already. */
export function useDiaPorCerrar({ fecha, lugar }: LoEscrito, seEdita: boolean) {
  const empresa = useProfileStore((s) => s.company);
  const hayLugares = useLocationStore((s) => s.locations.length > 0);
  const { datos, cargando, error, recargar } = useCarga(
    async () => empresa && leerDiaPorCerrar(empresa, fecha, seEdita),
    [empresa?.id, fecha],
  );
  const dia = useMemo(
    () => datos && armarDiaDeCaja(hayLugares ? filasDelLugar(datos.filas, lugar) : datos.filas),
    [datos, hayLugares, lugar],
  );
  return {
    dia,
    cierre: datos?.cierres.find(
      ({ id, location_id }) => location_id === lugar && !datos.ceden.includes(id),
    ),
    leyendo: cargando && !datos,
    sinLeer: !!error && !datos,
    recargar,
  };
}
