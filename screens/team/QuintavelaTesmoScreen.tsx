import type { PropsDe } from '@/lib/navegacion';
import { useProfileStore } from '@/stores/useProfileStore';
import { useRol } from '@/stores/useRol';
import { EmployeeView } from './empleado/EmployeeView';
import { OwnerView } from './tablero/OwnerView';

export function QuintavelaTesmoScreen({ navigation, route }: PropsDe<'QuintavelaTesmo'>) {
  const { esDueno } = useRol();
  const empresa = useProfileStore((s) => s.company);
  if (!esDueno || !empresa) return <EmployeeView />;
  return (
    <OwnerView
      key={empresa.id}
      empresa={empresa}
      navigation={navigation}
      vistaPedida={route.params?.vista}
    />
  );
}
