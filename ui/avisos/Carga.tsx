import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { Giro } from '../progreso/Giro';
import { Aviso } from './Aviso';

/** Stands where something is still being read, in the middle of `alto`. */
export function Cargando({
  alto = 120,
  etiqueta = 'Cargando',
}: {
  alto?: number;
  etiqueta?: string;
}) {
  return (
    <View
      accessibilityRole="progressbar"
      accessibilityLabel={etiqueta}
      style={[e.centro, { height: alto }]}
    >
      <Giro tamano={22} />
    </View>
  );
}

interface Props {
  /** "error" where what is missing is what the screen is for. */
  tono?: 'warn' | 'error';
  titulo?: string;
  /** Why, or what stays safe meanwhile. */
  children?: ReactNode;
  alReintentar: () => void;
  style?: StyleProp<ViewStyle>;
}

/** Stands where something could not be read: never a zero or an empty list. */
export function NoCargo({
  tono = 'warn',
  titulo = 'No se pudo cargar',
  children,
  alReintentar,
  style,
}: Props) {
  return (
    <Aviso
      tono={tono}
      icono="sinSenal"
      titulo={titulo}
      accion={{ texto: 'Reintentar', onPress: () => alReintentar() }}
      style={style}
    >
      {children}
    </Aviso>
  );
}

const e = StyleSheet.create({ centro: { alignItems: 'center', justifyContent: 'center' } });
