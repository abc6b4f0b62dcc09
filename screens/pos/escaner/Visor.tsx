import { StyleSheet, View, type ViewStyle } from 'react-native';
import { Giro } from '@/ui';
import { app } from '@/ui/tokens';

const TRAZO = 3;

const ESQUINAS: Record<string, ViewStyle> = {
  noroeste: { top: 0, left: 0, borderTopWidth: TRAZO, borderLeftWidth: TRAZO },
  noreste: { top: 0, right: 0, borderTopWidth: TRAZO, borderRightWidth: TRAZO },
  suroeste: { bottom: 0, left: 0, borderBottomWidth: TRAZO, borderLeftWidth: TRAZO },
  sureste: { bottom: 0, right: 0, borderBottomWidth: TRAZO, borderRightWidth: TRAZO },
};

/** Shows where to hold the code. */
export const Visor = ({ ocupado }: { ocupado: boolean }) => (
  <View style={e.visor}>
    {Object.entries(ESQUINAS).map(([cual, lugar]) => (
      <View key={cual} style={[e.esquina, lugar]} />
    ))}
    {ocupado && <Giro tamano={36} />}
  </View>
);

const e = StyleSheet.create({
  visor: {
    position: 'absolute',
    top: '25%',
    bottom: '25%',
    left: '15%',
    right: '15%',
    alignItems: 'center',
    justifyContent: 'center',
    pointerEvents: 'none',
  },
  esquina: { position: 'absolute', width: 28, height: 28, borderColor: app.menta },
});
