import type { DiaDeCaja } from '@/lib/caja/armarDiaDeCaja';
import { type Cierre, cuadreDelCierre, estaDeclarado, totalAlCerrar } from '@/lib/caja/cierre';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import { round2 } from '@/lib/utils/dinero/round2';
import { useRol } from '@/stores/useRol';
import { Chico } from '@/ui';
import { e } from '../estilos';

/** Below a day's total that is no longer the stored one: what that was, and how it follows. */
export function TotalAlCerrar({ cierre, dia }: { cierre: Cierre; dia: DiaDeCaja }) {
  const { dirige } = useRol();
  const alCerrar = totalAlCerrar(cierre, dia);
  if (alCerrar === null) return null;
  const contar = cierre.efectivo_contado === null ? 'cuenta' : 'vuelve a contar';
  const { total } = dia.resumen;
  const mismoCajon = cuadreDelCierre(cierre, dia).esperado === cuadreDelCierre(cierre).esperado;
  const como =
    alCerrar === round2(total + dia.devueltoDespues)
      ? `Después se anularon o devolvieron ${formatCurrency(dia.devueltoDespues)} cobrados en efectivo.`
      : total < alCerrar && mismoCajon
        ? 'Lo que se anula después no cambia el efectivo de esa noche.'
        : dirige
          ? `Para dejarlo en ${formatCurrency(total)}, ${contar} la caja.`
          : 'Quien administra el negocio puede ponerlo al día.';
  return (
    <Chico style={e.centrado}>
      {`Al cerrar eran ${formatCurrency(alCerrar)}, y así sale en el historial. `}
      {!estaDeclarado(cierre) && como}
    </Chico>
  );
}
