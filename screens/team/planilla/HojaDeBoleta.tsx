import { StyleSheet } from 'react-native';
import { comoResta, formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import { Boton, Carta, Hoja, Renglon, Sec } from '@/ui';
import type { Boleta } from './servidor';

/** One person's payslip. */
export function HojaDeBoleta({
  boleta,
  mes,
  alCerrar,
}: {
  boleta: Boleta;
  mes: string;
  alCerrar: () => void;
}) {
  return (
    <Hoja
      visible
      desliza
      alCerrar={alCerrar}
      titulo={boleta.employee_name || 'Boleta'}
      detalle={`Boleta de ${mes}`}
      icono="recibo"
      testID="boleta"
    >
      <Carta style={e.bloque}>
        <Renglon concepto="Sueldo y horas extra" monto={formatCurrency(boleta.gross_salary)} />
        {boleta.aguinaldo > 0 && (
          <Renglon concepto="Aguinaldo" monto={formatCurrency(boleta.aguinaldo)} />
        )}
        <Renglon concepto="ISSS" monto={comoResta(boleta.isss_employee)} />
        <Renglon concepto="AFP" monto={comoResta(boleta.afp_employee)} />
        <Renglon concepto="Renta retenida" monto={comoResta(boleta.isr_withheld)} />
        <Renglon total concepto="Neto a pagar" monto={formatCurrency(boleta.net_pay)} />
      </Carta>
      <Sec titulo="Lo que pone el negocio" chica />
      <Carta>
        <Renglon concepto="ISSS patronal" monto={formatCurrency(boleta.isss_employer)} />
        <Renglon concepto="AFP patronal" monto={formatCurrency(boleta.afp_employer)} />
        <Renglon concepto="INCAF" monto={formatCurrency(boleta.insaforp)} />
        <Renglon
          total
          concepto="Costo para el negocio"
          monto={formatCurrency(boleta.total_employer_cost)}
        />
      </Carta>
      <Boton onPress={alCerrar} style={e.bloque}>
        Listo
      </Boton>
    </Hoja>
  );
}

const e = StyleSheet.create({ bloque: { marginTop: 20 } });
