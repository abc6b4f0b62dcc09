/*
 * Draws a notice card whose colours, default icon and accessibility role follow from its tone. The
 * body is also reduced to plain text where possible, because a pressable card needs one spoken
 * label made from title and body. When the whole card is pressable, a separate layer receives the
 * touch and the content above it is made transparent to touches, except for its own controls. The
 * only state is whether that layer is held down; showing and removing the notice is up to the
 * caller.
 */
import { type ReactNode, useState } from 'react';
import { Pressable, type StyleProp, StyleSheet, Text, View, type ViewStyle } from 'react-native';
import { alrededor } from '../controles/alrededor';
import { FAMILIA } from '../familia';
import { Icono } from '../iconos/Icono';
import type { NombreDeIcono } from '../iconos/trazos';
import { Disco } from '../marcas/Disco';
import { TextoONodo } from '../marco/TextoONodo';
import { textoDe } from '../marco/textoDe';
import { AVISO, app, medidas, type TonoDeAviso } from '../tokens';

/**
 * Used only when the caller gives no `icono`. The record must cover every tone, so a new tone does
 * not compile until it has an icon. Some tones share one, as warn and error do, and then differ by
 * their `AVISO` colours.
 */
const ICONOS: Record<TonoDeAviso, NombreDeIcono> = {
  ok: 'check',
  info: 'info',
  warn: 'alerta',
  error: 'alerta',
  neutro: 'info',
};

interface Props {
  tono?: TonoDeAviso;
  icono?: NombreDeIcono;
  titulo?: string;
  children?: ReactNode;
  /** A text link at the right. */
  accion?: { texto: string; etiqueta?: string; onPress: () => void };
  /** Makes the whole card pressable. */
  onPress?: () => void;
  /**
   * Its presence draws the close button. The notice does not hide itself: the caller must stop
   * rendering it.
   */
  alCerrar?: () => void;
  /** A row under the card's content. */
  botones?: ReactNode;
  /** A pill: small disc, title only. */
  compacto?: boolean;
  style?: StyleProp<ViewStyle>;
  testID?: string;
}

