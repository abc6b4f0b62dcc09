import type { Empresa } from '@/lib/api/filas';
import { datosDe } from '@/lib/api/respuestas';
import { supabase } from '@/lib/api/supabase';
import { showAlert } from '@/lib/device/showAlert';
import { ejercicioActual } from '@/lib/fiscal/numeracion/ejercicioActual';
import { textosDeLaNumeracion } from '@/lib/fiscal/numeracion/textosDeLaNumeracion';
import { conPlazo } from '@/lib/utils/conPlazo';

/** What the backend knows of a company's numbering, in its present environment. */
export interface EstadoDeLaNumeracion {
  respondida?: unknown;
  ya_emitio?: unknown;
  /** It issued here before under the same NIT, and goes on from there. */
  recordada?: unknown;
}

type EmpresaPorNumerar = Pick<
  Empresa,
  'id' | 'owner_id' | 'mh_environment' | 'numeracion_respondida_en'
>;

const PLAZO_MS = 8_000;
/** Shorter while a customer waits to pay. */
const PLAZO_ANTES_DE_COBRAR_MS = 2_500;

/** Null when it cannot be told in time. Never throws. */
export async function estadoDeLaNumeracion(
  companyId: string | null | undefined,
  plazo = PLAZO_MS,
): Promise<EstadoDeLaNumeracion | null> {
  if (!companyId) return null;
  try {
    const consulta = supabase.rpc('estado_de_la_numeracion', { p_company_id: companyId });
    const estado = datosDe<unknown>(await conPlazo(Promise.resolve(consulta), plazo));
    return typeof estado === 'object' ? estado : null;
  } catch {
    return null;
  }
}

/** Only a plain no to all three leaves something to ask. */
export const hayQuePreguntarLaNumeracion = (estado: EstadoDeLaNumeracion | null): boolean =>
  estado?.respondida === false && estado.ya_emitio === false && estado.recordada === false;

/** The question is the owner's, and once answered it is over. */
export const leTocaContestar = (
  empresa: EmpresaPorNumerar | null | undefined,
  usuarioId: string | null | undefined,
): boolean =>
  !!empresa?.id &&
  !!usuarioId &&
  empresa.owner_id === usuarioId &&
  !empresa.numeracion_respondida_en;

/** Companies, each with its environment, that have nothing to answer. An open question is asked anew. */
const yaSeSabe = new Set<string>();

export const olvidarLoSabidoDeLaNumeracion = (): void => yaSeSabe.clear();

export async function hayQuePreguntarAntesDeCobrar(
  empresa: EmpresaPorNumerar | null | undefined,
  usuarioId: string | null | undefined,
): Promise<boolean> {
  if (!empresa || !leTocaContestar(empresa, usuarioId)) return false;
  const clave = `${empresa.id}:${empresa.mh_environment ?? ''}`;
  if (yaSeSabe.has(clave)) return false;
  const estado = await estadoDeLaNumeracion(empresa.id, PLAZO_ANTES_DE_COBRAR_MS);
  const hay = hayQuePreguntarLaNumeracion(estado);
  if (estado && !hay) yaSeSabe.add(clave);
  return hay;
}

/**
 * Goes on with a charge or a submission, or asks the owner first. Settles when the question shows or
 * the work has begun, so that a button may guard itself with it.
 */
export async function antesDeCobrar({
  empresa,
  usuarioId,
  contestar,
  seguir,
}: {
  empresa: EmpresaPorNumerar | null | undefined;
  usuarioId: string | null | undefined;
  contestar: () => void;
  seguir: () => void;
}): Promise<void> {
  if (!(await hayQuePreguntarAntesDeCobrar(empresa, usuarioId))) return seguir();
  const { aviso } = textosDeLaNumeracion(empresa?.mh_environment, ejercicioActual());
  showAlert(aviso.titulo, aviso.mensaje, [
    { text: 'Contestar ahora', onPress: contestar },
    { text: 'Seguir sin contestar', style: 'cancel', onPress: seguir },
  ]);
}
