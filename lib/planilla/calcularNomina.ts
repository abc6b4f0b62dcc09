/*
 * Turns one person's pay for one period into deductions, net pay and employer cost. Amounts enter
 * in dollars, are summed and multiplied as whole cents, and go back to dollars for each helper
 * call and for the result. The order matters: the contribution base gives ISSS and AFP, those
 * reduce the base of the income tax, and the tax must be known before the net. The aguinaldo and
 * bonuses join the earnings and the tax but stay out of the contributions.
 */
import { aDolares } from '@/lib/utils/dinero/centavos';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import {
  AFP_TASA_EMPLEADO,
  AFP_TASA_PATRONO,
  INCAF_MINIMO_EMPLEADOS,
  INCAF_TASA,
  ISSS_TASA_EMPLEADO,
  ISSS_TASA_PATRONO,
  ISSS_TOPE_COTIZABLE,
} from './ley/cotizaciones';
import type { Periodicidad } from './ley/renta';
import {
  aguinaldoGravado,
  baseGravada,
  centavos,
  porTasa,
  retencionConExtraordinaria,
  retencionOrdinaria,
} from './retencion';

/** Dollars. The first four count for contributions. */
interface PagoDelPeriodo {
  salarioOrdinario: number;
  horasExtra?: number;
  vacaciones?: number;
  comisiones?: number;
  aguinaldo?: number;
  bonificaciones?: number;
  otrasDeducciones?: number;
}

interface OpcionesDeNomina {
  periodicidad?: Periodicidad;
  empleadosDeLaEmpresa?: number;
  /** Floor of the pension base, in a monthly payroll. */
  salarioMinimoMensualDelSector?: number | null;
  /** For the aguinaldo's exemption. */
  salarioMinimoComercioServicios?: number | null;
  /**
   * Goes with the aguinaldo to its exemption, because some years have a ceiling of their own.
   */
  ejercicio?: number;
  esAsalariado?: boolean;
}

/** One person's pay of one period. Whole cents between the steps: the payslip adds up exactly. */
export function calcularNomina(pago: PagoDelPeriodo, opciones: OpcionesDeNomina = {}) {
  const { periodicidad = 'mensual', empleadosDeLaEmpresa = 1, esAsalariado } = opciones;
  // This sum is the base of ISSS, AFP and INCAF. A concept added here raises all three and the
  // ordinary tax base as well.
  const cotizable =
    centavos(pago.salarioOrdinario) +
    centavos(pago.horasExtra) +
    centavos(pago.vacaciones) +
    centavos(pago.comisiones);
  const devengado = cotizable + centavos(pago.aguinaldo) + centavos(pago.bonificaciones);
  const avisos: string[] = [];

  // The cap trims the ISSS base alone: on 1200 the employee pays 3 % of 1000, 30.00, while the AFP
  // takes 7.25 % of the whole 1200, 87.00.
  const baseIsss = Math.min(cotizable, centavos(ISSS_TOPE_COTIZABLE.valor));
  const isssEmpleado = porTasa(baseIsss, ISSS_TASA_EMPLEADO.valor);
  const isssPatrono = porTasa(baseIsss, ISSS_TASA_PATRONO.valor);

  const esMensual = periodicidad === 'mensual';
  const piso = esMensual ? centavos(opciones.salarioMinimoMensualDelSector) : 0;
  // With nothing that counts for contributions, as when just an aguinaldo is paid, the base stays
  // at 0 and is not lifted to the floor. A salary equal to the floor is not below it.
  const bajoElPiso = cotizable > 0 && cotizable < piso;
  if (bajoElPiso)
    avisos.push(
      `El AFP se cotiza sobre ${formatCurrency(aDolares(piso))} y no sobre ${formatCurrency(aDolares(cotizable))}: el Art. 14 de la Ley SAP dice que la base «no podrá ser inferior al salario mínimo legal mensual en vigencia». Revisa además el sueldo: pagar bajo el mínimo del sector es sancionable. Si es aprendiz, agrícola o doméstico, su piso lo fija la Normativa Técnica del BCR.`,
    );
  else if (!esMensual && cotizable > 0)
    avisos.push(
      'El piso del IBC (Art. 14) es MENSUAL y esta planilla no lo es: verifica a nivel del mes que la base del AFP no quede bajo el mínimo del sector.',
    );
  // The floor replaces the base of the AFP and of nothing else: 300 with a floor of 408.80 pays
  // 29.64 of AFP but 9.00 of ISSS, which is 3 % of 300.
  const baseAfp = bajoElPiso ? piso : cotizable;
  const afpEmpleado = porTasa(baseAfp, AFP_TASA_EMPLEADO.valor);
  const afpPatrono = porTasa(baseAfp, AFP_TASA_PATRONO.valor);

  const aguinaldo = aguinaldoGravado(
    pago.aguinaldo ?? 0,
    opciones.salarioMinimoComercioServicios,
    opciones.ejercicio,
  );
  if (aguinaldo.nota) avisos.push(aguinaldo.nota);

  const baseOrdinaria = baseGravada({
    remuneraciones: aDolares(cotizable),
    isssEmpleado: aDolares(isssEmpleado),
    afpEmpleado: aDolares(afpEmpleado),
  });
  // Bonuses are taxed together with the part of the aguinaldo above its exemption, apart from the
  // ordinary base.
  const extraordinaria = centavos(aguinaldo.gravado) + centavos(pago.bonificaciones);
  const isr = retencionConExtraordinaria({
    baseOrdinaria,
    baseExtraordinaria: aDolares(extraordinaria),
    periodicidad,
    esAsalariado,
  });

  const incaf =
    empleadosDeLaEmpresa >= INCAF_MINIMO_EMPLEADOS ? porTasa(cotizable, INCAF_TASA.valor) : 0;
  // Taken from the net after the tax, so these deductions do not lower the base of the tax.
  const otras = centavos(pago.otrasDeducciones);
  return {
    totalDevengado: aDolares(devengado),
    baseCotizable: aDolares(cotizable),
    isssEmpleado: aDolares(isssEmpleado),
    isssPatrono: aDolares(isssPatrono),
    afpEmpleado: aDolares(afpEmpleado),
    afpPatrono: aDolares(afpPatrono),
    baseIsr: aDolares(centavos(baseOrdinaria) + extraordinaria),
    isr: isr.total,
    incaf: aDolares(incaf),
    otrasDeducciones: aDolares(otras),
    netoAPagar: aDolares(devengado - isssEmpleado - afpEmpleado - centavos(isr.total) - otras),
    costoTotalPatrono: aDolares(devengado + isssPatrono + afpPatrono + incaf),
    detalle: {
      aguinaldoExento: aguinaldo.exento,
      aguinaldoGravado: aguinaldo.gravado,
      deduccionLiteralE: retencionOrdinaria(baseOrdinaria, periodicidad, { esAsalariado })
        .deduccionLiteralE,
      seSumoLaExtraordinaria: isr.seSumaron,
      avisos,
    },
  };
}
