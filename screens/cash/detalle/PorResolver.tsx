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
  const emitibles = renglones.filter(({ emitible }) => emitible);
  const unico = emitibles.length === 1 ? emitibles[0] : undefined;
  return (
    <>
      <Sec titulo="Hay que resolver" />
      <Lista>
        {pendientes.map((pendiente) => (
          <FilaDePendiente
            key={pendiente.clase}
            pendiente={pendiente}
            comoEmitir={
              unico
                ? 'Toca para emitir su comprobante.'
                : 'Emítelos abajo, en «Documentos del día».'
            }
            onPress={
              unico && pendiente.clase === 'sin_documento' ? () => alEmitir(unico.id) : undefined
            }
          />
        ))}
      </Lista>
    </>
  );
}
