import { useCarga } from '@/lib/hooks/useCarga';
import { diaSV } from '@/lib/utils/fechas/diaSV';
import { useProfileStore } from '@/stores/useProfileStore';
import { modoDe } from './reglas';
import { leerRangos } from './servidor';

/** The business's authorised ranges, and the document that follows from them. */
export function useModo() {
  const empresaId = useProfileStore((s) => s.company?.id);
  const perfil = useProfileStore((s) => s.company?.fiscal_profile ?? null);
  const { datos, error, recargar } = useCarga(
    async () => (empresaId ? leerRangos(empresaId) : []),
    [empresaId],
  );
  // Only for a business of simplified invoices does the range decide anything.
  const sinLeer = perfil === 'simplificada' && datos === null;
  return {
    modo: modoDe(perfil, datos ?? [], diaSV(new Date())),
    leyendo: sinLeer && !error,
    fallo: sinLeer && !!error,
    loadAuth: recargar,
  };
}
