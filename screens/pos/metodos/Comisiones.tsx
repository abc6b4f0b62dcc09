import { porcientoEscrito } from '@/lib/cobros/tarifa';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import { contar } from '@/lib/utils/texto/contar';
import { Fila, Grupo, Sec } from '@/ui';
import type { TonoDeEstado } from '@/ui/tokens';
import type { Comision } from './servidor';

const PAGADO = { tono: 'ok', texto: 'Pagado' } as const;
const RECHAZADO = { tono: 'mal', texto: 'Rechazado' } as const;
const ESTADOS: Partial<Record<string, { tono: TonoDeEstado; texto: string }>> = {
  paid: PAGADO,
  charged: PAGADO,
  pending: { tono: 'espera', texto: 'Pendiente' },
  skipped_zero: { tono: 'nulo', texto: 'Sin ventas' },
};

export function Comisiones({ comisiones }: { comisiones: Comision[] }) {
  return (
    <>
      <Sec chica titulo="Comisiones facturadas" />
      <Grupo sangria={16}>
        {comisiones.map(({ period, volume, tx_count, fee_percent, fee_amount, status }) => (
          <Fila
            key={period}
            titulo={period}
            detalle={`${formatCurrency(volume)} en ${contar(tx_count, 'venta', 'ventas')} · ${porcientoEscrito({ porciento: fee_percent })}`}
            monto={formatCurrency(fee_amount)}
            estado={ESTADOS[status] ?? RECHAZADO}
          />
        ))}
      </Grupo>
    </>
  );
}
