import { useSyncExternalStore } from 'react';
import { StyleSheet, View } from 'react-native';
import { alCubrir, lugarCubierto } from './cederElPaso';
import { sinQuitarElFoco } from './sinQuitarElFoco';

/** How far from the first tap the second one may fall. */
const RADIO = 56;

/** Lies over the place that `cederElPaso` covers. Each window of its own needs one, as its last child. */
export function SinRebote() {
  const lugar = useSyncExternalStore(alCubrir, lugarCubierto);
  return (
    lugar && (
      <View
        {...sinQuitarElFoco}
        style={[e.capa, { left: lugar.x - RADIO, top: lugar.y - RADIO }]}
      />
    )
  );
}

const e = StyleSheet.create({
  capa: { position: 'absolute', zIndex: 100, width: 2 * RADIO, height: 2 * RADIO },
});
