import { useEffect } from 'react';
import { useClientStore } from '@/stores/useClientStore';
import { useProfileStore } from '@/stores/useProfileStore';

/** The clients that the app holds; when it holds none they are read as soon as a sheet may need them. */
export function useAgenda(haceFalta: boolean) {
  const empresaId = useProfileStore((s) => s.company?.id);
  useEffect(() => {
    const { clients, fetchClients } = useClientStore.getState();
    if (haceFalta && empresaId && clients.length === 0) void fetchClients(empresaId);
  }, [haceFalta, empresaId]);
  return useClientStore((s) => s.clients);
}
