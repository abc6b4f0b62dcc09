import { RefreshControl } from 'react-native';
import { useAccion } from '@/lib/hooks/useAccion';
import { app } from '../tokens';

/** Pulling a screen or a list down reads it again: what its `refreshControl` takes. */
export function useTirar(alRecargar: (() => Promise<unknown>) | undefined) {
  const { ocupado, hacer } = useAccion(async () => alRecargar?.());
  return (
    alRecargar && (
      <RefreshControl
        refreshing={ocupado}
        onRefresh={hacer}
        tintColor={app.verde}
        colors={[app.verde]}
        progressBackgroundColor={app.s2}
      />
    )
  );
}
