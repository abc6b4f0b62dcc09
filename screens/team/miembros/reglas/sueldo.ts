/** What the owner is told about a member's pay. */
import { calcularNomina } from '@/lib/planilla/calcularNomina';
import {
  type Contrato,
  diasDelMes,
  salarioBasicoDiario,
  sueldoMensual,
} from '@/lib/planilla/horasTrabajadas';
import { SALARIO_MINIMO_COMERCIO_SERVICIOS } from '@/lib/planilla/ley/trabajo';
import { NOMINA_MENSUAL } from '@/lib/planilla/planillaDelMes';
import { prestacionPorRenuncia } from '@/lib/planilla/renuncia';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';

export function ayudaDelMinimo(contrato: Contrato): { bajo: boolean; texto: string } {
  const minimo = SALARIO_MINIMO_COMERCIO_SERVICIOS.valor;
  const sueldo = sueldoMensual(contrato);
  if (sueldo === 0 || sueldo >= minimo)
    return {
      bajo: false,
      texto: `Salario mínimo vigente: ${formatCurrency(minimo)} al mes (comercio, servicios e industria).`,
    };
  const limite =
    contrato.pay_type === 'biweekly'
      ? `${formatCurrency(minimo / 2)} por quincena`
      : `${formatCurrency(minimo)} al mes`;
  return {
    bajo: true,
    texto: `Está por debajo del salario mínimo de comercio y servicios (${limite}). Revísalo si es jornada completa.`,
  };
}

/** What the month payroll will pay for this salary. */
export function vistaPrevia(contrato: Contrato) {
  const n = calcularNomina({ salarioOrdinario: sueldoMensual(contrato) }, NOMINA_MENSUAL);
  return {
    bruto: `Sueldo bruto: ${formatCurrency(n.totalDevengado)}`,
    descuentos: `− AFP: -${formatCurrency(n.afpEmpleado)} · ISSS: -${formatCurrency(n.isssEmpleado)} · Renta: -${formatCurrency(n.isr)}`,
    neto: `Sueldo neto: ${formatCurrency(n.netoAPagar)}`,
    patrono: `Costo patrono: AFP ${formatCurrency(n.afpPatrono)} + ISSS ${formatCurrency(n.isssPatrono)} = ${formatCurrency(n.afpPatrono + n.isssPatrono)} extra`,
  };
}

/** What a resignation would cost today. */
export function pistaDeRenuncia(
  miembro: Contrato & { hire_date: string | null },
  ahora: Date,
): string {
  if (!miembro.hire_date)
    return 'No tiene fecha de ingreso registrada. Sin ella no se puede calcular la prestación por renuncia voluntaria (D.L. 592), que son 15 días de salario por año a partir de los 2 años de servicio.';
  const salarioDiario = salarioBasicoDiario(
    { ...miembro, monthly_salary: sueldoMensual(miembro) },
    diasDelMes(ahora.getMonth() + 1, ahora.getFullYear()),
  );
  if (!salarioDiario)
    return 'No tiene salario registrado: sin ese dato no se puede calcular su liquidación.';
  const p = prestacionPorRenuncia({
    salarioDiario,
    fechaIngreso: new Date(`${miembro.hire_date}T00:00:00Z`),
    fechaRenuncia: ahora,
    sector: 'comercioYServicios',
  });
  if (!p.tieneDerecho)
    return `Lleva ${p.aniosCompletos} año(s): aún no causa la prestación por renuncia (el D.L. 592 pide 2). Sí le corresponden aguinaldo y vacación proporcionales.`;
  const [desde, hasta] = [p.montoPorAniosCompletos, p.montoConFraccion].map(formatCurrency);
  const monto = desde === hasta ? desde : `entre ${desde} y ${hasta}`;
  return `Si renuncia, le corresponden ${monto} por sus ${p.aniosCompletos} año(s) de servicio (D.L. 592, 15 días de salario por año, sector comercio y servicios). Se paga dentro de ${p.plazoDePagoDias} días y NO se le retiene ISR.`;
}
