import { type ReactNode, useState } from 'react';
import { Animated, ScrollView, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useCederElPaso } from '../rebote/useCederElPaso';
import { app } from '../tokens';
import { EnHoja } from './EnHoja';
import { ANCHO_DE_HOJA, Asa, CabezaDeHoja, type Encabezado, Fondo, useAparicion } from './piezas';
import { useBotonAtras } from './useBotonAtras';
import { useCampoALaVista, useTeclado } from './useTeclado';

interface Props extends Omit<Encabezado, 'marca'> {
  visible: boolean;
  alCerrar: () => void;
  /** Fills the height of the screen. */
  alta?: boolean;
  /** Stays under the scrolling body: as a rule the sheet's buttons. */
  pie?: ReactNode;
  children?: ReactNode;
  testID?: string;
}

/**
 * Bottom sheet with fields. It lies inside the screen, so place it as a child of `Pantalla`,
 * after the `Cuerpo`: within the scrolling body it would scroll away.
 */
export function HojaEnPantalla({ visible, ...resto }: Props) {
  return visible ? <Abierta {...resto} /> : null;
}

let aperturas = 0;

function Abierta({
  alCerrar,
  alta,
  pie,
  children,
  testID,
  color = 'verde',
  ...encabezado
}: Omit<Props, 'visible'>) {
  const orillas = useSafeAreaInsets();
  const teclado = useTeclado();
  useCampoALaVista(teclado);
  const aparicion = useAparicion(true, 60);
  // The last one opened lies on top, wherever it stands in the screen: it takes the back button first.
  const [orden] = useState(() => ++aperturas);
  useBotonAtras(true, alCerrar);
  useCederElPaso(encabezado.titulo);
  const abajo = { paddingBottom: 18 + (teclado.abajo > 0 ? 0 : Math.max(orillas.bottom, 8)) };
  return (
    <View
      style={[
        e.capa,
        { zIndex: 50 + orden, paddingTop: teclado.arriba, paddingBottom: teclado.abajo },
      ]}
    >
      <Fondo alCerrar={alCerrar} />
      <Animated.View
        aria-modal
        testID={testID}
        style={[
          e.caja,
          alta && [e.alta, { marginTop: Math.max(orillas.top, 12) + 12 }],
          !pie && abajo,
          aparicion,
        ]}
      >
        <Asa />
        <ScrollView
          style={alta ? e.llena : e.justa}
          showsVerticalScrollIndicator={false}
          bounces={false}
          keyboardShouldPersistTaps="handled"
        >
          <CabezaDeHoja color={color} {...encabezado} />
          <EnHoja value={true}>{children}</EnHoja>
        </ScrollView>
        {!!pie && (
          <View style={[e.pie, abajo]}>
            <EnHoja value={true}>{pie}</EnHoja>
          </View>
        )}
      </Animated.View>
    </View>
  );
}

const e = StyleSheet.create({
  capa: { ...StyleSheet.absoluteFill, justifyContent: 'flex-end' },
  caja: {
    width: '100%',
    maxWidth: ANCHO_DE_HOJA,
    maxHeight: '92%',
    flexShrink: 1,
    alignSelf: 'center',
    paddingTop: 10,
    paddingHorizontal: 20,
    borderTopLeftRadius: 34,
    borderTopRightRadius: 34,
    borderWidth: 1,
    borderColor: app.linea2,
    backgroundColor: app.s2,
  },
  alta: { flexGrow: 1, maxHeight: '100%' },
  justa: { flexGrow: 0, flexShrink: 1 },
  llena: { flex: 1 },
  pie: { gap: 4, paddingTop: 10 },
});
