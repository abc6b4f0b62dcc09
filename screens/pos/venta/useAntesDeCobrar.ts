import { useNavigation } from '@react-navigation/native';
import { antesDeCobrar } from '@/emission/numeracionPendiente';
import { useAccion } from '@/lib/hooks/useAccion';
import { useEstable } from '@/lib/hooks/useEstable';
import { useProfileStore } from '@/stores/useProfileStore';

/** Goes on to a charge, after the owner's open question about the numbering. One press at a time. */
export function useAntesDeCobrar(alSeguir: () => void) {
  const navigation = useNavigation();
  // The sale may have changed while the backend was asked.
  const seguir = useEstable(alSeguir);
  return useAccion(async () => {
    const { company, profile } = useProfileStore.getState();
    await antesDeCobrar({
      empresa: company,
      usuarioId: profile?.id,
      contestar: () => navigation.navigate('ContinuarNumeracion'),
      seguir,
    });
  });
}
