import type { Empresa } from '@/lib/api/filas';
import { claveDeVista, recordarVista, vistaRecordada } from '@/lib/db/vistas';
import { ambienteDeLaEmpresa } from '@/lib/fiscal/ambientes';
import { useCarga } from '@/lib/hooks/useCarga';
import { useProfileStore } from './useProfileStore';
import { mismaMemoria } from './vaciarLaMemoria';

/**
 * `useCarga` for what a screen shows of the business, with a memory: the last answer appears at once
 * on the next visit, also after a restart, and stays when a load fails. `vista` names it.
 */
export function useCargaRecordada<T>(vista: string, cargar: (empresa: Empresa) => Promise<T>) {
  const usuario = useProfileStore((s) => s.profile?.id);
  const empresa = useProfileStore((s) => s.company);
  // Figures of the test environment must never pass for those of the business.
  const clave = claveDeVista(`${vista}:${ambienteDeLaEmpresa(empresa)}`, usuario, empresa?.id);
  const { datos, ...carga } = useCarga(async () => {
    if (!empresa) throw new Error('No hay una empresa cargada.');
    const sigue = mismaMemoria();
    const leidos = await cargar(empresa);
    if (sigue()) recordarVista(clave, leidos);
    return leidos;
  }, [clave, empresa?.fiscal_profile]);
  return { ...carga, datos: datos ?? vistaRecordada<T>(clave) };
}
