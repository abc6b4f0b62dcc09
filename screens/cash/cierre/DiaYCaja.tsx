import { useLocationStore } from '@/stores/useLocationStore';
import { useProfileStore } from '@/stores/useProfileStore';
import { Ayuda, Campo, Chip, Chips, Sec } from '@/ui';

interface Props {
  /** In words. */
  dia: string;
  lugar: string | null;
  alPedirDia: () => void;
  alElegirLugar: (id: string) => void;
}

/** Which day is closed, and which drawer. Whoever is assigned to a place closes that one. */
export function DiaYCaja({ dia, lugar, alPedirDia, alElegirLugar }: Props) {
  const lugares = useLocationStore((s) => s.locations);
  const asignado = useProfileStore((s) => !!s.companyUserRecord?.assigned_locations?.length);
  return (
    <>
      <Sec chica titulo="El día" />
      <Campo etiqueta="Fecha del cierre" valorDeSelector={dia} alTocar={alPedirDia} />
      {lugares.length > 1 && !asignado && (
        <>
          <Sec chica titulo="¿Qué caja estás cerrando?" />
          <Chips libre>
            {lugares.map(({ id, name }) => (
              <Chip key={id} activo={id === lugar} onPress={() => alElegirLugar(id)}>
                {name}
              </Chip>
            ))}
          </Chips>
          <Ayuda>Cada caja cierra la suya. Un cierre por caja, por día.</Ayuda>
        </>
      )}
    </>
  );
}
