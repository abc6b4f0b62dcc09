/*
 * Joins the saved client, found by id in the store, with a history built from the documents the
 * backend holds for it. Focusing the screen reads the clients again through
 * `useLecturaDeClientes`; the history waits for both company and client.
 */
import { ambienteDeLaEmpresa } from '@/lib/fiscal/ambientes';
import { useCarga } from '@/lib/hooks/useCarga';
import { historialDelCliente } from '@/lib/ventas/historialDelCliente';
import { useClientStore } from '@/stores/useClientStore';
import { useProfileStore } from '@/stores/useProfileStore';
import { cargarDocumentosDelCliente } from './servidor';
import { useLecturaDeClientes } from './useClientes';

/** A saved client and its history; null while each is on its way. */
export function useCliente(clientId: string) {
  const company = useProfileStore((s) => s.company);
  const ambiente = ambienteDeLaEmpresa(company);
  const cliente = useClientStore((s) => s.clients.find(({ id }) => id === clientId));
  const { leidos } = useLecturaDeClientes();
  // The list below names fields, not objects: a fresh copy of the same client changes none of
  // them, while a corrected NIT or NRC does.
  const { datos, cargando, error, recargar } = useCarga(async () => {
    if (!company || !cliente) return null;
    return historialDelCliente(
      cliente,
      await cargarDocumentosDelCliente(company, cliente),
      ambiente,
    );
  }, [company?.id, ambiente, cliente?.id, cliente?.nit, cliente?.nrc]);

  return {
    cliente,
    historial: error ? null : datos,
    cargando: !leidos,
    // A new try shows that it is under way.
    fallo: !!error && !cargando,
    recargar,
  };
}
