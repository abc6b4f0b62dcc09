import { ambienteDeLaEmpresa } from '@/lib/fiscal/ambientes';
import { useCarga } from '@/lib/hooks/useCarga';
import { soloDigitos } from '@/lib/utils/texto/soloDigitos';
import type { Borrador } from '@/stores/factura/borrador';
import { useProfileStore } from '@/stores/useProfileStore';
import { leerLiquidables } from './servidor';

/** The company's own sales on the account of the document's receptor, but for those settled before. */
export function usePorLiquidar({ client_nit }: Borrador) {
  const companyId = useProfileStore((s) => s.company?.id);
  const ambiente = useProfileStore((s) => ambienteDeLaEmpresa(s.company));
  const nit = soloDigitos(client_nit);
  return useCarga(
    async () => (companyId && ambiente && nit ? leerLiquidables(companyId, ambiente, nit) : []),
    [companyId, ambiente, nit],
  );
}
