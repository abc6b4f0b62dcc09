/*
 * Shows the product catalogue as a two-column list with search, category chips and a low-stock
 * notice, and opens the editor over it. Products, categories, loading and error come from the
 * stores and the catalogue hooks; the search text, the chip and the open product live here. The
 * editor opens from a card, the add button, the notice or a route parameter, and `cerrar` undoes
 * whichever of these opened it. Retrying, pulling to reload and changes in the editor all run the
 * same `leer`.
 */
import { useCallback, useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { Producto } from '@/lib/api/filas';
import { showAlert } from '@/lib/device/showAlert';
import type { PropsDe } from '@/lib/navegacion';
import { seAcaba } from '@/lib/utils/existencias';
import { useCategoryStore } from '@/stores/useCategoryStore';
import { useProductStore } from '@/stores/useProductStore';
import {
  Aviso,
  BorrarBusqueda,
  Boton,
  Busca,
  Cab,
  Cargando,
  Chip,
  Chips,
  Icono,
  Pantalla,
  Redondo,
  Titular,
  Vacio,
} from '@/ui';
import { ListaLarga } from '@/ui/listas/ListaLarga';
import { app } from '@/ui/tokens';
import { EditDrawer } from './EditDrawer';
import { ALTO_DE_TARJETA, TarjetaDeProducto } from './TarjetaDeProducto';
import { useLecturaDelCatalogo, useProductosVisibles } from './useCatalogo';

/**
 * Taken once, outside the component, so that its identity stays fixed; `dibujar` relies on this to
 * have no dependencies.
 */
const { toggleFavorite } = useProductStore.getState();

/**
 * Deletes nothing by itself: the store is called once the destructive button of the alert is
 * pressed.
 */
function preguntarSiElimina({ id, name }: Producto) {
  showAlert('Eliminar', `¿Eliminar "${name}"?`, [
    { text: 'Cancelar', style: 'cancel' },
    {
      text: 'Eliminar',
      style: 'destructive',
      onPress: async () => {
        const { deleteProduct } = useProductStore.getState();
        // A falsy result means failure. The reason is read with a new `getState()` because the
        // state taken before the call is a snapshot and would still hold the earlier `error`.
        if (!(await deleteProduct(id)))
          showAlert('No se pudo eliminar', useProductStore.getState().error ?? '');
      },
    },
  ]);
}

/** What the editor has open: a product, or a new one. */
type Abierto = Producto | 'nuevo' | null;

export function CatalogoScreen({ navigation, route }: PropsDe<'Catalogo'>) {
  const categorias = useCategoryStore((s) => s.categories);
  const [busqueda, setBusqueda] = useState('');
  // A category id; null stands for all of them.
  const [filtro, setFiltro] = useState<string | null>(null);
  const [abierto, setAbierto] = useState<Abierto>(null);
  const { leido, leer } = useLecturaDelCatalogo();
  const cargando = useProductStore((s) => s.loading);
  const error = useProductStore((s) => s.error);
  // A category may have been removed in the editor.
  const categoria = categorias.some(({ id }) => id === filtro) ? filtro : null;
  const { productos, visibles, porDibujar } = useProductosVisibles(busqueda, categoria);
  // Taken from `productos`, not from `visibles`, the rows handed to the list. The chip counts do
  // the same.
  const porAgotarse = productos.filter(seAcaba);
  // Loading is shown just while there is neither a product nor an error, so a reload with products
  // on hand leaves the header's chips in place.
  const esperando = productos.length === 0 && !error && (cargando || !leido || porDibujar);

  const pedido = route.params?.highlightProductId;
  // Waits until there are products, since an id can't be found in an empty list. The parameter is
  // then cleared even if no product matched; if it stayed, each later change of `productos` would
  // open the editor again.
  useEffect(() => {
    if (!pedido || productos.length === 0) return;
    const producto = productos.find(({ id }) => id === pedido);
    if (producto) setAbierto(producto);
    navigation.setParams({ highlightProductId: undefined });
  }, [pedido, productos, navigation]);

  const escaneado = route.params?.prefillBarcode;
  // An open product wins over a scanned code. With nothing open, a code alone is enough to start a
  // new product, without touching `abierto`.
  const editando = abierto ?? (escaneado && 'nuevo');
  // Both sources have to be cleared: with `prefillBarcode` left in the route, `editando` would
  // become 'nuevo' again and the editor would stay up.
  const cerrar = () => {
    setAbierto(null);
    if (escaneado) navigation.setParams({ prefillBarcode: undefined });
  };

  // The empty dependency list holds because a state setter is stable and the other two functions
  // belong to the module. Anything from props or state used here would have to be listed, or the
  // cards would keep an old value.
  const dibujar = useCallback(
    (producto: Producto) => (
      <TarjetaDeProducto
        producto={producto}
        alAbrir={setAbierto}
        alEliminar={preguntarSiElimina}
        alAlternarFavorito={toggleFavorite}
      />
    ),
    [],
  );

  // The order matters: loading first, then a failed read, and just then an empty result. Otherwise
  // a catalogue that is still being read would be announced as empty.
  const vacia = () => {
    if (esperando) return <Cargando alto={22} />;
    if (productos.length === 0 && error)
      return (
        <Vacio titulo="No pudimos cargar tu catálogo" texto={error}>
          <Boton onPress={leer}>Reintentar</Boton>
        </Vacio>
      );
    return (
      <>
        <Icono nombre="paquete" tamano={44} color={app.texto3} grosor="fino" />
        {busqueda ? (
          <Vacio titulo="Nada con ese nombre" texto="Prueba otro nombre o el código." />
        ) : (
          <Vacio titulo="Catálogo vacío" texto="Agrega tu primer producto." />
        )}
      </>
    );
  };

  // Part of the list, so it scrolls with the cards.
  const cabeza = (
    <View style={e.cabeza}>
      <Cab
        derecha={
          <View style={e.botones}>
            <Redondo
              icono="escanear"
              etiqueta="Escanear código de barras"
              onPress={() => navigation.navigate('BarcodeScanner')}
            />
            <Redondo icono="mas" etiqueta="Nuevo producto" onPress={() => setAbierto('nuevo')} />
          </View>
        }
      />
      <Titular>Catálogo</Titular>
      <Busca
        value={busqueda}
        onChangeText={setBusqueda}
        placeholder="Buscar por nombre o SKU"
        accessibilityLabel="Buscar productos"
        autoCapitalize="none"
        fin={busqueda !== '' && <BorrarBusqueda onPress={() => setBusqueda('')} />}
      />
      {porAgotarse.length > 0 && (
        <Aviso
          tono="warn"
          icono="paquete"
          titulo={
            porAgotarse.length === 1
              ? '1 producto por agotarse'
              : `${porAgotarse.length} productos por agotarse`
          }
          accion={{ texto: 'Reponer', onPress: () => setAbierto(porAgotarse[0]!) }}
        >
          {porAgotarse
            .slice(0, 2)
            .map(({ name, stock }) => `${name} quedan ${stock}`)
            .join(' · ')}
        </Aviso>
      )}
      {categorias.length > 0 && !esperando && (
        <Chips etiqueta="Categorías">
          <Chip activo={!categoria} onPress={() => setFiltro(null)}>
            Todas
          </Chip>
          {categorias.map(({ id, name }) => (
            <Chip
              key={id}
              activo={id === categoria}
              n={productos.filter((uno) => uno.category_id === id).length}
              onPress={() => setFiltro(id)}
            >
              {name}
            </Chip>
          ))}
        </Chips>
      )}
    </View>
  );

  // While the editor is open the list stays mounted but is hidden from screen readers. The `key`
  // gives each product its own drawer, so the state of one form can't carry over to the next.
  return (
    <Pantalla>
      <View style={e.llena} aria-hidden={!!editando}>
        <ListaLarga
          columnas={2}
          filas={visibles}
          claveDe={claveDe}
          alto={ALTO_DE_TARJETA}
          dibujar={dibujar}
          cabeza={cabeza}
          vacia={<View style={e.vacia}>{vacia()}</View>}
          alRecargar={leer}
        />
      </View>
      {editando && (
        <EditDrawer
          key={editando === 'nuevo' ? 'nuevo' : editando.id}
          producto={editando === 'nuevo' ? null : editando}
          codigo={escaneado}
          alCerrar={cerrar}
          alCambiar={leer}
        />
      )}
    </Pantalla>
  );
}

/**
 * Defined below the component that uses it, which works because it is read at render time, after
 * the module has run.
 */
const claveDe = ({ id }: Producto) => id;

const e = StyleSheet.create({
  llena: { flex: 1 },
  cabeza: { gap: 14, marginBottom: 16 },
  botones: { flexDirection: 'row', gap: 8 },
  vacia: { paddingTop: 48, alignItems: 'center' },
});
