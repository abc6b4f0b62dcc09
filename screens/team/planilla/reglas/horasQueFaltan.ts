import type { Fila } from '@/lib/api/filas';
import { cobraPorHora, repartirHoras } from '@/lib/planilla/horasTrabajadas';
import { faltaSuSalida } from '@/lib/planilla/turnoEnCurso';
import { mesDeHoy, mesDelAnio } from '@/lib/utils/fechas/mes';
import type { Mes } from './enPalabras';

type Boleta = Pick<
  Fila<'payroll_items'>,
  'user_id' | 'employee_name' | 'pay_type' | 'regular_hours' | 'overtime_hours'
>;
type Marca = Pick<Fila<'time_entries'>, 'clock_in' | 'clock_out'>;

/** Says which hours a month's payslips leave out, and no other payroll would pay. Empty when they have all. */
export function horasQueFaltan(
  boletas: readonly Boleta[],
  marcajes: Readonly<Record<string, readonly Marca[]>>,
  { month, year }: Mes,
  ahora: Date,
): string {
  const sigueElMes = mesDeHoy(ahora) <= mesDelAnio(year, month);
  const sinSalida: string[] = [];
  let hayPosteriores = false;
  // The clock only adds overtime to a fixed salary.
  let soloExtra = true;
  for (const boleta of boletas) {
    const marcas = marcajes[boleta.user_id ?? ''] ?? [];
    const porHora = cobraPorHora(boleta);
    const { ordinarias, extra } = repartirHoras(marcas);
    const posteriores = sigueElMes
      ? porHora || marcas.length > 0
      : extra > boleta.overtime_hours || (porHora && ordinarias > boleta.regular_hours);
    // While the month goes on, who is at work now has not forgotten anything.
    const olvido = marcas.some(
      (marca) => !marca.clock_out && (!sigueElMes || faltaSuSalida(marca, ahora)),
    );
    hayPosteriores ||= posteriores;
    if (olvido) sinSalida.push(boleta.employee_name ?? 'Sin nombre');
    if (porHora && (posteriores || olvido)) soloExtra = false;
  }
  const cuales = [
    hayPosteriores && 'marcadas después de generarla',
    sinSalida.length > 0 && `de un turno sin salida (${sinSalida.join(', ')})`,
  ].filter(Boolean);
  if (cuales.length === 0) return '';
  const cuando = hayPosteriores ? 'Para pagarlas' : 'Cuando anoten su salida';
  return `No incluye las horas ${soloExtra ? 'extra ' : ''}${cuales.join(' ni las ')}. ${
    sigueElMes ? 'Cuando termine el mes' : cuando
  }, elimina este borrador y genera otro.`;
}
