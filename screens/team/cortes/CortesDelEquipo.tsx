import { useCambios } from '@/lib/hooks/useCambios';
import { useCarga } from '@/lib/hooks/useCarga';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import { diaSV } from '@/lib/utils/fechas/diaSV';
import { Fila, Grupo, NoCargo, Sec } from '@/ui';
import { horaDelAparato } from '../enPalabras';
import { saldoDelCorte } from './saldoDelCorte';
import { leerCortesRecientes } from './servidor';

/** The cashiers' cuts, for whoever receives their cash. Nothing shows while there are none. */
export function CortesDelEquipo({ empresaId }: { empresaId: string }) {
  const { datos, error, recargar } = useCarga(() => leerCortesRecientes(empresaId), [empresaId]);
  useCambios(['cortes_caja'], empresaId, recargar);
  if (!datos?.length && !error) return null;
  const hoy = diaSV(Date.now());
  return (
    <>
      <Sec titulo="Cortes de turno" chica />
      {error ? (
        <NoCargo titulo="No pudimos leer los cortes" alReintentar={recargar}>
          {error}
        </NoCargo>
      ) : (
        <Grupo sangria={16}>
          {datos?.map((corte) => (
            <Fila
              key={corte.id}
              titulo={corte.cashier_name ?? 'Sin nombre'}
              detalle={[
                `${corte.fecha < hoy ? 'Ayer' : 'Hoy'}, ${horaDelAparato(corte.closed_at)}`,
                corte.efectivo_contado !== null &&
                  `entregó ${formatCurrency(corte.efectivo_contado)}`,
                corte.notas,
              ]
                .filter(Boolean)
                .join(' · ')}
              detalleLibre
              monto={formatCurrency(corte.ventas_total)}
              estado={saldoDelCorte(corte)}
            />
          ))}
        </Grupo>
      )}
    </>
  );
}
