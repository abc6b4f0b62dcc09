import { fraccion } from '@/lib/utils/fraccion';

export interface CuentaDeHora {
  /** 0 to 23. */
  hora: number;
  cuenta: number;
}

/** The hours of a shop's day, 7 to 20, or more where something happened outside them. */
export function histograma(horas: readonly CuentaDeHora[]) {
  const contadas = horas.filter(({ cuenta }) => cuenta > 0);
  const mayor = Math.max(0, ...contadas.map(({ cuenta }) => cuenta));
  const desde = Math.min(7, ...contadas.map(({ hora }) => hora));
  const hasta = Math.max(20, ...contadas.map(({ hora }) => hora));
  return {
    etiquetas: [desde, Math.round((desde + hasta) / 2), hasta].map(enDoceHoras),
    barras: horas
      .filter(({ hora }) => hora >= desde && hora <= hasta)
      .map(({ cuenta }) => ({
        /** Of the busiest hour. */
        parte: mayor > 0 ? fraccion(cuenta / mayor) : 0,
        cima: mayor > 0 && cuenta === mayor,
      })),
  };
}

/** "7 a. m.", "12 m." */
export function enDoceHoras(hora: number): string {
  if (hora === 12) return '12 m.';
  return `${hora % 12 || 12} ${hora < 12 ? 'a. m.' : 'p. m.'}`;
}
