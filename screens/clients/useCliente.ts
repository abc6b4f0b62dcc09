import { useRef } from 'react';
import { ambienteDeLaEmpresa } from '@/lib/fiscal/ambientes';
import { useCarga } from '@/lib/hooks/useCarga';
import { usePorPartes } from '@/lib/hooks/usePorPartes';
import { historialPorPartes } from '@/lib/ventas/historialDelCliente';
import { cargarDocumentosDeClientes, documentosGuardados } from '@/stores/documentosDeClientes';
import { useClientStore } from '@/stores/useClientStore';
import { useProfileStore } from '@/stores/useProfileStore';

/** A saved client and its history; null while each is on its way. */
export function useCliente(clientId: string) {
  const company = useProfileStore((s) => s.company);
  const companyId = company?.id;
  const ambiente = ambienteDeLaEmpresa(company);
  const cliente = useClientStore((s) => s.clients.find(({ id }) => id === clientId));
  const fetchClients = useClientStore((s) => s.fetchClients);

  // What another screen has just read serves for the first look; each later one reads afresh.
  const yaLeyo = useRef(false);
  const { datos, cargando, error, recargar } = useCarga(async () => {
    if (!companyId) return null;
    const deNuevo = yaLeyo.current;
    yaLeyo.current = true;
    const [documentos] = await Promise.all([
      cargarDocumentosDeClientes(companyId, ambiente, deNuevo),
      fetchClients(companyId),
    ]);
    return documentos;
  }, [companyId, ambiente, clientId]);

  const documentos = error ? null : (datos ?? documentosGuardados(companyId, ambiente));
  const historial = usePorPartes(
    () => cliente && documentos && historialPorPartes(cliente, documentos, ambiente),
    [cliente, documentos, ambiente],
  );
  // A new try shows that it is under way.
  return { cliente, historial, cargando, fallo: !!error && !cargando, recargar };
}
