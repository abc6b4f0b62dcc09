import type { ResumenDelDia } from '@/lib/caja/resumirDia';
import { Lista, Sec } from '@/ui';
import { FilaDePendiente } from '../FilaDePendiente';
import type { RenglonDelDia } from '../reglas/documentosDelDia';

interface Props {
  resumen: ResumenDelDia;
  renglones: readonly RenglonDelDia[];
  alEmitir: (pagoId: string) => void;
}

export function PorResolver({ resumen: { pendientes }, renglones, alEmitir }: Props) {
  if (pendientes.length === 0) return null;
  const unicoPor = (que: RenglonDelDia['falta']) => {
    const suyos = renglones.filter(({ falta }) => falta === que);
    return suyos.length === 1 ? suyos[0] : undefined;
  };
  const unicos = { sin_documento: unicoPor('emitir'), por_devolver: unicoPor('devolver') };
  const alTocar = (clase: string) => {
    const unico = unicos[clase as keyof typeof unicos];
    return unico && (() => alEmitir(unico.id));
  };
  return (
    <>
      <Sec titulo="Hay que resolver" />
      <Lista>
        {pendientes.map((pendiente) => (
          <FilaDePendiente
            key={pendiente.clase}
            pendiente={pendiente}
            comoEmitir={
              unicos.sin_documento
                ? 'Toca para emitir su comprobante.'
                : 'Emítelos abajo, en «Documentos del día».'
            }
            onPress={alTocar(pendiente.clase)}
          />
        ))}
      </Lista>
    </>
  );
}
