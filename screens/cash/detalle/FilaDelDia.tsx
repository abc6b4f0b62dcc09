import { memo } from 'react';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import { Fila } from '@/ui';
import type { RenglonDelDia } from '../reglas/documentosDelDia';

const INVITACIONES = {
  emitir: 'Toca para emitir el comprobante que falta',
  devolver: 'Devuélvelo y toca para anotarlo',
};

interface Props {
  renglon: RenglonDelDia;
  alEmitir: (pagoId: string) => void;
}

export const FilaDelDia = memo(function FilaDelDia({ renglon, alEmitir }: Props) {
  const { id, titulo, bajada, total, marca, falta } = renglon;
  return (
    <Fila
      titulo={titulo}
      detalle={bajada}
      monto={formatCurrency(total)}
      estado={marca}
      {...(falta && {
        detalle: `${bajada}\n${INVITACIONES[falta]}`,
        detalleLibre: true,
        flecha: true,
        onPress: () => alEmitir(id),
      })}
    />
  );
});
