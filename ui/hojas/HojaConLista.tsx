/*
 * Shows a modal list of options, with an optional search, in whatever look the caller passes as
 * `vista`. `HojaConLista` holds the window, the backdrop and the ref to the search field;
 * `Contenido` holds the query, filters through the caller's `hallar` and draws the rows. A tap on
 * a row reports its value and then asks to close. The sheet never hides itself: the parent must
 * turn `visible` off when `alCerrar` is called.
 */
import { useMemo, useRef, useState } from 'react';
import {
  FlatList,
  Modal,
  Pressable,
  StyleSheet,
  Text,
  TextInput,
  type TextStyle,
  View,
  type ViewStyle,
} from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { alrededor } from '../controles/alrededor';
import { ENTRADA_EN_LA_WEB } from '../controles/entrada';
import { type GrosorDeIcono, Icono } from '../iconos/Icono';
import { sinContorno } from '../marco/sinContorno';
import { SinRebote } from '../rebote/SinRebote';
import { useCederElPaso } from '../rebote/useCederElPaso';
import { app } from '../tokens';
import { SobreElTeclado } from './SobreElTeclado';

export interface OpcionDeLista {
  value: string;
  label: string;
  /** Above the label: a code, for one. */
  detalle?: string;
}

/** One kit's look. */
interface VistaDeLista {
  /**
   * The least padding under the list; a larger safe-area inset replaces it rather than adding to
   * it.
   */
  orillaDeAbajo: number;
  /**
   * `lado` is the size of the magnifying glass, not of the box around it.
   */
  cajaDeBuscar: { lado: number; placeholder: string };
  cerrar: { tamano: number; color: string };
  check: { tamano: number; grosor?: GrosorDeIcono };
  /**
   * Shared by the search icon, the placeholder and the icon that empties the search.
   */
  tenue: string;
  /**
   * Laid over the layout styles at the end of this module, so a kit's value wins where both set
   * the same property.
   */
  estilos: {
    velo: ViewStyle;
    caja: ViewStyle;
    asa: ViewStyle;
    cabeza: ViewStyle;
    titulo: TextStyle;
    cerrar?: ViewStyle;
    busca: ViewStyle;
    entrada: TextStyle;
    fila: ViewStyle;
    /**
     * Applied after `filaActual`, so a press shows on the chosen row too.
     */
    filaHundida: ViewStyle;
    filaActual?: ViewStyle;
    raya: ViewStyle;
    detalle?: TextStyle;
    texto: TextStyle;
    textoActual: TextStyle;
    vacio: TextStyle;
  };
}

interface Props<T extends OpcionDeLista> {
  visible: boolean;
  titulo: string;
  opciones: readonly T[];
  /**
   * Null or missing marks no row, since it never equals an option's string.
   */
  valor?: string | null;
  alElegir: (valor: string) => void;
  alCerrar: () => void;
  /**
   * Decides only whether the search field is drawn. Without it the query stays empty, and the
   * options still pass through `hallar`.
   */
  conBusca: boolean;
  /** The search takes the keyboard as soon as the sheet stands, and can be emptied with a touch. */
  buscaPrimero?: boolean;
  /**
   * Called with an empty query on opening, so it must then return what the list should start with.
   * Keep the function's identity stable between renders: it is a dependency of the memo, and a new
   * one each time would search again on each render.
   */
  hallar: (opciones: readonly T[], consulta: string) => readonly T[];
  /**
   * Also shown when there are no options at all, in which case the query may be empty.
   */
  sinHallazgos: (consulta: string) => string;
  vista: VistaDeLista;
}

/** A list of options that slides up from the bottom, long ones with a search. */
export function HojaConLista<T extends OpcionDeLista>(props: Props<T>) {
  const { visible, alCerrar, buscaPrimero, vista } = props;
  // Created here because `onShow` belongs to the window while the field is inside `Contenido`. It
  // stays null when there is no search, and the optional call then does nothing.
  const entrada = useRef<TextInput>(null);
  useCederElPaso(visible);
  // Order matters: the backdrop comes first and so lies under the sheet. Focus waits for `onShow`,
  // when the window is up and the field exists.
  return (
    <Modal
      visible={visible}
      transparent
      animationType="slide"
      statusBarTranslucent
      navigationBarTranslucent
      onRequestClose={alCerrar}
      onShow={() => buscaPrimero && entrada.current?.focus()}
    >
      {/* In browsers the focus enters here, not on the first button. */}
      <View tabIndex={-1} style={e.capa}>
        <Pressable
          accessibilityRole="button"
          accessibilityLabel="Cerrar"
          tabIndex={-1}
          onPress={alCerrar}
          style={[StyleSheet.absoluteFill, e.velo, vista.estilos.velo]}
        />
        <SobreElTeclado style={e.marco}>
          {/* Goes away with the sheet, and with it what was searched. */}
          <Contenido {...props} entrada={entrada} />
        </SobreElTeclado>
        <SinRebote />
      </View>
    </Modal>
  );
}

/**
 * Keeps the query in its own state, apart from `HojaConLista`, which stays mounted while the sheet
 * is closed. Moving that state up would carry an old search into the next opening.
 */
