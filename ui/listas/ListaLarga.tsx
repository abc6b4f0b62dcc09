import { type ReactElement, useCallback, useMemo } from 'react';
import { FlatList, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { cajaConLetras } from '../marco/cajaConLetras';
import { arribaDelCuerpo } from '../marco/orillas';
import { useTirar } from '../marco/useTirar';
import { medidas } from '../tokens';
import { EnLista, Raya } from './Grupo';

export interface PropsDeListaLarga<T> {
  filas: readonly T[];
  claveDe: (fila: T) => string;
  /** Keep it stable and its rows memoised: it runs again for every row on the screen. */
  dibujar: (fila: T) => ReactElement | null;
  /** Height of each row at the usual letter size. */
  alto: number;
  /** What a row needs beyond that; not for cards. Keep it stable. */
  altoDeMas?: (fila: T) => number;
  /** Cards side by side instead of rows with a hairline between them. */
  columnas?: 1 | 2;
  /** For rows that bring their own gaps. */
  sinRayas?: boolean;
  /** What stands above the rows and scrolls with them: the header first. */
  cabeza?: ReactElement;
  /** The screen's header stands above the list and stays there. */
  bajoCabeza?: boolean;
  /** Where the hairline begins: after the rows' icons, unless they have none. */
  sangria?: number;
  vacia?: ReactElement | null;
  pie?: ReactElement | null;
  conBarra?: boolean;
  alRecargar?: () => Promise<void>;
}

const ENTRE_CARTAS = 12;

/** The body of a screen with thousands of rows, whose heights are known: only those in sight are drawn. */
export function ListaLarga<T>({
  filas,
  claveDe,
  dibujar,
  alto,
  altoDeMas,
  columnas = 1,
  sinRayas,
  cabeza,
  bajoCabeza,
  sangria = 54,
  vacia,
  pie,
  conBarra,
  alRecargar,
}: PropsDeListaLarga<T>) {
  const orillas = useSafeAreaInsets();
  const refreshControl = useTirar(alRecargar);
  const altoDeFila = cajaConLetras(alto);
  const enCartas = columnas > 1;
  const paso = altoDeFila + (enCartas ? ENTRE_CARTAS : 1);

  const pasoDe = useCallback(
    (fila: T | undefined) => paso + (altoDeMas && fila ? cajaConLetras(altoDeMas(fila)) : 0),
    [paso, altoDeMas],
  );
  const inicios = useMemo(() => {
    let fin = 0;
    return altoDeMas && filas.map((fila) => (fin += pasoDe(fila)) - pasoDe(fila));
  }, [filas, altoDeMas, pasoDe]);
  const renderItem = useCallback(
    ({ item, index }: { item: T; index: number }) =>
      enCartas ? (
        <View style={[e.carta, { height: altoDeFila }]}>{dibujar(item)}</View>
      ) : (
        <View style={{ height: pasoDe(item) }}>
          <Raya style={index > 0 && !sinRayas ? { marginLeft: sangria } : e.sinRaya} />
          {dibujar(item)}
        </View>
      ),
    [dibujar, enCartas, altoDeFila, pasoDe, sangria, sinRayas],
  );
  return (
    <EnLista value={true}>
      <FlatList
        data={filas}
        keyExtractor={claveDe}
        renderItem={renderItem}
        getItemLayout={(_, index) => ({
          length: pasoDe(filas[index]),
          offset: inicios?.[index] ?? paso * index,
          index,
        })}
        numColumns={columnas}
        columnWrapperStyle={enCartas ? e.par : undefined}
        initialNumToRender={12}
        windowSize={7}
        ListHeaderComponent={cabeza}
        ListEmptyComponent={vacia}
        ListFooterComponent={pie}
        showsVerticalScrollIndicator={false}
        keyboardShouldPersistTaps="handled"
        keyboardDismissMode="on-drag"
        refreshControl={refreshControl}
        style={e.llena}
        contentContainerStyle={[
          e.columna,
          {
            paddingTop: bajoCabeza ? 0 : arribaDelCuerpo(orillas),
            paddingBottom: (conBarra ? medidas.barra : 0) + Math.max(orillas.bottom, 16) + 8,
          },
        ]}
      />
    </EnLista>
  );
}

const e = StyleSheet.create({
  llena: { flex: 1 },
  columna: {
    flexGrow: 1,
    width: '100%',
    maxWidth: medidas.columna,
    alignSelf: 'center',
    paddingHorizontal: medidas.margen,
  },
  par: { justifyContent: 'space-between', marginBottom: ENTRE_CARTAS },
  carta: { width: '48%' },
  sinRaya: { backgroundColor: 'transparent' },
});
