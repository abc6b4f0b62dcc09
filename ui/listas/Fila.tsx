/*
 * Draws one row of a list: a left slot, a title over an optional detail, and at the right whatever
 * is given of an amount, a status, a value and a node. The contents are built once, then wrapped
 * in a button when there is an `onPress` and in a plain view when there is none. The `EnLista`
 * context, set by the lists around it, decides whether the row has side padding of its own.
 */
import { type ReactNode, useContext } from 'react';
import {
  Pressable,
  type StyleProp,
  StyleSheet,
  Text,
  type TextStyle,
  View,
  type ViewStyle,
} from 'react-native';
import { Icono } from '../iconos/Icono';
import type { NombreDeIcono } from '../iconos/trazos';
import { Av } from '../marcas/Av';
import { Disco } from '../marcas/Disco';
import { Estado } from '../marcas/Estado';
import { TextoONodo } from '../marco/TextoONodo';
import { app, type ColorDeDisco, letra, type Tinte, type TonoDeEstado } from '../tokens';
import { EnLista } from './Grupo';

export interface PropsDeFila {
  /** The left slot: the first one given of `izquierda`, `icono` and `avatar`. */
  izquierda?: ReactNode;
  icono?: NombreDeIcono;
  /**
   * Read only with `icono`; without it the disc is green.
   */
  color?: ColorDeDisco;
  /**
   * A name, from which `Av` takes the initials. An empty string still draws the circle, since only
   * null and undefined count as absent.
   */
  avatar?: string;
  tinte?: Tinte;
  titulo?: ReactNode;
  estiloTitulo?: StyleProp<TextStyle>;
  /** The title may take several lines. */
  tituloLibre?: boolean;
  detalle?: ReactNode;
  /** The detail may take several lines. */
  detalleLibre?: boolean;
  /**
   * An empty string counts as an amount here: it takes up its box and turns off the default
   * chevron.
   */
  monto?: string;
  estado?: { tono: TonoDeEstado; texto: string; vivo?: boolean } | null;
  valor?: string;
  derecha?: ReactNode;
  /** Forces the chevron on or off. */
  flecha?: boolean;
  onPress?: () => void;
  /**
   * This and the hint reach only the pressable form of the row.
   */
  accessibilityLabel?: string;
  accessibilityHint?: string;
  testID?: string;
  style?: StyleProp<ViewStyle>;
}

/**
 * `flecha` has to stay after the props its default reads, because defaults are worked out from
 * left to right. A row with `onPress` and a title gets the chevron; add `monto="$5"` and it loses
 * it, unless `flecha` is passed.
 */
export function Fila({
  izquierda,
  icono,
  color,
  avatar,
  tinte,
  titulo,
  estiloTitulo,
  tituloLibre,
  detalle,
  detalleLibre,
  monto,
  estado,
  valor,
  derecha,
  onPress,
  flecha = !!onPress && monto == null && !estado && valor == null && !derecha,
  accessibilityLabel,
  accessibilityHint,
  testID,
  style,
}: PropsDeFila) {
  const enLista = useContext(EnLista);
  // The left slot is chosen by truthiness, so an `izquierda` of null or false falls through to the
  // icon and then to the avatar.
  const contenido = (
    <>
      {izquierda ||
        (icono ? (
          <Disco icono={icono} color={color} />
        ) : avatar != null ? (
          <Av nombre={avatar} tinte={tinte} />
        ) : null)}
      <View style={e.textos}>
        <TextoONodo
          numberOfLines={tituloLibre ? undefined : 1}
          style={[letra.filaTitulo, estiloTitulo]}
        >
          {titulo}
        </TextoONodo>
        {detalle != null && detalle !== '' && (
          <TextoONodo numberOfLines={detalleLibre ? undefined : 1} style={letra.filaDetalle}>
            {detalle}
          </TextoONodo>
        )}
      </View>
      {(monto != null || estado) && (
        <View style={e.cifras}>
          {monto != null && <Text style={letra.monto}>{monto}</Text>}
          {estado && (
            <Estado tono={estado.tono} vivo={estado.vivo}>
              {estado.texto}
            </Estado>
          )}
        </View>
      )}
      {valor != null && (
        <Text numberOfLines={1} style={[letra.valor, e.valor]}>
          {valor}
        </Text>
      )}
      {/* In a box of its own, a pill keeps to the middle of the row. */}
      {!!derecha && <View>{derecha}</View>}
      {flecha && <Icono nombre="adelante" tamano={18} color={app.texto3} />}
    </>
  );
  // Order matters: the list's zero padding overrides the row's 16, and the caller's `style`, added
  // last, overrides both.
  const fila = [e.fila, enLista && e.enLista];
  if (!onPress) {
    return (
      <View testID={testID} style={[fila, style]}>
        {contenido}
      </View>
    );
  }
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={accessibilityLabel}
      accessibilityHint={accessibilityHint}
      testID={testID}
      onPress={onPress}
      style={({ pressed }) => [fila, pressed && e.hundida, style]}
    >
      {contenido}
    </Pressable>
  );
}

/**
 * `textos` takes the width left over and, with `minWidth: 0`, may become narrower than its words,
 * so a long title is cut before it pushes the figures out.
 */
const e = StyleSheet.create({
  fila: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 14,
    minHeight: 64,
    paddingVertical: 12,
    paddingHorizontal: 16,
    // A group cuts off what lies outside its rows: the browser's focus ring is drawn inside.
    borderRadius: 22,
    outlineOffset: -4,
  },
  enLista: { paddingHorizontal: 0, borderRadius: 12, outlineOffset: 0 },
  hundida: { opacity: 0.7 },
  textos: { flex: 1, minWidth: 0, gap: 2 },
  cifras: { alignItems: 'flex-end', gap: 4, flexShrink: 0 },
  valor: { flexShrink: 0, maxWidth: '45%' },
});
