/*
 * Shows a box at the bottom of the window, over the backdrop of `Capa`, with a handle, a heading
 * and the caller's content. The heading's props are not read here: they are gathered as the rest
 * and handed to `CabezaDeHoja`. Either `desliza` or `conCampos` makes the body scroll, but only
 * `conCampos` changes the frame to the one for the keyboard.
 */
import type { ReactNode } from 'react';
import {
  Animated,
  ScrollView,
  type StyleProp,
  StyleSheet,
  View,
  type ViewStyle,
} from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { app } from '../tokens';
import { Capa } from './Capa';
import { EnHoja } from './EnHoja';
import { ANCHO_DE_HOJA, Asa, CabezaDeHoja, type Encabezado, useAparicion } from './piezas';
import { SobreElTeclado } from './SobreElTeclado';

interface Props extends Encabezado {
  visible: boolean;
  alCerrar: () => void;
  children?: ReactNode;
  /** The body scrolls. */
  desliza?: boolean;
  /** The body holds fields: it scrolls and rides on the keyboard. */
  conCampos?: boolean;
  /**
   * Comes last in the box's styles, so it wins over the defaults, the bottom margin and the
   * entrance style.
   */
  style?: StyleProp<ViewStyle>;
  testID?: string;
}

/** Modal bottom sheet for choices and confirmations. */
export function Hoja({
  visible,
  alCerrar,
  children,
  desliza,
  conCampos,
  style,
  testID,
  ...encabezado
}: Props) {
  const orillas = useSafeAreaInsets();
  const aparicion = useAparicion(visible, 60);
  const Marco = conCampos ? SobreElTeclado : View;
  // The heading is part of the body, so it scrolls away with the content while the handle stays.
  // Only `children` are told through `EnHoja` that they lie on a sheet.
  const cuerpo = (
    <>
      <CabezaDeHoja {...encabezado} />
      <EnHoja value={true}>{children}</EnHoja>
    </>
  );
  return (
    <Capa visible={visible} alCerrar={alCerrar}>
      <Marco style={e.marco}>
        <Animated.View
          aria-modal
          testID={testID}
          style={[e.caja, { marginBottom: Math.max(orillas.bottom, 8) }, aparicion, style]}
        >
          <Asa />
          {desliza || conCampos ? (
            <ScrollView
              showsVerticalScrollIndicator={false}
              bounces={false}
              keyboardShouldPersistTaps="handled"
            >
              {cuerpo}
            </ScrollView>
          ) : (
            cuerpo
          )}
        </Animated.View>
      </Marco>
    </Capa>
  );
}

/**
 * `maxHeight` leaves a strip of backdrop to tap above a long sheet, and `box-none` lets touches
 * there pass through the frame.
 */
const e = StyleSheet.create({
  marco: {
    flex: 1,
    justifyContent: 'flex-end',
    alignItems: 'center',
    paddingHorizontal: 8,
    pointerEvents: 'box-none',
  },
  caja: {
    width: '100%',
    maxWidth: ANCHO_DE_HOJA,
    maxHeight: '88%',
    paddingTop: 10,
    paddingHorizontal: 20,
    paddingBottom: 22,
    borderRadius: 34,
    borderWidth: 1,
    borderColor: app.linea2,
    backgroundColor: app.s2,
    boxShadow: '0px -20px 60px -20px rgba(0,0,0,0.9)',
  },
});
