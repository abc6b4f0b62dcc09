import {
  type Cierre,
  cuadreDelCierre,
  estadoDelEvento,
  nombreDelLugar,
  quienCerro,
  totalVendido,
} from '@/lib/caja/cierre';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import { contar } from '@/lib/utils/texto/contar';
import { useLocationStore } from '@/stores/useLocationStore';
import { useProfileStore } from '@/stores/useProfileStore';
import { Fila } from '@/ui';
import { fechaDelHistorial } from '../reglas/fechasDelCierre';
import { marcaDelCuadre } from '../reglas/mesesDelHistorial';

interface Props {
  cierre: Cierre;
  nombres: Record<string, string>;
  onPress: () => void;
}

export function FilaDeCierre({ cierre, nombres, onPress }: Props) {
  const lugares = useLocationStore((s) => s.locations);
  const ownerId = useProfileStore((s) => s.company?.owner_id);
  // Only the owner's own phone knows the owner's name.
  const ownerNombre = useProfileStore(({ profile }) =>
    profile?.id === ownerId ? profile?.full_name : null,
  );
  const { cantidad, desconocido, cerrado_por, notas } = cierre;
  const partes = [
    lugares.length > 1 && nombreDelLugar(cierre, lugares),
    cantidad && contar(cantidad, 'documento', 'documentos'),
    quienCerro({ cerradoPor: cerrado_por, notas, ownerId, ownerNombre, empleados: nombres }).nombre,
    desconocido && desconocido > 0 && `${formatCurrency(desconocido)} sin decir cómo`,
    estadoDelEvento(cierre)?.texto,
  ];
  return (
    <Fila
      icono="libro"
      color="gris"
      titulo={fechaDelHistorial(cierre.fecha)}
      detalle={partes.filter(Boolean).join(' · ')}
      detalleLibre
      monto={formatCurrency(totalVendido(cierre))}
      estado={marcaDelCuadre(cuadreDelCierre(cierre))}
      onPress={onPress}
    />
  );
}
