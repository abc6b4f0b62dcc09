/*
 * Draws the floating bar at the foot of the top-level screens: a glass capsule with the tabs and a
 * round button that starts an invoice. The screen says which tab is active, and that one prop
 * decides both what is highlighted and how a tap on another tab moves through the navigation
 * stack. A signal, when given, appears as a dot on one tab and is also put into words for screen
 * readers. The bar keeps no state of its own.
 */
import { useNavigation } from '@react-navigation/native';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import type { NavegacionApp } from '@/lib/navegacion';
import { toque } from '../controles/toque';
import { degradado } from '../dibujo/degradado';
import { Vidrio } from '../dibujo/Vidrio';
import { FAMILIA } from '../familia';
import { Icono } from '../iconos/Icono';
import { app, medidas } from '../tokens';
import type { Senal } from './useSenalDeRed';

/**
 * Drawn in this order. `as const` keeps the routes as literal types, from which `Ruta` is made, so
 * a new tab here is at once a valid `activa`.
 */
const PESTANAS = [
  { ruta: 'Home', etiqueta: 'Inicio', icono: 'inicio' },
  { ruta: 'QuintavelaTesmo', etiqueta: 'Tesmo', icono: 'tesmo' },
  { ruta: 'Contingencia', etiqueta: 'Contingencia', icono: 'contingencia' },
  { ruta: 'Ajustes', etiqueta: 'Ajustes', icono: 'ajustes' },
] as const;

type Ruta = (typeof PESTANAS)[number]['ruta'];

interface Props {
  /** The route of the screen that draws the bar. */
  activa: Ruta;
  /** The dot on the contingency tab; none without it. */
  senal?: Senal;
  /** In place of opening a new invoice. */
  alCrear?: () => void;
}

/** Drawn last by the four top-level screens, over a `Cuerpo` with `conBarra`. */
export function BarraDeAbajo({ activa, senal, alCrear }: Props) {
  // `activa` has to be the route really on show: `ir` picks its stack operation from it, and a
  // wrong value would break the rule below.
  const navegacion = useNavigation<NavegacionApp>();
  const { bottom } = useSafeAreaInsets();

  // The stack holds Home and at most one other top-level screen.
  const ir = (ruta: Ruta) => {
    // Leaves before `toque`, so a tap on the active tab does nothing at all.
    if (ruta === activa) return;
    toque();
    // From Home, Ajustes is put on top: Home, Ajustes. From there Contingencia takes its place:
    // Home, Contingencia. A tap on Home then goes back to the one underneath. Using `navigate` in
    // the last case would pile up screens, and going back would walk through them all.
    if (ruta === 'Home') navegacion.popTo('Home');
    else if (activa === 'Home') navegacion.navigate(ruta);
    else navegacion.replace(ruta);
  };
  // `alCrear` replaces the navigation but not the `toque`, which comes first either way.
  const crear = () => {
    toque('medio');
    if (alCrear) alCrear();
    else navegacion.navigate('InvoiceType');
  };

  // The mist is drawn first and so lies under the bar. The bar's bottom margin follows the
  // screen's inset but never falls below 16: an inset of 34 gives 26, and an inset of 0 gives 16.
  return (
    <View style={e.zona}>
      <View style={[StyleSheet.absoluteFill, e.niebla]} />
      <View
        accessibilityRole="tablist"
        style={[e.barra, { marginBottom: Math.max(bottom - 8, 16) }]}
      >
        <View style={e.sombra}>
          <Vidrio intensidad={48} style={e.capsula}>
            {PESTANAS.map(({ ruta, etiqueta, icono }) => {
              const esActiva = ruta === activa;
              // Other tabs get undefined, which gives them neither dot nor special label. On this
              // one, `ok` reads as online with a mint dot, and any other signal as documents
              // waiting with an amber dot. The label has to say it, since the dot is only a
              // colour.
              const conSenal = ruta === 'Contingencia' ? senal : undefined;
              return (
                <Pressable
                  key={ruta}
                  accessibilityRole="tab"
                  aria-selected={esActiva}
                  accessibilityLabel={
                    conSenal
                      ? `Contingencia. Hacienda ${conSenal === 'ok' ? 'en línea' : 'con documentos en espera'}`
                      : etiqueta
                  }
                  onPress={() => ir(ruta)}
                  style={[e.pestana, esActiva && e.activa]}
                >
                  <Icono nombre={icono} tamano={23} color={esActiva ? app.menta : app.texto2} />
                  <Text numberOfLines={1} style={[e.etiqueta, esActiva && e.etiquetaActiva]}>
                    {etiqueta}
                  </Text>
                  {conSenal && (
                    <View
                      style={[
                        e.punto,
                        { backgroundColor: conSenal === 'ok' ? app.menta : app.ambar },
                      ]}
                    />
                  )}
                </Pressable>
              );
            })}
          </Vidrio>
        </View>
        <Pressable
          accessibilityRole="button"
          accessibilityLabel="Crear factura"
          onPress={crear}
          style={({ pressed }) => [e.crear, pressed && e.crearHundido]}
        >
          <Icono nombre="mas" tamano={26} color={app.tinta} grosor="grueso" />
        </Pressable>
      </View>
    </View>
  );
}