function Contenido<T extends OpcionDeLista>({
  titulo,
  opciones,
  valor,
  alElegir,
  alCerrar,
  conBusca,
  buscaPrimero,
  hallar,
  sinHallazgos,
  vista,
  entrada,
}: Props<T> & { entrada: React.RefObject<TextInput | null> }) {
  const { estilos } = vista;
  const [consulta, setConsulta] = useState('');
  // Searches again when the options or the query change, but not when a render has another cause,
  // such as a new `valor`.
  const halladas = useMemo(() => hallar(opciones, consulta), [hallar, opciones, consulta]);
  // With an inset of 34 and a kit minimum of 20 the padding is 34; with no inset it is 20.
  const abajo = Math.max(useSafeAreaInsets().bottom, vista.orillaDeAbajo);
  return (
    <View aria-modal style={[e.caja, estilos.caja, { paddingBottom: abajo }]}>
      <View style={[e.asa, estilos.asa]} />
      <View style={[e.cabeza, estilos.cabeza]}>
        <Text accessibilityRole="header" numberOfLines={2} style={[e.titulo, estilos.titulo]}>
          {titulo}
        </Text>
        <Pressable
          accessibilityRole="button"
          accessibilityLabel="Cerrar"
          {...alrededor(10)}
          onPress={alCerrar}
          style={estilos.cerrar}
        >
          <Icono nombre="cerrar" {...vista.cerrar} />
        </Pressable>
      </View>
      {conBusca && (
        <View style={[e.fila, estilos.busca]}>
          <Icono nombre="buscar" tamano={vista.cajaDeBuscar.lado} color={vista.tenue} />
          <TextInput
            ref={entrada}
            value={consulta}
            onChangeText={setConsulta}
            placeholder={vista.cajaDeBuscar.placeholder}
            placeholderTextColor={vista.tenue}
            selectionColor={app.menta}
            cursorColor={app.menta}
            autoCorrect={false}
            accessibilityLabel={`Buscar en ${titulo.toLowerCase()}`}
            style={[e.entrada, estilos.entrada, ENTRADA_EN_LA_WEB]}
          />
          {buscaPrimero && consulta !== '' && (
            <Pressable
              accessibilityRole="button"
              accessibilityLabel="Borrar la búsqueda"
              {...alrededor(10)}
              onPress={() => setConsulta('')}
            >
              <Icono nombre="cerrar" tamano={16} color={vista.tenue} />
            </Pressable>
          )}
        </View>
      )}
      <FlatList
        data={halladas}
        // By position too: two options may share a value.
        keyExtractor={(opcion, i) => `${opcion.value}-${i}`}
        style={e.lista}
        keyboardShouldPersistTaps="handled"
        initialNumToRender={16}
        ItemSeparatorComponent={() => <View style={[e.raya, estilos.raya]} />}
        ListEmptyComponent={<Text style={estilos.vacio}>{sinHallazgos(consulta)}</Text>}
        renderItem={({ item: { value, label, detalle } }) => {
          // Compared by value, so options that share one are all marked together.
          const actual = value === valor;
          return (
            <Pressable
              accessibilityRole="radio"
              aria-checked={actual}
              onPress={() => {
                // The value is reported before closing, so the parent hears of the choice while
                // the sheet is still open. Tapping the row already chosen reports it again.
                alElegir(value);
                alCerrar();
              }}
              style={({ pressed }) => [
                e.fila,
                estilos.fila,
                actual && estilos.filaActual,
                pressed && estilos.filaHundida,
              ]}
            >
              <View style={e.textos}>
                {!!detalle && <Text style={estilos.detalle}>{detalle}</Text>}
                <Text style={[estilos.texto, actual && estilos.textoActual]}>{label}</Text>
              </View>
              {actual && <Icono nombre="check" color={app.menta} {...vista.check} />}
            </Pressable>
          );
        }}
      />
    </View>
  );
}

/**
 * `lista` doesn't grow but may shrink: a short list leaves the sheet low, while a long one takes
 * the height that is left and scrolls. `minWidth: 0` lets long titles and labels wrap instead of
 * pushing the icon at their right out of the row. `box-none` on the frame lets taps above the
 * sheet reach the backdrop.
 */
const e = StyleSheet.create({
  capa: { ...StyleSheet.absoluteFill, ...sinContorno },
  velo: { cursor: 'auto' },
  marco: { flex: 1, justifyContent: 'flex-end', pointerEvents: 'box-none' },
  caja: { width: '100%', paddingTop: 10 },
  asa: { height: 5, borderRadius: 3, alignSelf: 'center', marginBottom: 14 },
  cabeza: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: 12,
    marginBottom: 12,
  },
  titulo: { flex: 1, minWidth: 0 },
  fila: { flexDirection: 'row', alignItems: 'center' },
  entrada: { flex: 1, minWidth: 0, height: '100%', padding: 0 },
  lista: { flexGrow: 0, flexShrink: 1 },
  raya: { height: 1 },
  textos: { flex: 1, minWidth: 0 },
});
