import { TIPO_OE_FSV } from '@/lib/fiscal/catalogos/operacionesEspeciales';
import { useCarga } from '@/lib/hooks/useCarga';
import { useProfileStore } from '@/stores/useProfileStore';
import type { FormularioDeCierre } from '../reglas/formularioDeCierre';
import { leerRangoDelDia } from '../servidor';

export type RangoDelLibro = ReturnType<typeof useRangoDelLibro>;

/**
 * The receipts of the chosen day. Until somebody types, the close's numbers are the book's and no
 * others: those of a day that was chosen before would be declared with this one.
 */
export function useRangoDelLibro({ fecha, tipo, aMano }: FormularioDeCierre, conRecibos: boolean) {
  const empresaId = useProfileStore((s) => s.company?.id);
  const seLee = conRecibos && tipo === TIPO_OE_FSV && !aMano;
  const { datos, cargando, error, recargar } = useCarga(
    async () => (seLee && empresaId ? leerRangoDelDia(empresaId, fecha) : null),
    [empresaId, fecha, tipo],
  );
  return {
    rango: datos,
    numeros: aMano ?? { del: String(datos?.desde ?? ''), al: String(datos?.hasta ?? '') },
    leyendo: seLee && cargando,
    sinLeer: seLee && !cargando && !!error,
    recargar,
  };
}
