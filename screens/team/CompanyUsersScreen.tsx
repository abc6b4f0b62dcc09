import { PorConstruir } from '@/ui/PorConstruir';

export function CompanyUsersScreen() {
  return <PorConstruir />;
}
