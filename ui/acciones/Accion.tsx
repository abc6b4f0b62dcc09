/*
 * Draws a round action with a one-line caption, and the wrapping grid that holds several of them.
 * The pressable cell hands its props whole to an inner mark, which picks one drawing from them,
 * while the cell itself decides whether a press gets through. Nothing is kept between renders: the
 * busy and disabled states come from the caller, which must also clear them.
 */
import type { ReactNode } from 'react';
import { Pressable, type StyleProp, StyleSheet, Text, View, type ViewStyle } from 'react-native';
import { FAMILIA } from '../familia';
import { Icono } from '../iconos/Icono';
import type { NombreDeIcono } from '../iconos/trazos';
import { Disco } from '../marcas/Disco';
import { MarcaWhatsApp } from '../marcas/MarcaWhatsApp';
import { Giro } from '../progreso/Giro';
import { app, type ColorDeDisco } from '../tokens';

interface PropsDeAccion {
  /** "whatsapp" draws the service's own mark. */
  icono: NombreDeIcono;
  texto: string;
  onPress?: () => void;
  /** Draws the mark as a coloured disc. */
  color?: ColorDeDisco;
  /** The light one: what most people come for. */
  principal?: boolean;
  apagada?: boolean;
  /** Busy: takes no press and shows a spinner, undimmed. */
  cargando?: boolean;
  accessibilityLabel?: string;
}

/**
 * The order of the tests settles which drawing wins: spinner, WhatsApp mark, coloured disc, plain
 * circle. So `principal` changes nothing once `color` is set.
 */
function Marca({ icono, color, principal, cargando }: PropsDeAccion) {
  if (cargando) {
    // With `color` the later style shrinks the spinner's circle from 58 to 52.
    return (
      <View style={[e.circulo, !!color && e.comoDisco]}>
        <Giro tamano={20} />
      </View>
    );
  }
  if (icono === 'whatsapp') return <MarcaWhatsApp tamano={58} />;
  if (color) return <Disco color={color} icono={icono} tamano="g" />;
  return (
    <View style={[e.circulo, principal && e.claro]}>
      <Icono
        nombre={icono}
        color={principal ? app.tinta : app.menta}
        grosor={principal ? 'grueso' : 'normal'}
      />
    </View>
  );
}

export function Accion(props: PropsDeAccion) {
  const { texto, onPress, apagada = false, cargando = false, accessibilityLabel = texto } = props;
  // Either state blocks the press and is announced as disabled.
  const detenida = apagada || cargando;
  return (
    <Pressable
      accessibilityRole="button"
      aria-disabled={detenida}
      aria-busy={cargando}
      accessibilityLabel={accessibilityLabel}
      disabled={detenida}
      onPress={onPress}
      style={({ pressed }) => [e.celda, pressed && e.hundida, apagada && e.apagada]}
    >
      <Marca {...props} />
      <Text numberOfLines={1} style={e.texto}>
        {texto}
      </Text>
    </Pressable>
  );
}

/** A grid of round actions, four to a row. */
export function Acciones({
  children,
  style,
}: {
  children?: ReactNode;
  style?: StyleProp<ViewStyle>;
}) {
  return (
    <View accessibilityRole="toolbar" style={[e.rejilla, style]}>
      {children}
    </View>
  );
}

/**
 * Four cells of 25% fill the row exactly, so the grid sets only `rowGap`: a gap between columns
 * would push the fourth cell onto the next line.
 */
const e = StyleSheet.create({
  rejilla: { flexDirection: 'row', flexWrap: 'wrap', rowGap: 18 },
  celda: { width: '25%', alignItems: 'center', gap: 8 },
  hundida: { opacity: 0.7 },
  apagada: { opacity: 0.4 },
  circulo: {
    width: 58,
    height: 58,
    borderRadius: 29,
    backgroundColor: app.s2,
    alignItems: 'center',
    justifyContent: 'center',
  },
  comoDisco: { width: 52, height: 52, borderRadius: 26 },
  claro: { backgroundColor: app.texto },
  texto: {
    maxWidth: '100%',
    fontFamily: FAMILIA.sansMedia,
    fontSize: 12,
    lineHeight: 15,
    color: app.texto2,
    textAlign: 'center',
  },
});
