import { View, type ViewProps } from 'react-native';
import { useTeclado } from './useTeclado';

export function SobreElTeclado({ style, ...props }: ViewProps) {
  const { abajo, arriba } = useTeclado();
  return <View {...props} style={[style, { paddingTop: arriba, paddingBottom: abajo }]} />;
}
