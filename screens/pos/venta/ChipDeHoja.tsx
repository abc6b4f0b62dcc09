import type { ComponentProps } from 'react';
import { StyleSheet } from 'react-native';
import { Chip } from '@/ui';
import { app } from '@/ui/tokens';

/** A chip on a sheet, whose ground is the colour of a plain one. */
export const ChipDeHoja = (props: ComponentProps<typeof Chip>) => (
  <Chip {...props} style={[!props.activo && e.cara, props.style]} />
);

const e = StyleSheet.create({ cara: { backgroundColor: app.s4 } });
