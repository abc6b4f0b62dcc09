import { esTextoDeDia } from '../utils/fechas/diaSV';
import { contar } from '../utils/texto/contar';
import type { Senal } from './senal';

const ATRASOS_TOLERABLES = 2;

interface Dias {
  diasConVentas: readonly unknown[];
  diasConCierre: readonly unknown[];
  hoy: string;
}

function juzgar(debian: number, atrasados: number): { senal: Senal; dice: string } {
  if (atrasados > 0)
    return {
      senal: atrasados > ATRASOS_TOLERABLES ? 'rojo' : 'ambar',
      dice: contar(atrasados, 'día vendió y no cerró', 'días vendieron y no cerraron'),
    };
  return {
    senal: 'verde',
    dice:
      debian > 0 ? 'Todos los días con ventas están cerrados' : 'Todavía no hay días que cerrar',
  };
}

/** How many of the days that sold have their close. Today is not late yet. */
export function coberturaDeCierres({ diasConVentas, diasConCierre, hoy }: Dias) {
  const vendidos = new Set(diasConVentas.filter(esTextoDeDia));
  const cerrados = new Set(diasConCierre);
  const debian = [...vendidos].filter((dia) => dia < hoy).sort();
  const atrasados = debian.filter((dia) => !cerrados.has(dia));
  const alDia = debian.length - atrasados.length;
  return {
    diasQueDebianCerrar: debian.length,
    diasConCierre: alDia,
    atrasados,
    hoyPendiente: vendidos.has(hoy) && !cerrados.has(hoy),
    porcentaje: debian.length > 0 ? Math.round((alDia * 100) / debian.length) : 100,
    ...juzgar(debian.length, atrasados.length),
  };
}
