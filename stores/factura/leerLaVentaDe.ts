import { leerVenta } from '@/lib/api/leerVentas';
import { useProfileStore } from '../useProfileStore';
import type { Borrador } from './borrador';

/** What became of a draft's sale, which another phone may have finished or given up. A failure throws. */
export const leerLaVentaDe = ({ dte_id, rehace }: Pick<Borrador, 'dte_id' | 'rehace'>) =>
  leerVenta(useProfileStore.getState().company?.id ?? '', rehace ?? dte_id);
