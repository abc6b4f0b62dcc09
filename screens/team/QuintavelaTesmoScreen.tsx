import { useRol } from '@/stores/useRol';
import { PorConstruir } from '@/ui/PorConstruir';
import { EmployeeView } from './empleado/EmployeeView';

export function QuintavelaTesmoScreen() {
  const { esDueno } = useRol();
  return esDueno ? <PorConstruir /> : <EmployeeView />;
}
