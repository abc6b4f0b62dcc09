import { useLayoutEffect } from 'react';
import { View, type ViewProps } from 'react-native';
import { useTeclado } from './useTeclado';

export function SobreElTeclado({ style, ...props }: ViewProps) {
  const { abajo, arriba } = useTeclado();
  useLayoutEffect(() => {
    // The browser has made the field visible before the buttons moved up and covered it.
    if (abajo > 0) document.activeElement?.parentElement?.scrollIntoView({ block: 'nearest' });
  }, [abajo]);
  return <View {...props} style={[style, { paddingTop: arriba, paddingBottom: abajo }]} />;
}
