import { PorConstruir } from '@/ui/PorConstruir';

export function CompanyInfoScreen() {
  return <PorConstruir ruta="CompanyInfo" />;
}
