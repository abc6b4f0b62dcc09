import { Text } from 'react-native';
import { useProfileStore } from '@/stores/useProfileStore';
import { useRol } from '@/stores/useRol';
import { Ayuda, Boton, Pie, Tarjeta } from '@/ui/onboarding';
import { tipo } from '@/ui/onboarding/tokens';

interface Props {
  texto: string;
  /** Nothing that this button stands for is missing or wrong. */
  listo: boolean;
  guardando: boolean;
  onPress: () => void;
}

/** The form's one button, which only the owner has. */
export function PieDeEmpresa({ texto, listo, guardando, onPress }: Props) {
  const { esMiembro: soloLee } = useRol();
  // The logo may be on its way while the rest is filled.
  const ocupada = useProfileStore((s) => s.loading);
  return (
    <Pie>
      {soloLee ? (
        <Tarjeta style={{ marginTop: 0 }}>
          <Text style={tipo.fuerte}>Sólo lectura</Text>
          <Ayuda style={{ marginHorizontal: 0 }}>
            Estos son los datos con los que el negocio se identifica ante el Ministerio de Hacienda.
            Los cambia únicamente la persona dueña: si algo está mal —el NRC, la dirección, el
            nombre legal— avísale y que lo corrija desde su cuenta.
          </Ayuda>
        </Tarjeta>
      ) : (
        <Boton apagado={!listo} cargando={guardando || ocupada} onPress={onPress}>
          {texto}
        </Boton>
      )}
    </Pie>
  );
}
