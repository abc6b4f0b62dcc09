/*
 * Shows a centred box over the backdrop of `Capa`, with an optional icon, title, body and buttons.
 * The parent owns `visible`; closing by the backdrop or the back button only calls `alCerrar`.
 * `conCampos` changes three things together: the frame follows the keyboard, the box gets margins
 * and may shrink, and the body scrolls.
 */
import type { ReactNode } from 'react';
import { Animated, ScrollView, StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import type { NombreDeIcono } from '../iconos/trazos';
import { Disco } from '../marcas/Disco';
import { TextoONodo } from '../marco/TextoONodo';
import { textoDe } from '../marco/textoDe';
import { app, type ColorDeDisco, letra } from '../tokens';
import { Capa } from './Capa';
import { useAparicion } from './piezas';
import { SobreElTeclado } from './SobreElTeclado';

interface Props {
  visible: boolean;
  alCerrar: () => void;
  icono?: NombreDeIcono;
  /**
   * Has an effect only together with `icono`.
   */
  color?: ColorDeDisco;
  titulo?: ReactNode;
  children?: ReactNode;
  botones?: ReactNode;
  /** The body holds fields or a list: it scrolls, and the dialog rises with the keyboard. */
  conCampos?: boolean;
  testID?: string;
}

/** Centred modal question. */
export function Dialogo({
  visible,
  alCerrar,
  icono,
  color = 'amarillo',
  titulo,
  children,
  botones,
  conCampos,
  testID,
}: Props) {
  const aparicion = useAparicion(visible, 18);
  // A title that can be read as text becomes a header in the dialog's own type. For other content
  // this is null, and the node is placed as it came, spaced from the icon if there is one.
  const texto = textoDe(titulo);
  const orillas = useSafeAreaInsets();
  // Used with `conCampos` only. `flexShrink` lets the box give way when the keyboard takes room,
  // so the body scrolls inside it; the margins keep it 12 clear of the safe area at both ends.
  const aire = { marginTop: orillas.top + 12, marginBottom: orillas.bottom + 12, flexShrink: 1 };
  const Marco = conCampos ? SobreElTeclado : View;
  const cuerpo = <TextoONodo style={[letra.bajada, e.texto]}>{children}</TextoONodo>;
  return (
    <Capa visible={visible} alCerrar={alCerrar}>
      <Marco style={e.marco}>
        <Animated.View aria-modal testID={testID} style={[e.caja, conCampos && aire, aparicion]}>
          {icono && <Disco tamano="g" icono={icono} color={color} style={e.disco} />}
          {texto !== null ? (
            <Text accessibilityRole="header" style={[letra.titular, e.titulo]}>
              {texto}
            </Text>
          ) : (
            !!titulo && <View style={icono && e.conIcono}>{titulo}</View>
          )}
          {conCampos ? (
            <ScrollView showsVerticalScrollIndicator={false} keyboardShouldPersistTaps="handled">
              {cuerpo}
            </ScrollView>
          ) : (
            cuerpo
          )}
          {!!botones && <View style={e.botones}>{botones}</View>}
        </Animated.View>
      </Marco>
    </Capa>
  );
}

/**
 * The frame fills the layer above the backdrop. `box-none` lets touches beside the box fall
 * through to it; without that the frame would catch them and tapping outside wouldn't close the
 * dialog.
 */
const e = StyleSheet.create({
  marco: {
    flex: 1,
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: 24,
    pointerEvents: 'box-none',
  },
  caja: {
    width: '100%',
    maxWidth: 380,
    paddingTop: 26,
    paddingHorizontal: 22,
    paddingBottom: 18,
    borderRadius: 34,
    borderWidth: 1,
    borderColor: app.linea2,
    backgroundColor: app.s2,
    boxShadow: '0px 30px 70px -20px rgba(0,0,0,0.9)',
  },
  disco: { alignSelf: 'center' },
  titulo: { fontSize: 32, lineHeight: 35, textAlign: 'center', marginTop: 16 },
  conIcono: { marginTop: 16 },
  texto: { textAlign: 'center', marginTop: 8 },
  botones: { gap: 8, marginTop: 20 },
});
