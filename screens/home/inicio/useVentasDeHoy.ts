import { useEffect, useState } from 'react';
import { getAllDTEs } from '@/lib/db/baseLocal';
import { diaSV, inicioDelDiaSV } from '@/lib/utils/fechas/diaSV';
import { resumirVentas, type VentasDeHoy } from '@/lib/ventas/resumirVentas';
import { useCargaRecordada } from '@/stores/useCargaRecordada';
import { useProfileStore } from '@/stores/useProfileStore';
import { cargas } from './cargas';

const DIA_MS = 86_400_000;

/** Today's sales; null while nobody knows them, which is not the same as none. */
export function useVentasDeHoy() {
  const { datos, error, recargar } = useCargaRecordada('inicio:hoy', cargas.hoy);
  const leidas = datos?.dia === diaSV(Date.now()) ? datos.valor : null;
  const delTelefono = useVentasDelTelefono(!!error && !leidas);
  return { ventas: leidas ?? delTelefono, fallo: !!error, recargar };
}

/** What was composed on this phone and has not left it, for when nothing else is known. */
function useVentasDelTelefono(hacenFalta: boolean): VentasDeHoy | null {
  const empresa = useProfileStore((s) => s.company?.id);
  const [ventas, setVentas] = useState<VentasDeHoy | null>(null);
  useEffect(() => {
    setVentas(null);
    if (!hacenFalta || !empresa) return;
    let sigue = true;
    getAllDTEs().then(
      (filas) => {
        const suyas = filas.filter(({ company_id }) => company_id === empresa);
        const hoy = inicioDelDiaSV(diaSV(Date.now())).getTime();
        const delDia = resumirVentas(suyas, hoy, hoy - DIA_MS);
        if (sigue && (delDia.count || delDia.borradores)) setVentas(delDia);
      },
      () => undefined,
    );
    return () => {
      sigue = false;
    };
  }, [hacenFalta, empresa]);
  return ventas;
}
