import type { ReactNode, Ref } from 'react';
import {
  ScrollView,
  type ScrollViewProps,
  type StyleProp,
  StyleSheet,
  View,
  type ViewStyle,
} from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { degradado } from '../dibujo/degradado';
import { app, medidas } from '../tokens';
import { arribaDelCuerpo } from './orillas';
import { useTirar } from './useTirar';

interface ConEstilo {
  children?: ReactNode;
  style?: StyleProp<ViewStyle>;
}

/** The dark ground of a screen: holds a `Cuerpo` and, after it, perhaps a `Pie`. */
export function Pantalla({ children, style }: ConEstilo) {
  return <View style={[e.pantalla, style]}>{children}</View>;
}

interface PropsDeCuerpo extends Omit<ScrollViewProps, 'style' | 'contentContainerStyle'> {
  /** Fills the space without scrolling. */
  fijo?: boolean;
  /** The screen has the bottom tab bar. */
  conBarra?: boolean;
  /** The screen has a pinned `Pie`; a taller one than a single button says its height. */
  conPie?: boolean | number;
  /** The content runs to the edges and deals with the status bar itself. */
  aSangre?: boolean;
  /** What pulling the screen down does. */
  alRecargar?: () => Promise<unknown>;
  style?: StyleProp<ViewStyle>;
  ref?: Ref<ScrollView>;
}

const PIE_DE_UN_BOTON = 132;

export function Cuerpo({
  children,
  fijo,
  conBarra,
  conPie,
  aSangre,
  alRecargar,
  style,
  ref,
  ...resto
}: PropsDeCuerpo) {
  const orillas = useSafeAreaInsets();
  const refreshControl = useTirar(alRecargar);
  const pie = typeof conPie === 'number' ? conPie : conPie ? PIE_DE_UN_BOTON : 0;
  const columna = [
    e.columna,
    {
      paddingTop: aSangre ? 0 : arribaDelCuerpo(orillas),
      paddingBottom: (conBarra ? medidas.barra : 0) + pie + Math.max(orillas.bottom, 16) + 8,
    },
    aSangre && e.sinMargen,
  ];
  if (fijo) return <View style={[columna, e.llena, style]}>{children}</View>;
  return (
    <ScrollView
      ref={ref}
      style={e.llena}
      contentContainerStyle={[columna, e.crece, style]}
      showsVerticalScrollIndicator={false}
      keyboardShouldPersistTaps="handled"
      refreshControl={refreshControl}
      {...resto}
    >
      {children}
    </ScrollView>
  );
}

export function Margen({ children, style }: ConEstilo) {
  return <View style={[{ paddingHorizontal: medidas.margen }, style]}>{children}</View>;
}

const DESVANECIDO = degradado({
  colores: ['rgba(18,18,18,0)', app.fondo],
  paradas: [0, 0.38],
});

/** The screen's buttons, pinned over a fade; `enFlujo` leaves them where they stand. */
export function Pie({ children, enFlujo, style }: ConEstilo & { enFlujo?: boolean }) {
  const orillas = useSafeAreaInsets();
  const columna = [e.pie, { paddingBottom: Math.max(orillas.bottom, 16) + 14 }];
  if (enFlujo) return <View style={[columna, e.pieEnFlujo, style]}>{children}</View>;
  return (
    <View style={e.capa}>
      <View style={[StyleSheet.absoluteFill, e.intocable, DESVANECIDO]} />
      <View style={[columna, style]}>{children}</View>
    </View>
  );
}

const e = StyleSheet.create({
  pantalla: { flex: 1, backgroundColor: app.fondo, overflow: 'hidden' },
  llena: { flex: 1 },
  crece: { flexGrow: 1 },
  columna: {
    width: '100%',
    maxWidth: medidas.columna,
    alignSelf: 'center',
    paddingHorizontal: medidas.margen,
  },
  sinMargen: { paddingHorizontal: 0 },
  capa: {
    position: 'absolute',
    left: 0,
    right: 0,
    bottom: 0,
    zIndex: 20,
    pointerEvents: 'box-none',
  },
  intocable: { pointerEvents: 'none' },
  pie: {
    width: '100%',
    maxWidth: medidas.columna,
    alignSelf: 'center',
    paddingHorizontal: medidas.margen,
    paddingTop: 36,
    gap: 10,
  },
  pieEnFlujo: { paddingTop: 12 },
});
