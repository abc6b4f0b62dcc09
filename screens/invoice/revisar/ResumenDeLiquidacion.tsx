import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import type { Borrador } from '@/stores/factura/borrador';
import { Carta, H2, Raya, Renglon } from '@/ui';

/** What an accounting liquidation comes to, from its operations to what is paid out. */
export function ResumenDeLiquidacion({
  liquidacion,
}: {
  liquidacion: NonNullable<Borrador['dcl_summary']>;
}) {
  const monto = (valor: unknown) => formatCurrency(Number(valor) || 0);
  const resta = (concepto: string, valor: unknown) =>
    Number(valor) > 0 && <Renglon concepto={concepto} monto={`-${monto(valor)}`} />;
  return (
    <Carta>
      <H2 style={{ marginBottom: 10 }}>Resumen de Liquidación</H2>
      {!!liquidacion.cantidadDoc && (
        <Renglon concepto="Operaciones Declaradas:" monto={liquidacion.cantidadDoc} />
      )}
      <Renglon concepto="Valor de Operaciones:" monto={monto(liquidacion.valorOperaciones)} />
      <Renglon concepto="IVA Operaciones:" monto={monto(liquidacion.iva)} />
      <Raya style={{ marginVertical: 10 }} />
      <Renglon concepto="Comisión del Intermediario:" monto={`-${monto(liquidacion.comision)}`} />
      {resta('IVA de Comisión:', liquidacion.ivaComision)}
      {resta('IVA Percibido (2%):', liquidacion.ivaPercibido)}
      <Raya fuerte style={{ marginVertical: 10 }} />
      <Renglon total concepto="LÍQUIDO A PAGAR:" monto={monto(liquidacion.liquidoApagar)} />
    </Carta>
  );
}
