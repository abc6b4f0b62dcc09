import { sumarMontos } from '@/lib/utils/dinero/sumarMontos';
import { DIAS_CORTOS } from '@/lib/utils/fechas/diasDeLaSemana';
import { mesCorto } from '@/lib/utils/fechas/fechaEnPalabras';
import { otroMes, partesDelMes } from '@/lib/utils/fechas/mes';

const DIA_MS = 86_400_000;

/** One day's sales, as the backend adds them up. */
interface VentasDelDia {
  dia: string;
  ventas: number;
  documentos: number;
}

export interface Tramo {
  /** Its first day. */
  date: string;
  etiqueta: string;
  revenue: number;
  invoice_count: number;
}

/** How a period is cut up. */
export const tramoDe = (dias: number) => (dias <= 31 ? 'día' : dias <= 92 ? 'semana' : 'mes');

const mesesDe = (dia: string) => Number(dia.slice(0, 4)) * 12 + Number(dia.slice(5, 7));

/** How many buckets there are, which one a day falls in (0 is the newest), and how each begins. */
function formaDe(dias: number, hoy: string) {
  if (tramoDe(dias) === 'mes')
    return {
      cuantos: 12,
      haceCuantos: (dia: string) => mesesDe(hoy) - mesesDe(dia),
      inicio: (hace: number) => {
        const mes = otroMes(hoy.slice(0, 7), -hace);
        return { date: `${mes}-01`, etiqueta: mesCorto(partesDelMes(mes)[1]) };
      },
    };
  const largo = tramoDe(dias) === 'semana' ? 7 : 1;
  const cuantos = Math.max(2, Math.ceil(dias / largo));
  const etiquetaDe = (fecha: Date, hace: number) => {
    if (hace === 0) return 'Hoy';
    if (largo === 1 && cuantos <= 7) return DIAS_CORTOS[fecha.getUTCDay()]!.charAt(0);
    const conMes = largo > 1 || hace === cuantos - 1 || fecha.getUTCDate() === 1;
    return conMes
      ? `${fecha.getUTCDate()} ${mesCorto(fecha.getUTCMonth())}`
      : `${fecha.getUTCDate()}`;
  };
  return {
    cuantos,
    haceCuantos: (dia: string) => Math.floor((Date.parse(hoy) - Date.parse(dia)) / DIA_MS / largo),
    inicio: (hace: number) => {
      const fecha = new Date(Date.parse(hoy) - (hace * largo + largo - 1) * DIA_MS);
      return { date: fecha.toISOString().slice(0, 10), etiqueta: etiquetaDe(fecha, hace) };
    },
  };
}

/** A period's revenue by days, weeks or months, oldest first and up to `hoy`; empty buckets too. */
export function serieDeIngresos(
  porDia: readonly VentasDelDia[],
  dias: number,
  hoy: string,
): Tramo[] {
  const { cuantos, haceCuantos, inicio } = formaDe(dias, hoy);
  const tramos = Array.from({ length: cuantos }, (): VentasDelDia[] => []);
  for (const dia of porDia) tramos[haceCuantos(dia.dia)]?.push(dia);
  return tramos
    .map((suyos, hace) => ({
      ...inicio(hace),
      revenue: sumarMontos(suyos, ({ ventas }) => ventas),
      invoice_count: suyos.reduce((suma, { documentos }) => suma + documentos, 0),
    }))
    .reverse();
}

/** At most so many labels, spread from the first bucket to the last. */
export function ejesDe(serie: readonly Tramo[], cuantos: number): string[] {
  const etiquetas = serie.map(({ etiqueta }) => etiqueta);
  if (serie.length <= cuantos) return etiquetas;
  return Array.from(
    { length: cuantos },
    (_, i) => etiquetas[Math.round((i * (serie.length - 1)) / (cuantos - 1))]!,
  );
}
