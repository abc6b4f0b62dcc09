/*
 * Draws a search input in a pill, between an icon and an optional end node. The caller's props
 * override the autocorrect and return key defaults, while the colours, label and inner style are
 * set after them and win.
 */
import type { ReactNode, Ref } from 'react';
import {
  type StyleProp,
  StyleSheet,
  TextInput,
  type TextInputProps,
  View,
  type ViewStyle,
} from 'react-native';
import { FAMILIA } from '../familia';
import { Icono } from '../iconos/Icono';
import { app } from '../tokens';
import { COLORES_DE_ENTRADA, ENTRADA_EN_LA_WEB } from './entrada';

/**
 * `style` is taken out of the input's props because here it dresses the pill.
 */
interface Props extends Omit<TextInputProps, 'style'> {
  fin?: ReactNode;
  style?: StyleProp<ViewStyle>;
  ref?: Ref<TextInput>;
}

/** The search pill at the head of a list. */
export function Busca({ ref, fin, style, ...resto }: Props) {
  // The label falls back with `||`, so an empty label or placeholder also moves on, finally to
  // "Buscar".
  return (
    <View style={[e.pastilla, style]}>
      <Icono nombre="buscar" tamano={18} color={app.texto3} />
      <TextInput
        autoCorrect={false}
        returnKeyType="search"
        {...resto}
        {...COLORES_DE_ENTRADA}
        ref={ref}
        accessibilityLabel={resto.accessibilityLabel || resto.placeholder || 'Buscar'}
        style={[e.entrada, ENTRADA_EN_LA_WEB]}
      />
      {fin}
    </View>
  );
}

const e = StyleSheet.create({
  pastilla: {
    height: 48,
    borderRadius: 24,
    paddingHorizontal: 16,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    backgroundColor: app.s2,
  },
  entrada: {
    flex: 1,
    minWidth: 0,
    height: '100%',
    padding: 0,
    fontFamily: FAMILIA.sans,
    fontSize: 16,
    color: app.texto,
  },
});
