import { memo } from 'react';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import { Fila } from '@/ui';
import type { RenglonDelDia } from '../reglas/documentosDelDia';

interface Props {
  renglon: RenglonDelDia;
  alEmitir: (pagoId: string) => void;
}

export const FilaDelDia = memo(function FilaDelDia({ renglon, alEmitir }: Props) {
  const { id, titulo, bajada, total, marca, emitible } = renglon;
  return (
    <Fila
      titulo={titulo}
      detalle={bajada}
      monto={formatCurrency(total)}
      estado={marca}
      {...(emitible && {
        detalle: `${bajada}\nToca para emitir el comprobante que falta`,
        detalleLibre: true,
        flecha: true,
        accessibilityHint: 'Emite el comprobante de este cobro',
        onPress: () => alEmitir(id),
      })}
    />
  );
});
