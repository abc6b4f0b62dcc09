/*
 * Shows one client and its documents in a single long list, whose head carries the buttons and the
 * client's summary and whose foot carries the fiscal data. The hook useCliente supplies the
 * client, its history and the way to read them again; the screen itself only remembers whether the
 * whole list was opened. Editing, invoicing and opening a document go through navigation, while
 * the favourite mark is changed in the shared store.
 */
import { useCallback, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { PropsDe } from '@/lib/navegacion';
import { diaSV } from '@/lib/utils/fechas/diaSV';
import type { DocumentoDeCliente } from '@/lib/ventas/historialDelCliente';
import { useClientStore } from '@/stores/useClientStore';
import { Cab, Cargando, Cuerpo, Pantalla, Redondo, Sec, Vacio } from '@/ui';
import { ListaLarga } from '@/ui/listas/ListaLarga';
import { app } from '@/ui/tokens';
import { CabezaDelCliente } from './CabezaDelCliente';
import { DatosFiscales } from './DatosFiscales';
import { ALTO_DE_FILA } from './FilaDeCliente';
import { FilaDeDocumento } from './FilaDeDocumento';
import { useCliente } from './useCliente';

/**
 * Rows drawn before the person asks for the rest. A history of 3 documents or fewer is shown
 * whole, without the button.
 */
const A_LA_VISTA = 3;

export function ClienteScreen({ navigation, route }: PropsDe<'Cliente'>) {
  const { clientId } = route.params;
  const { cliente, historial, cargando, fallo, recargar } = useCliente(clientId);
  const toggleFavorite = useClientStore((s) => s.toggleFavorite);
  const [todos, setTodos] = useState(false);
  // Kept as the text of a day and not as a Date: the text is equal in all renders of one day, so
  // dibujar below keeps its identity.
  const hoy = diaSV(new Date());

  // Stable between renders, since the rows are memoised and a new function here would redraw them
  // all.
  const abrir = useCallback(
    (invoiceId: string) => navigation.navigate('InvoiceDetail', { invoiceId }),
    [navigation],
  );
  const dibujar = useCallback(
    (documento: DocumentoDeCliente) => (
      <FilaDeDocumento documento={documento} hoy={hoy} alAbrir={abrir} />
    ),
    [hoy, abrir],
  );

  // Loading only matters when there is no client to show: one already at hand stays on screen
  // during a new read.
  if (!cliente) {
    return (
      <Pantalla>
        <Cuerpo>
          <Cab />
          <View style={e.nadie}>
            {cargando ? (
              <Cargando alto={22} />
            ) : (
              <Vacio arte="dte01" titulo="Este cliente ya no está en tu lista" />
            )}
          </View>
        </Cuerpo>
      </Pantalla>
    );
  }

  // While the history is missing the list is empty, so the section title is left out and the head
  // and foot still show.
  const lista = historial?.lista ?? [];
  const quedan = !todos && lista.length > A_LA_VISTA;
  const { is_favorite } = cliente;
  return (
    <Pantalla>
      <ListaLarga
        filas={quedan ? lista.slice(0, A_LA_VISTA) : lista}
        claveDe={claveDe}
        alto={ALTO_DE_FILA}
        dibujar={dibujar}
        cabeza={
          <>
            <Cab
              derecha={
                <View style={e.botones}>
                  <Redondo
                    icono="estrella"
                    color={is_favorite ? app.ambar : app.texto}
                    etiqueta={is_favorite ? 'Quitar de favoritos' : 'Marcar como favorito'}
                    onPress={() => toggleFavorite(clientId)}
                  />
                  <Redondo
                    icono="lapiz"
                    etiqueta="Editar cliente"
                    onPress={() => navigation.navigate('ClienteForm', { clientId })}
                  />
                </View>
              }
            />
            <CabezaDelCliente
              cliente={cliente}
              historial={historial}
              fallo={fallo}
              alFacturar={() => navigation.navigate('InvoiceType', { clientId })}
              alReintentar={recargar}
            />
            {lista.length > 0 && (
              <Sec
                titulo="Sus documentos"
                ver={
                  quedan
                    ? { texto: `Ver los ${lista.length}`, onPress: () => setTodos(true) }
                    : undefined
                }
              />
            )}
          </>
        }
        pie={<DatosFiscales cliente={cliente} />}
      />
    </Pantalla>
  );
}

/**
 * Outside the component, so the list receives the same function in every render.
 */
const claveDe = ({ id }: DocumentoDeCliente) => id;

const e = StyleSheet.create({
  nadie: { flex: 1, alignItems: 'center', justifyContent: 'center', paddingBottom: 60 },
  botones: { flexDirection: 'row', gap: 8 },
});
