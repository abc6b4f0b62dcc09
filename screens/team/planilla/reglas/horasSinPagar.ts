import type { Fila } from '@/lib/api/filas';
import { cobraPorHora, repartirHoras } from '@/lib/planilla/horasTrabajadas';
import { faltaSuSalida } from '@/lib/planilla/turnoEnCurso';
import { mesDeHoy, mesDelAnio } from '@/lib/utils/fechas/mes';
import type { HorasSinPagar, Mes } from './enPalabras';

type Boleta = Pick<
  Fila<'payroll_items'>,
  'user_id' | 'employee_name' | 'pay_type' | 'regular_hours' | 'overtime_hours'
>;
type Marca = Pick<Fila<'time_entries'>, 'clock_in' | 'clock_out'>;

/** What a month's payslips leave out of its time marks, which no other month's payroll reads. */
export function horasSinPagar(
  boletas: readonly Boleta[],
  marcajes: Readonly<Record<string, readonly Marca[]>>,
  { month, year }: Mes,
  ahora: Date,
): HorasSinPagar {
  const sigueElMes = mesDeHoy(ahora) <= mesDelAnio(year, month);
  const sinSalida: string[] = [];
  let posteriores = false;
  let soloExtra = true;
  for (const boleta of boletas) {
    const marcas = marcajes[boleta.user_id ?? ''] ?? [];
    const porHora = cobraPorHora(boleta);
    const { ordinarias, extra } = repartirHoras(marcas);
    const masTarde = sigueElMes
      ? porHora || marcas.length > 0
      : extra > boleta.overtime_hours || (porHora && ordinarias > boleta.regular_hours);
    // While the month goes on, who is at work now has not forgotten anything.
    const olvido = marcas.some(
      (marca) => !marca.clock_out && (!sigueElMes || faltaSuSalida(marca, ahora)),
    );
    posteriores ||= masTarde;
    if (olvido) sinSalida.push(boleta.employee_name ?? 'Sin nombre');
    if (porHora && (masTarde || olvido)) soloExtra = false;
  }
  return { posteriores, sinSalida, soloExtra };
}