/** A notice card in its place on the screen. */
export function Aviso({
  tono = 'info',
  icono = ICONOS[tono],
  titulo,
  children,
  accion,
  onPress,
  alCerrar,
  botones,
  compacto,
  style,
  testID,
}: Props) {
  // The press layer is a sibling of the content, so its own pressed style could not dim the whole
  // card. The state carries the press up to the outer view.
  const [hundido, setHundido] = useState(false);
  const color = AVISO[tono];
  const cuerpo = textoDe(children);
  // Applies only to a card without `onPress`; otherwise the layer's button role takes its place.
  const rol = tono === 'warn' || tono === 'error' ? 'alert' : 'summary';
  // The press layer lies under the content, so that a link or the close button in it stays a
  // control of its own; what is only text lets the touch through and is read as the layer's label.
  const pasivo = onPress && e.pasa;
  // Hides the texts from screen readers only when the layer's label already says them. With title
  // "A" and body "B" the label is "A. B", and reading the texts again would repeat it. A body that
  // `textoDe` turns into null is missing from the label, so the texts then stay readable.
  const callado = !!onPress && (cuerpo !== null || children == null);
  // With `onPress` the `testID` moves to the layer, the element that answers the press. The right
  // end holds either the `accion` link or, on a pressable card without one, an arrow that lets
  // touches through.
  return (
    <View
      testID={onPress ? undefined : testID}
      accessibilityRole={onPress ? undefined : rol}
      style={[
        e.carta,
        compacto && e.compacta,
        { backgroundColor: color.fondo, borderColor: color.borde },
        hundido && e.hundida,
        style,
      ]}
    >
      {onPress && (
        <Pressable
          accessibilityRole="button"
          accessibilityLabel={[titulo, cuerpo].filter(Boolean).join('. ')}
          testID={testID}
          onPress={onPress}
          onPressIn={() => setHundido(true)}
          onPressOut={() => setHundido(false)}
          style={[StyleSheet.absoluteFill, e.capa]}
        />
      )}
      <View style={[e.fila, onPress && e.deja]}>
        <View style={pasivo}>
          <Disco
            color={color.disco}
            icono={icono}
            tamano={compacto ? 'xs' : 'p'}
            grosor={tono === 'ok' ? 'grueso' : 'normal'}
          />
        </View>
        <View style={[compacto ? e.textosCompactos : e.textos, pasivo]} aria-hidden={callado}>
          {!!titulo && <Text style={[e.titulo, compacto && e.tituloCompacto]}>{titulo}</Text>}
          {!compacto && <TextoONodo style={e.cuerpo}>{children}</TextoONodo>}
        </View>
        {accion ? (
          <Pressable
            accessibilityRole="button"
            accessibilityLabel={accion.etiqueta}
            {...alrededor(10)}
            onPress={accion.onPress}
            style={({ pressed }) => [e.fin, pressed && e.accionHundida]}
          >
            <Text style={[e.accion, { color: color.accion }]}>{accion.texto}</Text>
          </Pressable>
        ) : (
          onPress && (
            <View style={[e.fin, e.pasa]}>
              <Icono nombre="adelante" tamano={18} color={color.accion} />
            </View>
          )
        )}
        {alCerrar && (
          <Pressable
            accessibilityRole="button"
            accessibilityLabel="Cerrar el aviso"
            {...alrededor(10)}
            onPress={alCerrar}
            style={e.cerrar}
          >
            <Icono nombre="cerrar" tamano={16} color={app.texto3} />
          </Pressable>
        )}
      </View>
      {!!botones && <View style={e.botones}>{botones}</View>}
    </View>
  );
}

/** One body line, for a notice whose body has several parts. */
export function LineaDeAviso({ children }: { children?: ReactNode }) {
  // Shares the style of a plain text body, so a body built from several lines looks the same.
  return <Text style={e.cuerpo}>{children}</Text>;
}

/**
 * The close icon of 16 sits in a box of 28, which leaves 6 around it; the margins of -4 bring that
 * down to 2 from the card's padding. `minWidth: 0` lets long text wrap in browsers instead of
 * pushing the controls out of the row.
 */
const e = StyleSheet.create({
  carta: { padding: 14, borderRadius: medidas.radioAviso, borderWidth: 1 },
  compacta: {
    alignSelf: 'flex-start',
    paddingVertical: 10,
    paddingLeft: 10,
    paddingRight: 14,
    borderRadius: 999,
  },
  hundida: { opacity: 0.8 },
  capa: { borderRadius: medidas.radioAviso },
  fila: { flexDirection: 'row', alignItems: 'flex-start', gap: 12 },
  deja: { pointerEvents: 'box-none' },
  pasa: { pointerEvents: 'none' },
  textos: { flex: 1, minWidth: 0, gap: 2, alignSelf: 'center' },
  textosCompactos: { flexShrink: 1, alignSelf: 'center' },
  titulo: { fontFamily: FAMILIA.sansFuerte, fontSize: 15, lineHeight: 20, color: app.texto },
  tituloCompacto: { fontSize: 14 },
  cuerpo: { fontFamily: FAMILIA.sans, fontSize: 14, lineHeight: 20, color: app.texto2 },
  fin: { alignSelf: 'center', flexShrink: 0 },
  accion: { fontFamily: FAMILIA.sansFuerte, fontSize: 14, lineHeight: 20 },
  accionHundida: { opacity: 0.7 },
  cerrar: {
    width: 28,
    height: 28,
    flexShrink: 0,
    marginTop: -4,
    marginRight: -4,
    alignItems: 'center',
    justifyContent: 'center',
  },
  botones: { flexDirection: 'row', gap: 8, marginTop: 12 },
});
