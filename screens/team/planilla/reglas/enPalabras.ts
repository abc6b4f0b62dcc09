import { ASUETO_RECARGO, NOCTURNO_RECARGO } from '@/lib/planilla/ley/trabajo';
import type { Planilla } from '@/lib/planilla/planillaDelMes';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import { sumarMontos } from '@/lib/utils/dinero/sumarMontos';
import { conMayuscula, MESES } from '@/lib/utils/fechas/fechaEnPalabras';

export interface Mes {
  /** 1 to 12. */
  month: number;
  year: number;
}

/** "Noviembre 2026" */
export const nombreDelMes = ({ month, year }: Mes): string =>
  `${conMayuscula(MESES[month - 1] ?? '')} ${year}`;

export const ESTADOS_DE_PLANILLA = {
  borrador: { tono: 'espera', texto: 'Borrador' },
  aprobada: { tono: 'ok', texto: 'Aprobada' },
  cerrada: { tono: 'nulo', texto: 'Pagada' },
} as const;

const EXCLUIDOS_A_LA_VISTA = 4;
const AVISOS_A_LA_VISTA = 5;

const conMotivo = ({ nombre, motivo }: Planilla['excluidos'][number]) => `${nombre}: ${motivo}`;

export const porQueNadieEntra = ({ excluidos }: Planilla): string =>
  excluidos.map((excluido) => `· ${conMotivo(excluido)}`).join('\n') ||
  'Configura los sueldos en Quintavela Tesmo → Equipo.';

function recargosQueFaltan(trabajo: Planilla['sinRecargo']): string[] {
  const deNoche = trabajo.filter(({ horasDeNoche }) => horasDeNoche > 0);
  const enAsueto = trabajo.filter(({ asuetos }) => asuetos.length > 0);
  const linea = (porque: string, quienes: string[]) =>
    quienes.length > 0 ? [`· ${porque}: ${quienes.join(', ')}.`] : [];
  return [
    ...linea(
      `${NOCTURNO_RECARGO * 100}% por horas de noche`,
      deNoche.map(({ nombre, horasDeNoche }) => `${nombre} (${horasDeNoche}h)`),
    ),
    ...linea(
      `${ASUETO_RECARGO * 100}% por trabajar en asueto`,
      enAsueto.map(({ nombre, asuetos }) => `${nombre} (${asuetos.join(', ')})`),
    ),
  ];
}

/** What the owner reads once the month is stored. */
export function relatoDeLaPlanilla(
  mes: Mes,
  { renglones, aguinaldo, excluidos, avisos, sinRecargo }: Planilla,
  faltan = '',
): string {
  const horas = sumarMontos(renglones, (r) => r.overtime_hours);
  const pagoExtra = formatCurrency(sumarMontos(renglones, (r) => r.overtime_pay));
  const ocultos = avisos.length - AVISOS_A_LA_VISTA;
  const lista = (titulo: string, lineas: string[]) =>
    lineas.length > 0 && [titulo, ...lineas].join('\n');
  return [
    `Planilla ${nombreDelMes(mes)} creada con ${renglones.length} persona(s).`,
    horas > 0 &&
      `${horas.toFixed(2)} horas extra por ${pagoExtra} (recargo del 100%, Art. 169 CT).`,
    faltan,
    // Whoever is owed them is named: these are no warnings among others.
    lista('Esta planilla no suma estos recargos:', recargosQueFaltan(sinRecargo)),
    aguinaldo.personas > 0 &&
      `Aguinaldo ${mes.year}: ${aguinaldo.personas} persona(s), ${formatCurrency(aguinaldo.monto)}.`,
    lista('No entraron:', excluidos.slice(0, EXCLUIDOS_A_LA_VISTA).map(conMotivo)),
    lista('Revisa:', [
      ...avisos.slice(0, AVISOS_A_LA_VISTA),
      ...(ocultos > 0 ? [`…y ${ocultos} más.`] : []),
    ]),
  ]
    .filter(Boolean)
    .join('\n\n');
}
