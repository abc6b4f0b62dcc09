import { StyleSheet } from 'react-native';
import { Chip } from '@/ui';
import { app } from '@/ui/tokens';

/** A sheet has the colour of a plain chip: this one stands out from it. */
export function ChipDeHoja({
  texto,
  activo,
  onPress,
}: {
  texto: string;
  activo: boolean;
  onPress: () => void;
}) {
  return (
    <Chip activo={activo} onPress={onPress} style={!activo && e.chip}>
      {texto}
    </Chip>
  );
}

const e = StyleSheet.create({ chip: { backgroundColor: app.s4 } });
