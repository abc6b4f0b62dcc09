import type { ReactNode } from 'react';
import { Modal, StyleSheet, View } from 'react-native';
import { sinContorno } from '../marco/sinContorno';
import { SinRebote } from '../rebote/SinRebote';
import { useCederElPaso } from '../rebote/useCederElPaso';
import { Fondo } from './piezas';

interface Props {
  visible: boolean;
  alCerrar: () => void;
  children: ReactNode;
}

/** The full-window layer of `Hoja` and `Dialogo`, with its backdrop and the system's back button. */
export function Capa({ visible, alCerrar, children }: Props) {
  useCederElPaso(visible);
  return (
    <Modal
      visible={visible}
      transparent
      animationType="fade"
      statusBarTranslucent
      navigationBarTranslucent
      onRequestClose={alCerrar}
    >
      {/* In browsers the focus enters here, not on the first button. */}
      <View tabIndex={-1} style={e.capa}>
        <Fondo alCerrar={alCerrar} />
        {children}
        <SinRebote />
      </View>
    </Modal>
  );
}

const e = StyleSheet.create({ capa: { ...StyleSheet.absoluteFill, ...sinContorno } });
