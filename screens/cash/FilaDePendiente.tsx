import type { ResumenDelDia } from '@/lib/caja/resumirDia';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import { Fila } from '@/ui';

interface Props {
  pendiente: ResumenDelDia['pendientes'][number];
  /** How this screen issues the receipts that are missing. */
  comoEmitir: string;
  onPress?: () => void;
}

/** One thing that is still to be put right in a day. */
export function FilaDePendiente({
  pendiente: { clase, dice, monto, queHacer },
  comoEmitir,
  onPress,
}: Props) {
  const sinDocumento = clase === 'sin_documento';
  return (
    <Fila
      icono="alerta"
      color={sinDocumento ? 'rojo' : 'amarillo'}
      titulo={dice}
      tituloLibre
      detalle={sinDocumento ? `Hacienda sanciona la venta sin documento. ${comoEmitir}` : queHacer}
      detalleLibre
      monto={formatCurrency(monto)}
      flecha={!!onPress}
      onPress={onPress}
    />
  );
}
