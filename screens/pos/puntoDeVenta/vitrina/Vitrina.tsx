import { memo, useCallback, useDeferredValue, useMemo, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { Producto } from '@/lib/api/filas';
import { contar } from '@/lib/utils/texto/contar';
import { useCategoryStore } from '@/stores/useCategoryStore';
import { useProductStore } from '@/stores/useProductStore';
import {
  Bajada,
  BorrarBusqueda,
  Boton,
  Busca,
  Cargando,
  Chico,
  Chip,
  Chips,
  Icono,
  NoCargo,
  Redondo,
} from '@/ui';
import { ListaLarga } from '@/ui/listas/ListaLarga';
import { app, medidas } from '@/ui/tokens';
import type { TicketVivo } from '../ticket/crearTicketVivo';
import { productoCoincide } from './productoCoincide';
import { ALTO_DE_TARJETA, TarjetaDeVenta } from './TarjetaDeVenta';

interface Props {
  ticketVivo: TicketVivo;
  busqueda: string;
  alBuscar: (texto: string) => void;
  /** Something that is not in the catalogue is to be sold under this name. */
  alSuelto: (nombre: string) => void;
  leido: boolean;
  alReleer: () => Promise<void>;
}

const claveDe = ({ id }: Producto) => id;

/** The catalogue as it is sold from: search, categories and the grid. */
export const Vitrina = memo(function Vitrina({
  ticketVivo,
  busqueda,
  alBuscar,
  alSuelto,
  leido,
  alReleer,
}: Props) {
  const categorias = useCategoryStore((s) => s.categories);
  const guardados = useProductStore((s) => s.products);
  const error = useProductStore((s) => s.error);
  const [filtro, setFiltro] = useState<string | null>(null);
  const categoria = categorias.some(({ id }) => id === filtro) ? filtro : null;
  // No touch and no key waits for a long list.
  const productos = useDeferredValue(guardados);
  const buscado = useDeferredValue(busqueda).trim();
  const visibles = useMemo(() => {
    if (buscado) return productos.filter(productoCoincide(buscado));
    return categoria ? productos.filter((uno) => uno.category_id === categoria) : productos;
  }, [productos, buscado, categoria]);
  const dibujar = useCallback(
    (producto: Producto) => <TarjetaDeVenta producto={producto} ticketVivo={ticketVivo} />,
    [ticketVivo],
  );

  const vacia = () => {
    if (productos.length === 0 && error)
      return (
        <NoCargo titulo="No pudimos cargar tu catálogo" alReintentar={alReleer}>
          {error}
        </NoCargo>
      );
    if (productos.length === 0 && (!leido || productos !== guardados)) return <Cargando />;
    const sinCatalogo = !buscado && productos.length === 0;
    const sinBuscar = sinCatalogo
      ? 'Todavía no tienes productos en tu catálogo'
      : 'Sin productos en esta categoría';
    return (
      <View style={e.vacia}>
        <Icono nombre="paquete" tamano={44} color={app.texto3} grosor="fino" />
        <Bajada style={e.centrado}>
          {buscado ? `Nada que empate con «${buscado}»` : sinBuscar}
        </Bajada>
        {(!!buscado || sinCatalogo) && (
          <Boton variante="suave" tamano="m" onPress={() => alSuelto(buscado)}>
            {sinCatalogo ? 'Vender un artículo suelto' : `Vender «${buscado}» igual`}
          </Boton>
        )}
      </View>
    );
  };

  return (
    <>
      <View style={e.cabeza}>
        <View style={e.fila}>
          <Busca
            value={busqueda}
            onChangeText={alBuscar}
            placeholder="Buscar producto o código…"
            accessibilityLabel="Buscar producto o código"
            autoCapitalize="none"
            fin={busqueda.trim() !== '' && <BorrarBusqueda onPress={() => alBuscar('')} />}
            style={e.llena}
          />
          <Redondo
            icono="mas"
            etiqueta="Artículo suelto"
            tamano={48}
            onPress={() => alSuelto('')}
          />
        </View>
        {buscado ? (
          <Chico style={e.hallados}>
            {visibles.length === 0
              ? 'Nada con ese nombre ni ese código'
              : `${contar(visibles.length, 'producto', 'productos')} · en todo el catálogo`}
          </Chico>
        ) : (
          <Chips etiqueta="Categorías">
            <Chip activo={!categoria} onPress={() => setFiltro(null)}>
              Todos
            </Chip>
            {categorias.map(({ id, name }) => (
              <Chip key={id} activo={id === categoria} onPress={() => setFiltro(id)}>
                {name}
              </Chip>
            ))}
          </Chips>
        )}
      </View>
      <ListaLarga
        // Another choice begins at its first product.
        key={buscado ? 'buscados' : categoria}
        bajoCabeza
        columnas={2}
        filas={visibles}
        claveDe={claveDe}
        alto={ALTO_DE_TARJETA}
        dibujar={dibujar}
        vacia={vacia()}
      />
    </>
  );
});

const e = StyleSheet.create({
  cabeza: {
    width: '100%',
    maxWidth: medidas.columna,
    alignSelf: 'center',
    paddingHorizontal: medidas.margen,
    paddingVertical: 12,
    gap: 12,
  },
  fila: { flexDirection: 'row', gap: 8 },
  llena: { flex: 1 },
  // As tall as the chips that it stands for.
  hallados: { paddingVertical: 9, paddingHorizontal: 4 },
  vacia: { paddingTop: 40, alignItems: 'center', gap: 14 },
  centrado: { textAlign: 'center' },
});
