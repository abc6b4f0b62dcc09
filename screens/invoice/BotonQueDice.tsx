import type { ComponentProps } from 'react';
import { StyleSheet, Text } from 'react-native';
import { Boton } from '@/ui';
import { app, letra } from '@/ui/tokens';

interface Props extends ComponentProps<typeof Boton> {
  /** What keeps it off, said above it. */
  falta: string | null;
}

export const BotonQueDice = ({ falta, ...boton }: Props) => (
  <>
    {falta && (
      <Text accessibilityLiveRegion="polite" style={[letra.ayuda, e.falta]}>
        {falta}
      </Text>
    )}
    <Boton apagado={falta !== null} {...boton} />
  </>
);

const e = StyleSheet.create({ falta: { textAlign: 'center', color: app.texto2 } });
