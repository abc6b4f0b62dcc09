import { PorConstruir } from '@/ui/PorConstruir';

export function InvoiceTypeScreen() {
  return <PorConstruir ruta="InvoiceType" />;
}
