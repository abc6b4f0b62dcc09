import { useCambios } from '@/lib/hooks/useCambios';
import { useCarga } from '@/lib/hooks/useCarga';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import { diaSV } from '@/lib/utils/fechas/diaSV';
import { Ayuda, Fila, Grupo, NoCargo, Sec } from '@/ui';
import { horaDelAparato } from '../enPalabras';
import { saldoDelCorte } from './saldoDelCorte';
import { leerCortesRecientes } from './servidor';

interface Props {
  empresaId: string;
  /** What tables left in cash today beside their documents, where it is known: no cut expects it. */
  propinas?: number;
}

/** The cashiers' cuts, for whoever receives their cash. Nothing shows while there are none. */
export function CortesDelEquipo({ empresaId, propinas = 0 }: Props) {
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
      {propinas > 0 && (
        <Ayuda>{`Hoy tus mesas dejaron ${formatCurrency(propinas)} de propina en efectivo.`}</Ayuda>
      )}
    </>
  );
}