/**
 * `box-none` on the zone and `none` on the mist let touches beside the bar reach the screen
 * beneath, though the zone covers its lowest 150. The capsule and the round button share a height
 * of 66 and a radius of 33, so change them together. The signal dot starts 8 to the right of the
 * tab's middle, which puts it on the corner of the icon, 23 wide.
 */
const e = StyleSheet.create({
  zona: {
    position: 'absolute',
    left: 0,
    right: 0,
    bottom: 0,
    height: 150,
    zIndex: 20,
    justifyContent: 'flex-end',
    alignItems: 'center',
    paddingHorizontal: 14,
    pointerEvents: 'box-none',
  },
  niebla: {
    pointerEvents: 'none',
    ...degradado({
      colores: ['rgba(18,18,18,0)', 'rgba(18,18,18,0.8)', 'rgba(18,18,18,0.94)'],
      paradas: [0, 0.62, 1],
    }),
  },
  barra: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    width: '100%',
    maxWidth: medidas.columna,
  },
  sombra: {
    flex: 1,
    minWidth: 0,
    borderRadius: 33,
    boxShadow: '0px 22px 44px -24px rgba(0,0,0,0.85)',
  },
  capsula: {
    height: 66,
    padding: 5,
    gap: 2,
    flexDirection: 'row',
    borderRadius: 33,
    overflow: 'hidden',
    borderWidth: 1,
    borderColor: 'rgba(255,255,255,0.10)',
    backgroundColor: 'rgba(40,40,40,0.72)',
  },
  // As wide as its word asks: on a small phone the longest one would be cut.
  pestana: {
    flexGrow: 1,
    flexShrink: 1,
    minWidth: 0,
    gap: 4,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 28,
  },
  activa: { backgroundColor: 'rgba(255,255,255,0.13)' },
  etiqueta: { fontFamily: FAMILIA.sansMedia, fontSize: 10.5, lineHeight: 13, color: app.texto2 },
  etiquetaActiva: { color: app.texto },
  punto: {
    position: 'absolute',
    top: 8,
    left: '50%',
    marginLeft: 8,
    width: 9,
    height: 9,
    borderRadius: 5,
    borderWidth: 1.5,
    borderColor: 'rgba(18,18,18,0.9)',
  },
  crear: {
    width: 66,
    height: 66,
    flexShrink: 0,
    borderRadius: 33,
    alignItems: 'center',
    justifyContent: 'center',
    boxShadow: '0px 14px 30px -12px rgba(34,197,94,0.8)',
    ...degradado({
      colores: ['#8BF5B6', app.verde, '#128A43'],
      paradas: [0, 0.55, 1],
      de: [0.2, 0.05],
      a: [0.8, 1],
    }),
  },
  crearHundido: { transform: [{ scale: 0.95 }] },
});
