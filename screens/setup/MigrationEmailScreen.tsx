import { PorConstruir } from '@/ui/PorConstruir';

export function MigrationEmailScreen() {
  return <PorConstruir />;
}
