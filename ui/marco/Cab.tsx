/*
 * Draws a row of three parts: a left slot, a middle with either the overline or the title and
 * detail, and a right slot. The round button is built once and then placed in the left slot, or in
 * the right one with `cierraALaDerecha`. Unless the caller gives a handler, pressing it goes back
 * through the navigation context. That context is read directly, so outside a navigator it is
 * undefined and the header still draws.
 */
import { NavigationContext } from '@react-navigation/native';
import { type ReactNode, useContext } from 'react';
import { type StyleProp, StyleSheet, Text, View, type ViewStyle } from 'react-native';
import { toque } from '../controles/toque';
import { FAMILIA } from '../familia';
import { app, letra } from '../tokens';
import { Redondo } from './Redondo';

interface Props {
  titulo?: string;
  detalle?: string;
  /** An overline in place of title and detail. */
  sobre?: string;
  /** What the button does: goes back by default; `false` leaves it out. */
  alVolver?: (() => void) | false;
  /** A close button instead of a back button. */
  cierra?: boolean;
  /**
   * Moves the button to the right slot, where `derecha` takes precedence over it. The icon doesn't
   * change with this: that is up to `cierra`.
   */
  cierraALaDerecha?: boolean;
  /**
   * Spoken name of the button; an empty one falls back to "Cerrar" or "Volver".
   */
  etiqueta?: string;
  derecha?: ReactNode;
  style?: StyleProp<ViewStyle>;
}

/** The screen's header, drawn first in its `Cuerpo`. */
export function Cab({
  titulo,
  detalle,
  sobre,
  alVolver,
  cierra,
  cierraALaDerecha,
  etiqueta,
  derecha,
  style,
}: Props) {
  const navegacion = useContext(NavigationContext);
  // With no navigator, or no screen to return to, the press ends here without `toque`.
  const volver = () => {
    if (!navegacion?.canGoBack()) return;
    toque();
    navegacion.goBack();
  };
  // Only an explicit `false` removes the button; left undefined, `alVolver` gives way to `volver`.
  // The resulting `false` then falls through the `||` chains below to the spacer.
  const boton = alVolver !== false && (
    <Redondo
      icono={cierra ? 'cerrar' : 'atras'}
      tamanoIcono={cierra ? 20 : 22}
      etiqueta={etiqueta || (cierra ? 'Cerrar' : 'Volver')}
      onPress={alVolver ?? volver}
    />
  );
  // Keeps the title centred when a side has no button.
  const hueco = !sobre && <View style={e.hueco} />;
  // By default the button stands left and the spacer right. With an overline there is no spacer,
  // so an empty side takes no room and the text stretches over it.
  return (
    <View style={[e.fila, style]}>
      {(!cierraALaDerecha && boton) || hueco}
      {sobre ? (
        <Text accessibilityRole="header" numberOfLines={1} style={[letra.sobre, e.sobre]}>
          {sobre}
        </Text>
      ) : (
        <View style={e.medio}>
          {!!titulo && (
            <Text accessibilityRole="header" numberOfLines={1} style={e.titulo}>
              {titulo}
            </Text>
          )}
          {!!detalle && (
            <Text numberOfLines={1} style={e.detalle}>
              {detalle}
            </Text>
          )}
        </View>
      )}
      {derecha || (cierraALaDerecha && boton) || hueco}
    </View>
  );
}

/**
 * The spacer's 44 equals the default `tamano` of `Redondo`; if only one of them changes, the title
 * is no longer centred.
 */
const e = StyleSheet.create({
  fila: { flexDirection: 'row', alignItems: 'center', gap: 12, minHeight: 44 },
  hueco: { width: 44, height: 44 },
  sobre: { flex: 1 },
  medio: { flex: 1, minWidth: 0, alignItems: 'center' },
  titulo: {
    fontFamily: FAMILIA.sansFuerte,
    fontSize: 16,
    lineHeight: 20,
    color: app.texto,
    textAlign: 'center',
  },
  detalle: {
    fontFamily: FAMILIA.sans,
    fontSize: 12,
    lineHeight: 16,
    color: app.texto3,
    textAlign: 'center',
  },
});
