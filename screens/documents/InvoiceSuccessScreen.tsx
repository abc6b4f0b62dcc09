import { PorConstruir } from '@/ui/PorConstruir';

export function InvoiceSuccessScreen() {
  return <PorConstruir ruta="InvoiceSuccess" />;
}
