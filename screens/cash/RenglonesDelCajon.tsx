import type { Cajon } from '@/lib/caja/cuadre';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import { Raya, Renglon } from '@/ui';
import { e } from './estilos';

/** The lines that add up to the cash a drawer should hold, down to the rule above their sum. */
export function RenglonesDelCajon({ cajon, ventas }: { cajon: Cajon; ventas: string }) {
  return (
    <>
      <Renglon concepto="Fondo inicial" monto={formatCurrency(cajon.fondoInicial)} />
      <Renglon concepto={ventas} monto={formatCurrency(cajon.efectivo)} />
      {cajon.retiros > 0 && <Renglon concepto="− Retiros" monto={formatCurrency(cajon.retiros)} />}
      <Raya style={e.raya} />
    </>
  );
}
