import { StyleSheet } from 'react-native';
import { Cargando, Pantalla } from '@/ui';

/** All that shows until a screen's first load has ended. */
export function Esperando() {
  return (
    <Pantalla style={e.centro}>
      <Cargando />
    </Pantalla>
  );
}

const e = StyleSheet.create({ centro: { justifyContent: 'center' } });
