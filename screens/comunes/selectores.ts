import { useMemo } from 'react';
import { type LugarElegido, selectoresDeLugar } from '@/lib/fiscal/territorio/selectoresDeLugar';
import { useActividades } from '@/lib/hooks/useActividades';
import type { Selector } from './useSelectores';

/** Department, municipality and district, for `useSelectores`. */
export const selectoresDelLugar = (
  lugar: LugarElegido,
  alCambiar: (lugar: LugarElegido) => void,
): Selector[] =>
  selectoresDeLugar(lugar).map(({ elegir, ...selector }) => ({
    ...selector,
    alElegir: (valor) => alCambiar(elegir(valor)),
  }));

export interface Actividad {
  codigo: string;
  nombre: string;
}

/** The economic activity, for `useSelectores`. Two activities may share a name: the code decides. */
export function useSelectorDeActividad(
  { codigo, nombre }: Actividad,
  alCambiar: (actividad: Actividad) => void,
): Selector {
  const catalogo = useActividades();
  const opciones = useMemo(
    () =>
      (catalogo?.ECONOMIC_ACTIVITIES ?? []).map(({ code, label }) => ({
        label: `${code} - ${label}`,
        value: code,
      })),
    [catalogo],
  );
  return {
    etiqueta: 'Actividad económica',
    valor: codigo,
    texto: nombre,
    opciones,
    alElegir: (elegida) =>
      alCambiar({
        codigo: elegida,
        nombre: catalogo?.getBusinessActivityByCode(elegida)?.label ?? '',
      }),
  };
}
