import type { ResumenDelDia } from '@/lib/caja/resumirDia';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import { Fila, Lista, Sec } from '@/ui';
import type { RenglonDelDia } from '../reglas/documentosDelDia';

interface Props {
  resumen: ResumenDelDia;
  renglones: readonly RenglonDelDia[];
  alEmitir: (pagoId: string) => void;
}

export function PorResolver({ resumen: { pendientes }, renglones, alEmitir }: Props) {
  if (pendientes.length === 0) return null;
  const emitibles = renglones.filter(({ emitible }) => emitible);
  const unico = emitibles.length === 1 ? emitibles[0] : undefined;
  const sinDocumento = {
    color: 'rojo' as const,
    detalle: `Hacienda sanciona la venta sin documento. ${unico ? 'Toca para emitir su comprobante.' : 'Emítelos abajo, en «Documentos del día».'}`,
    flecha: !!unico,
    onPress: unico && (() => alEmitir(unico.id)),
  };
  return (
    <>
      <Sec titulo="Hay que resolver" />
      <Lista>
        {pendientes.map(({ clase, dice, monto, queHacer }) => (
          <Fila
            key={clase}
            icono="alerta"
            color="amarillo"
            titulo={dice}
            tituloLibre
            detalle={queHacer}
            detalleLibre
            monto={formatCurrency(monto)}
            {...(clase === 'sin_documento' && sinDocumento)}
          />
        ))}
      </Lista>
    </>
  );
}
