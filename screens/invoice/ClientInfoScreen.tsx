import type { PropsDe } from '@/lib/navegacion';
import { PasoDelReceptor } from './receptor/PasoDelReceptor';
import { useBorrador } from './useBorrador';

/** Second step: for whom. */
export function ClientInfoScreen(props: PropsDe<'ClientInfo'>) {
  const borrador = useBorrador(props.navigation);
  // Another draft begins with its own receptor.
  return borrador && <PasoDelReceptor key={borrador.dte_id} {...props} borrador={borrador} />;
}
