import { PorConstruir } from '@/ui/PorConstruir';

export function ReportesScreen() {
  return <PorConstruir />;
}
