/*
 * Provides a rounded card and the rows that stack inside it. A row is either a button with a
 * chevron or, when quieta, a plain view that only informs; both share the same icon and texts. The
 * rows draw the lines between them, so the caller has to mark the first one.
 */
import type { ReactNode } from 'react';
import { Pressable, type StyleProp, StyleSheet, Text, View, type ViewStyle } from 'react-native';
import { FAMILIA } from '../familia';
import { Icono } from './Icono';
import { luz, medida, noche, rgba } from './tokens';
import type { NombreDeIcono } from './trazos';

/** The card that holds `Opcion` rows. */
export function Lista({ children, style }: { children?: ReactNode; style?: StyleProp<ViewStyle> }) {
  return <View style={[e.lista, style]}>{children}</View>;
}

interface Props {
  icono: NombreDeIcono;
  titulo: string;
  detalle?: string;
  resaltada?: boolean;
  onPress?: () => void;
  /** The first row of its list has no rule above it. */
  primera?: boolean;
  /** Only tells something: no press, no chevron. */
  quieta?: boolean;
  accessibilityHint?: string;
}

export function Opcion({
  icono,
  titulo,
  detalle,
  resaltada,
  onPress,
  primera,
  quieta,
  accessibilityHint,
}: Props) {
  // resaltada is tested first, so a row that is both highlighted and quiet comes out green.
  const color = resaltada ? noche.verde : quieta ? rgba(luz.l1, 1) : noche.texto2;
  const contenido = (
    <>
      <Icono nombre={icono} tamano={quieta ? 24 : 26} color={color} />
      <View style={e.textos}>
        <Text style={e.titulo}>{titulo}</Text>
        {!!detalle && <Text style={e.detalle}>{detalle}</Text>}
      </View>
    </>
  );
  // Each row draws the line above itself. Without primera the top row's line would lie right under
  // the card's own border.
  const fila = [e.fila, !primera && e.conRaya];
  // A quiet row leaves here, so its onPress and accessibilityHint are ignored. Its style comes
  // last to let the minimum height of 66 win over 74.
  if (quieta) return <View style={[fila, e.quieta]}>{contenido}</View>;
  // The label joins both texts with a full stop, which makes a screen reader pause between title
  // and detail.
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={detalle ? `${titulo}. ${detalle}` : titulo}
      accessibilityHint={accessibilityHint}
      onPress={onPress}
      style={({ pressed }) => [fila, pressed && e.hundida]}
    >
      {contenido}
      <Icono nombre="adelante" tamano={20} color={noche.texto3} />
    </Pressable>
  );
}

/**
 * The card clips its content, or the background of a pressed first or last row would stick out of
 * the round corners.
 */
const e = StyleSheet.create({
  lista: {
    marginTop: 26,
    borderRadius: medida.radioTarjeta,
    borderWidth: 1,
    borderColor: noche.linea,
    backgroundColor: noche.fondo2,
    overflow: 'hidden',
  },
  fila: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 14,
    minHeight: 74,
    paddingVertical: 14,
    paddingHorizontal: 16,
  },
  conRaya: { borderTopWidth: 1, borderTopColor: noche.linea },
  quieta: { minHeight: 66, paddingVertical: 12 },
  hundida: { backgroundColor: 'rgba(242,246,243,0.03)' },
  textos: { flex: 1, minWidth: 0, gap: 3 },
  titulo: { fontFamily: FAMILIA.sansFuerte, fontSize: 16, lineHeight: 21, color: noche.texto },
  detalle: { fontFamily: FAMILIA.sans, fontSize: 14, lineHeight: 20, color: noche.texto2 },
});
