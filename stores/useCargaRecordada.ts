import type { Empresa } from '@/lib/api/filas';
import { claveDeVista, recordarVista, vistaRecordada } from '@/lib/db/vistas';
import { ambienteDeLaEmpresa } from '@/lib/fiscal/ambientes';
import { useCarga } from '@/lib/hooks/useCarga';
import { useProfileStore } from './useProfileStore';
import { alVaciarLaMemoria, mismaMemoria } from './vaciarLaMemoria';

// Figures of the test environment must never pass for those of the business.
const claveDe = (vista: string, usuario: string | undefined, empresa: Empresa | null) =>
  claveDeVista(`${vista}:${ambienteDeLaEmpresa(empresa)}`, usuario, empresa?.id);

/** Loads that began before their screen was there, and when. */
const adelantadas = new Map<string, { en: number; carga: Promise<unknown> }>();
/** After that the screen reads anew: it was not the next one to open. */
const SIRVE_MS = 10_000;
alVaciarLaMemoria(() => adelantadas.clear());

/** Begins what the screen that opens next will load first. */
export function adelantarCarga<T>(vista: string, cargar: (empresa: Empresa) => Promise<T>): void {
  const { profile, company } = useProfileStore.getState();
  const clave = claveDe(vista, profile?.id, company);
  if (!clave || !company) return;
  const carga = cargar(company);
  carga.catch(() => undefined);
  adelantadas.set(clave, { en: Date.now(), carga });
}

function tomarAdelantada<T>(clave: string | null): Promise<T> | null {
  const adelantada = adelantadas.get(clave ?? '');
  adelantadas.delete(clave ?? '');
  const sirve = adelantada && Date.now() - adelantada.en < SIRVE_MS;
  return sirve ? (adelantada.carga as Promise<T>) : null;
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
    const leidos = await (tomarAdelantada<T>(clave)?.catch(() => cargar(empresa)) ??
      cargar(empresa));
    if (sigue()) recordarVista(clave, leidos);
    return leidos;
  }, [clave, empresa?.fiscal_profile]);
  return { ...carga, datos: datos ?? vistaRecordada<T>(clave) };
}
