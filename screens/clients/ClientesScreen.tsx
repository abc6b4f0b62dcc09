/*
 * Lists the company's clients with a search, a filter by kind and pull to refresh. The search
 * text, the loading flag and the error live in the client store, while the chosen segment is
 * local; useClientesVisibles combines them with the sales summaries into the rows to draw. Clients
 * and summaries are read apart and fail apart: losing the first shows an error with a retry,
 * losing the second only a mild notice. The state flags worked out before the markup decide
 * between spinner, error, empty message and rows.
 */
import { useCallback, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { Cliente } from '@/lib/api/filas';
import type { PropsDe } from '@/lib/navegacion';
import { diaSV } from '@/lib/utils/fechas/diaSV';
import { contar } from '@/lib/utils/texto/contar';
import { useClientStore } from '@/stores/useClientStore';
import {
  Aviso,
  BorrarBusqueda,
  Boton,
  Busca,
  Cab,
  Cargando,
  Chico,
  NoCargo,
  Pantalla,
  Redondo,
  Segmento,
  Titular,
  Vacio,
} from '@/ui';
import { ListaLarga } from '@/ui/listas/ListaLarga';
import { ALTO_DE_FILA, FilaDeCliente } from './FilaDeCliente';
import { nuevosDeLaSemana } from './reglas/listaDeClientes';
import {
  type Segmento as Cuales,
  useClientesVisibles,
  useLecturaDeClientes,
  useResumenes,
} from './useClientes';

/**
 * The const assertion keeps each valor as a literal type instead of a plain string, so that the
 * options line up with Cuales.
 */
const SEGMENTOS = [
  { valor: 'todos', etiqueta: 'Todos' },
  { valor: 'empresas', etiqueta: 'Empresas' },
  { valor: 'personas', etiqueta: 'Personas' },
] as const;

const SIN_NADIE: Record<Cuales, { titulo: string; texto: string }> = {
  todos: {
    titulo: 'Aún no tienes clientes',
    texto: 'Guárdalos una vez y factúrales en segundos: sus datos se llenan solos.',
  },
  empresas: {
    titulo: 'Aún no tienes empresas',
    texto: 'Las empresas son los clientes con NRC: a ellas les emites Crédito Fiscal.',
  },
  personas: {
    titulo: 'Aún no tienes personas',
    texto: 'Las personas son los clientes sin NRC: consumidores a los que les emites Factura.',
  },
};

export function ClientesScreen({ navigation }: PropsDe<'Clientes'>) {
  const cargando = useClientStore((s) => s.loading);
  const error = useClientStore((s) => s.error);
  const consulta = useClientStore((s) => s.searchQuery);
  const buscar = useClientStore((s) => s.setSearchQuery);
  const [segmento, setSegmento] = useState<Cuales>('todos');
  const { leidos, leer } = useLecturaDeClientes();
  const { resumenes, fallo, recargar } = useResumenes();
  const { clientes, visibles, porDibujar } = useClientesVisibles(segmento, resumenes);
  const hoy = diaSV(new Date());

  const abrir = useCallback(
    (clientId: string) => navigation.navigate('Cliente', { clientId }),
    [navigation],
  );
  // Changes when the summaries arrive, which is what makes the rows gain their amounts and dates.
  const dibujar = useCallback(
    (cliente: Cliente) => (
      <FilaDeCliente
        cliente={cliente}
        resumen={resumenes?.[cliente.id]}
        hoy={hoy}
        alAbrir={abrir}
      />
    ),
    [resumenes, hoy, abrir],
  );
  // Both reads start together, and the promise resolves only when both have finished. Pulling the
  // list and the retry button share it.
  const recargarTodo = async () => {
    await Promise.all([leer(), recargar()]);
  };
  // Sends no parameters, so the form starts blank, unlike the button of a search without results,
  // which hands over the typed text as the name.
  const agregar = () => navigation.navigate('ClienteForm');

  // Looks at clientes and not at visibles: a search or a segment that leaves no rows is not the
  // same as having no clients.
  const ninguno = clientes.length === 0;
  // The field keeps the text as typed. Only the message and the name for a new client use the
  // trimmed one, so spaces alone do not count as a search here.
  const buscado = consulta.trim();
  // With no clients, no error, cargando false and leidos false this is true, so the spinner shows
  // instead of a claim that there are no clients yet. One client at hand, or an error, is enough
  // to end the wait.
  const esperando = ninguno && !error && (cargando || !leidos || porDibujar);
  // Counted over all the clients, like the total beside it in the foot, so neither figure moves
  // with the search or the segment.
  const nuevos = nuevosDeLaSemana(clientes, new Date());

  // Picks what stands in for the rows. The order of the cases matters: waiting comes first, then
  // failure, then a search without results, and only what remains is a truly empty list or
  // segment.
  const vacia = () => {
    if (esperando) return <Cargando alto={22} />;
    // The head already tells of the failure and offers the retry; an invitation to add a first
    // client would contradict it.
    if (ninguno && error) return null;
    // Needs at least one client. With none, the search is not what leaves the list empty, and the
    // general invitation below applies.
    if (!ninguno && buscado)
      return (
        <Vacio titulo={`No hay clientes con «${buscado}»`}>
          <Boton
            variante="texto"
            onPress={() => navigation.navigate('ClienteForm', { nombre: buscado })}
          >
            {`Agregar a «${buscado}»`}
          </Boton>
        </Vacio>
      );
    return (
      <Vacio arte={ninguno ? 'dte01' : undefined} {...SIN_NADIE[ninguno ? 'todos' : segmento]}>
        <Boton onPress={agregar}>Agregar cliente</Boton>
      </Vacio>
    );
  };

  return (
    <Pantalla>
      <ListaLarga
        filas={visibles}
        claveDe={claveDe}
        alto={ALTO_DE_FILA}
        dibujar={dibujar}
        alRecargar={recargarTodo}
        vacia={<View style={e.vacia}>{vacia()}</View>}
        pie={
          ninguno ? null : (
            <Chico style={e.pie}>
              {contar(clientes.length, 'cliente', 'clientes')}
              {nuevos > 0 && ` · ${contar(nuevos, 'nuevo esta semana', 'nuevos esta semana')}`}
            </Chico>
          )
        }
        cabeza={
          <View style={e.cabeza}>
            <Cab derecha={<Redondo icono="mas" etiqueta="Nuevo cliente" onPress={agregar} />} />
            {!esperando && (
              <>
                <Titular>Clientes</Titular>
                <Busca
                  value={consulta}
                  onChangeText={buscar}
                  placeholder="Buscar por nombre, NIT o NRC"
                  fin={consulta !== '' && <BorrarBusqueda onPress={() => buscar('')} />}
                />
                {!!error && (
                  <NoCargo
                    tono="error"
                    titulo="No pudimos cargar tus clientes"
                    alReintentar={recargarTodo}
                  />
                )}
                {fallo && <Aviso compacto tono="neutro" titulo="Los totales vuelven al recargar" />}
                <Segmento
                  etiqueta="Tipo de cliente"
                  opciones={SEGMENTOS}
                  valor={segmento}
                  alCambiar={setSegmento}
                />
              </>
            )}
          </View>
        }
      />
    </Pantalla>
  );
}

const claveDe = ({ id }: Cliente) => id;

const e = StyleSheet.create({
  cabeza: { gap: 14, marginBottom: 10 },
  vacia: { paddingTop: 40, alignItems: 'center' },
  pie: { marginTop: 18, textAlign: 'center' },
});
