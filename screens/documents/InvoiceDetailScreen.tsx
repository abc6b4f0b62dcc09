import { PorConstruir } from '@/ui/PorConstruir';

export function InvoiceDetailScreen() {
  return <PorConstruir />;
}
