import {
  estadoDeLaNumeracion,
  hayQuePreguntarLaNumeracion,
  leTocaContestar,
} from '@/emission/numeracionPendiente';
import { useCarga } from '@/lib/hooks/useCarga';
import { useProfileStore } from './useProfileStore';

/** Whether the screen reminds its owner of the numbering question; read anew whenever it shows. */
export function useNumeracionPendiente(): boolean {
  const company = useProfileStore((s) => s.company);
  const usuarioId = useProfileStore((s) => s.profile?.id);
  const leToca = leTocaContestar(company, usuarioId);
  const { datos } = useCarga(
    async () => leToca && hayQuePreguntarLaNumeracion(await estadoDeLaNumeracion(company?.id)),
    [company?.id, company?.mh_environment, leToca],
  );
  return leToca && datos === true;
}
