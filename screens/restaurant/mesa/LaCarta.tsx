/*
 * Shows the catalogue in a sheet where dishes are added to or taken from the table's order. Typed
 * text filters the products, and `platosEnLaMesa` turns the table's lines into a count per product
 * for the rows. A press goes through `orden`, which knows the destination; the new lines then come
 * back as props and change the counts. Much of the structure is there to keep typing and repeated
 * touches quick: a deferred search, a memoised list and memoised rows.
 */
import { memo, useDeferredValue, useMemo, useState } from 'react';
import { FlatList, Pressable, StyleSheet, Text, View } from 'react-native';
import { precioConDescuento } from '@/lib/fiscal/precios/precioConDescuento';
import { useEstable } from '@/lib/hooks/useEstable';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import { contar } from '@/lib/utils/texto/contar';
import { useProductStore } from '@/stores/useProductStore';
import { Bajada, Boton, Busca, Cargando, Chico, H2, Hoja, NoCargo, Redondo, toque } from '@/ui';
import { app, letra } from '@/ui/tokens';
import type { Detalle } from '../reglas/detalle';
import type { FilaDeLinea } from '../reglas/filas';
import { buscarEnLaCarta, type Plato, platosEnLaMesa } from '../reglas/orden';
import { monto } from '../reglas/textos';
import { sumar } from '../reglas/totales';
import { Destinos } from './Destinos';
import type { Orden } from './useOrden';

interface PropsDePlato {
  plato: Plato;
  cuantos: number;
  alAgregar: (plato: Plato) => void;
  alQuitar: (plato: Plato) => void;
}

/**
 * `memo` skips a row while its four props stay the same. That works because the count is a plain
 * number and the two callbacks are stable, so one touch redraws the rows whose count changed and
 * not all of them.
 */
const PlatoDeLaCarta = memo(function PlatoDeLaCarta(props: PropsDePlato) {
  const { plato, cuantos } = props;
  // Shared by the name and the plus button, so a touch on either does the same.
  const agregar = () => {
    toque();
    props.alAgregar(plato);
  };
  // The minus button exists only while the count is above zero, so a row never asks to remove a
  // dish the table does not have.
  return (
    <View style={e.plato}>
      <Pressable accessibilityRole="button" onPress={agregar} style={e.nombre}>
        <Text numberOfLines={1} style={letra.filaTitulo}>
          {plato.name}
        </Text>
        <Text style={letra.filaDetalle}>{formatCurrency(precioConDescuento(plato))}</Text>
      </Pressable>
      {cuantos > 0 && (
        <>
          <Redondo
            icono="menos"
            etiqueta={`Quitar uno de ${plato.name}`}
            tamano={36}
            fondo={app.s4}
            onPress={() => props.alQuitar(plato)}
          />
          <Text style={[letra.monto, e.cuantos]}>{cuantos}</Text>
        </>
      )}
      <Redondo
        icono="sumar"
        etiqueta={`Agregar uno de ${plato.name}`}
        tamano={36}
        fondo={app.s4}
        onPress={agregar}
      />
    </View>
  );
});

/**
 * The order of the tests picks the right message. With products in the store an empty list can
 * only be a search without matches, even if a refresh is running or has failed. Only an empty
 * store leads on to the wait, the error with its retry, or the hint to fill the catalogue.
 */
function SinPlatos({ empresaId }: { empresaId: string }) {
  const { products, loading, error, fetchProducts } = useProductStore();
  if (products.length > 0) return <Bajada style={e.nada}>No hay productos que coincidan.</Bajada>;
  if (loading) return <Cargando />;
  if (error) return <NoCargo alReintentar={() => fetchProducts(empresaId)}>{error}</NoCargo>;
  return (
    <Bajada style={e.nada}>
      Todavía no hay productos en tu catálogo. Cárgalos desde Inicio → Catálogo y aparecen acá.
    </Bajada>
  );
}

interface Props {
  empresaId: string;
  detalle: Detalle;
  lineas: FilaDeLinea[];
  orden: Orden;
}

/** The catalogue as a menu: each touch orders one more. */
export function LaCarta({ empresaId, detalle, lineas, orden }: Props) {
  const productos = useProductStore((s) => s.products);
  const [escrito, setEscrito] = useState('');
  const buscado = useDeferredValue(escrito);
  // Both callbacks are dependencies of the list and props of each row. Passed on directly,
  // functions recreated on a render would rebuild the list with every letter typed.
  const agregar = useEstable(orden.agregarDeLaCarta);
  const quitar = useEstable(orden.quitarDeLaCarta);
  // Keyed by product id; a product missing from the map counts as 0 in its row. The footer adds
  // the values up, so counts of 2 and 1 read as 3 dishes.
  const enLaMesa = useMemo(() => platosEnLaMesa(lineas), [lineas]);
  // Kept between keystrokes: the field shows each letter before the list has caught up.
  const lista = useMemo(
    () => (
      <FlatList
        data={buscarEnLaCarta(productos, buscado)}
        keyExtractor={({ id }) => id}
        renderItem={({ item }) => (
          <PlatoDeLaCarta
            plato={item}
            cuantos={enLaMesa.get(item.id) ?? 0}
            alAgregar={agregar}
            alQuitar={quitar}
          />
        )}
        ListEmptyComponent={<SinPlatos empresaId={empresaId} />}
        keyboardShouldPersistTaps="handled"
        showsVerticalScrollIndicator={false}
        windowSize={3}
      />
    ),
    [productos, buscado, enLaMesa, agregar, quitar, empresaId],
  );
  // The line under the title names the destination or, when there is none, the reason why no dish
  // can be taken.
  return (
    <Hoja visible alCerrar={orden.cerrar} style={e.hoja}>
      <View style={e.cuerpo}>
        <View style={e.renglon}>
          <View style={e.textos}>
            <H2>Tomar la orden</H2>
            <Chico>{orden.destino ? `Cae en ${orden.paraQuien}` : orden.veredicto.porQueNo}</Chico>
          </View>
          <Boton tamano="p" onPress={orden.cerrar}>
            Listo
          </Boton>
        </View>
        <Destinos cuentas={detalle.cuentas} orden={orden} />
        <Busca
          placeholder="Buscar en la carta…"
          value={escrito}
          onChangeText={setEscrito}
          style={e.busca}
        />
        {lista}
        <View style={e.renglon}>
          <Text style={[letra.valor, e.textos]}>
            {contar(sumar(enLaMesa.values()), 'plato', 'platos')} en la mesa
          </Text>
          <Text style={letra.cifraM}>{monto(detalle.consumoTotal)}</Text>
        </View>
      </View>
    </Hoja>
  );
}

/**
 * `hoja` sets a height and `cuerpo` fills it, which gives the `FlatList` a bounded space. Without
 * a bound it could not scroll by itself or limit how many rows it draws.
 */
const e = StyleSheet.create({
  hoja: { height: '72%' },
  cuerpo: { flex: 1, gap: 12 },
  renglon: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  textos: { flex: 1, minWidth: 0 },
  busca: { backgroundColor: app.s1 },
  plato: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    borderBottomWidth: 1,
    borderBottomColor: app.linea,
  },
  nombre: { flex: 1, minWidth: 0, paddingVertical: 10 },
  cuantos: { minWidth: 24, textAlign: 'center' },
  nada: { paddingVertical: 24, textAlign: 'center' },
});
