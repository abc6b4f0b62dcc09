/*
 * Draws the top of the home screen over a gradient: an optional warning, the row with avatar,
 * search and reports, the sales figure, the create button and a row of shortcuts. It keeps no
 * state of its own; presses go straight to the callbacks it was given. The sales and their failure
 * flag pass untouched to ResumenDeVentas, which decides what to say about them.
 */
import { Image, Pressable, StyleSheet, Text, useWindowDimensions, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import type { VentasDeHoy } from '@/lib/ventas/resumirVentas';
import { BotonCrear, Icono } from '@/ui';
import { degradado } from '@/ui/dibujo/degradado';
import { FAMILIA } from '@/ui/familia';
import type { NombreDeIcono } from '@/ui/iconos/trazos';
import { arribaDelCuerpo } from '@/ui/marco/orillas';
import { TextoQueCabe } from '@/ui/marco/TextoQueCabe';
import { app, inicialesDe, medidas } from '@/ui/tokens';
import { ResumenDeVentas } from './ResumenDeVentas';

/**
 * One round shortcut under the create button. Its texto is the visible label, the spoken label and
 * the React key at once, so two shortcuts in the same list must not share it.
 */
interface Acceso {
  icono: NombreDeIcono;
  texto: string;
  onPress: () => void;
}

interface Props {
  /** Its initials stand for the photo. */
  negocio: string;
  /**
   * Null leaves the initials in view. An address is drawn over them, so a photo that is slow or
   * does not load still leaves something to read in the circle.
   */
  foto: string | null;
  /** Null while nobody knows them; `fallo` when they could not be read. */
  ventas: VentasDeHoy | null;
  /**
   * Can be true together with sales that are not null: useVentasDeHoy falls back on what this
   * phone holds when the reading failed. ResumenDeVentas lets the sales win in that case.
   */
  fallo: boolean;
  /** What keeps the business from issuing. */
  pendiente: { texto: string; onPress: () => void } | null;
  alAjustes: () => void;
  alBuscar: () => void;
  alReportes: () => void;
  alCrear: () => void;
  /**
   * They share the width in equal parts, so one more makes the room for each label narrower.
   */
  accesos: readonly Acceso[];
}

/** The head of the home screen: the day's sales, and the button that begins every invoice. */
export function Heroe({
  negocio,
  foto,
  ventas,
  fallo,
  pendiente,
  alAjustes,
  alBuscar,
  alReportes,
  alCrear,
  accesos,
}: Props) {
  // The inset goes into the padding of the outer view, not into a margin, so the gradient also
  // fills the strip behind the status bar while the content begins below it.
  const orillas = useSafeAreaInsets();
  // Strictly less: a window 389 wide takes the smaller shortcut labels, one 390 wide does not. The
  // hook renders again when the window changes, so a rotation or a split screen is followed.
  const angosta = useWindowDimensions().width < 390;
  return (
    <View style={[e.fondo, { paddingTop: arribaDelCuerpo(orillas) }]}>
      <View style={e.columna}>
        {pendiente && (
          <Pressable
            accessibilityRole="button"
            onPress={pendiente.onPress}
            style={({ pressed }) => [e.pendiente, pressed && e.hundido]}
          >
            <Icono nombre="alerta" tamano={18} color={TINTA_DE_AVISO} />
            <Text numberOfLines={1} style={e.textoPendiente}>
              {pendiente.texto}
            </Text>
          </Pressable>
        )}

        <View style={e.fila}>
          <Pressable
            accessibilityRole="button"
            accessibilityLabel="Tu negocio y ajustes"
            onPress={alAjustes}
            style={({ pressed }) => [e.avatar, pressed && e.hundido]}
          >
            <Text numberOfLines={1} style={e.iniciales}>
              {inicialesDe(negocio)}
            </Text>
            {/* Over the initials, which stand there until it has come. */}
            {foto && <Image source={{ uri: foto }} style={StyleSheet.absoluteFill} />}
          </Pressable>
          <Pressable
            accessibilityRole="search"
            accessibilityLabel="Buscar facturas y clientes"
            onPress={alBuscar}
            style={({ pressed }) => [e.busca, pressed && e.hundido]}
          >
            <Icono nombre="buscar" tamano={18} color={app.blanco} />
            <Text numberOfLines={1} style={e.textoBusca}>
              Buscar facturas, clientes…
            </Text>
          </Pressable>
          <Pressable
            accessibilityRole="button"
            accessibilityLabel="Reportes"
            onPress={alReportes}
            style={({ pressed }) => [e.redondo, pressed && e.hundido]}
          >
            <Icono nombre="barras" tamano={20} color={app.blanco} />
          </Pressable>
        </View>

        <ResumenDeVentas ventas={ventas} fallo={fallo} />
        <BotonCrear onPress={alCrear} style={e.crear} />

        <View style={e.accesos}>
          {accesos.map(({ icono, texto, onPress }) => (
            <Pressable
              key={texto}
              accessibilityRole="button"
              accessibilityLabel={texto}
              onPress={onPress}
              style={({ pressed }) => [e.acceso, pressed && e.hundido]}
            >
              <View style={e.burbuja}>
                <Icono nombre={icono} tamano={22} color={app.blanco} />
              </View>
              <TextoQueCabe style={[e.textoAcceso, angosta && e.textoAngosto]}>
                {texto}
              </TextoQueCabe>
            </Pressable>
          ))}
        </View>
      </View>
    </View>
  );
}

/**
 * White at 13 % lets the gradient show through the search field, the reports button and the
 * shortcut bubbles. It is read while the styles below are created, so it has to be declared before
 * them.
 */
const VELO = 'rgba(255,255,255,0.13)';
/**
 * Shared by the icon and the text of the warning, which sit on amber, where the white used
 * elsewhere in this block would be hard to read.
 */
const TINTA_DE_AVISO = '#241A02';

/**
 * The column's maximum width leaves out both margins because fondo already pads them.
 * ResumenDeVentas works out its room with the same two measures, so a change here must be made
 * there too, or a long amount no longer fits. The avatar needs overflow hidden because the photo
 * fills its square and would cover the round corners. A minWidth of 0 lets the search field and
 * the shortcuts shrink below the width of their text instead of pushing their neighbours out.
 */
const e = StyleSheet.create({
  fondo: {
    paddingHorizontal: medidas.margen,
    paddingBottom: 30,
    ...degradado({ colores: app.hero, paradas: [0, 0.56, 1] }),
  },
  columna: {
    width: '100%',
    maxWidth: medidas.columna - 2 * medidas.margen,
    alignSelf: 'center',
  },
  hundido: { opacity: 0.75 },
  pendiente: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 8,
    height: 40,
    marginBottom: 14,
    paddingHorizontal: 16,
    borderRadius: 20,
    backgroundColor: app.ambar,
  },
  textoPendiente: {
    flexShrink: 1,
    fontFamily: FAMILIA.sansFuerte,
    fontSize: 14,
    lineHeight: 18,
    color: TINTA_DE_AVISO,
  },
  fila: { flexDirection: 'row', alignItems: 'center', gap: 10 },
  avatar: {
    width: 44,
    height: 44,
    borderRadius: 22,
    overflow: 'hidden',
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: '#E3F9EB',
  },
  iniciales: { fontFamily: FAMILIA.sansFuerte, fontSize: 15, lineHeight: 20, color: '#0B3D2A' },
  busca: {
    flex: 1,
    minWidth: 0,
    height: 44,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    paddingHorizontal: 16,
    borderRadius: 22,
    backgroundColor: VELO,
  },
  textoBusca: {
    flexShrink: 1,
    fontFamily: FAMILIA.sans,
    fontSize: 15,
    lineHeight: 20,
    color: 'rgba(255,255,255,0.82)',
  },
  redondo: {
    width: 44,
    height: 44,
    borderRadius: 22,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: VELO,
  },
  crear: { marginTop: 26 },
  accesos: { flexDirection: 'row', marginTop: 28 },
  acceso: { flex: 1, minWidth: 0, alignItems: 'center', gap: 8 },
  burbuja: {
    width: 56,
    height: 56,
    borderRadius: 28,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: VELO,
  },
  textoAcceso: {
    fontFamily: FAMILIA.sansMedia,
    fontSize: 12,
    lineHeight: 16,
    color: 'rgba(255,255,255,0.86)',
  },
  // All four alike, also where the longest would not fit at the usual size.
  textoAngosto: { fontSize: 11, letterSpacing: -0.1 },
});
