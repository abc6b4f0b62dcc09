/*
 * Pads the content by what the keyboard covers below and what is scrolled away above; this padding
 * overrides the caller's.
 */
import { View, type ViewProps } from 'react-native';
import { useCampoALaVista, useTeclado } from './useTeclado';

export function SobreElTeclado({ style, ...props }: ViewProps) {
  const teclado = useTeclado();
  useCampoALaVista(teclado);
  return (
    <View
      {...props}
      style={[style, { paddingTop: teclado.arriba, paddingBottom: teclado.abajo }]}
    />
  );
}
