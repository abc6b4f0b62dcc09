import type { Empresa } from '@/lib/api/filas';
import { claveDeVista, recordarVista, vistaRecordada } from '@/lib/db/vistas';
import { ambienteDeLaEmpresa } from '@/lib/fiscal/ambientes';
import { useCarga } from '@/lib/hooks/useCarga';
import { useProfileStore } from './useProfileStore';
import { alVaciarLaMemoria, mismaMemoria } from './vaciarLaMemoria';

// Figures of the test environment must never pass for those of the business.
const claveDe = (vista: string, usuario: string | undefined, empresa: Empresa | null) =>
  claveDeVista(`${vista}:${ambienteDeLaEmpresa(empresa)}`, usuario, empresa?.id);

/** Loads that began before their screen was there. */
const adelantadas = new Map<string, Promise<unknown>>();
alVaciarLaMemoria(() => adelantadas.clear());

/** Begins what the screen that opens next will load first. */
export function adelantarCarga<T>(vista: string, cargar: (empresa: Empresa) => Promise<T>): void {
  const { profile, company } = useProfileStore.getState();
  const clave = claveDe(vista, profile?.id, company);
  if (!clave || !company) return;
  const carga = cargar(company);
  carga.catch(() => undefined);
  adelantadas.set(clave, carga);
}

/**
 * `useCarga` for what a screen shows of the business, with a memory: the last answer appears at once
 * on the next visit, also after a restart, and stays when a load fails. `vista` names it.
 */
export function useCargaRecordada<T>(vista: string, cargar: (empresa: Empresa) => Promise<T>) {
  const usuario = useProfileStore((s) => s.profile?.id);
  const empresa = useProfileStore((s) => s.company);
  const clave = claveDe(vista, usuario, empresa);
  const { datos, ...carga } = useCarga(async () => {
    if (!empresa) throw new Error('No hay una empresa cargada.');
    const sigue = mismaMemoria();
    const adelantada = adelantadas.get(clave ?? '') as Promise<T> | undefined;
    adelantadas.delete(clave ?? '');
    const leidos = await (adelantada?.catch(() => cargar(empresa)) ?? cargar(empresa));
    if (sigue()) recordarVista(clave, leidos);
    return leidos;
  }, [clave, empresa?.fiscal_profile]);
  return { ...carga, datos: datos ?? vistaRecordada<T>(clave) };
}
