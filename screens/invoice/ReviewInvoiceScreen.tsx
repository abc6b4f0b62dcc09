import { PorConstruir } from '@/ui/PorConstruir';

export function ReviewInvoiceScreen() {
  return <PorConstruir ruta="ReviewInvoice" />;
}
