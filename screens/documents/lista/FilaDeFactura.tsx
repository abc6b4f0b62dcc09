/*
 * Draws one document of the list as two separate touch areas: the row, which opens it, and a
 * WhatsApp button, which sends it. Texts come from `detalleDe` and `notaDe`, the state's word and
 * tone from `estadoDelDocumento`. The heights exported beside it let a list reckon the room for a
 * row without drawing it, so they must follow any change to the texts or their styles.
 */
import { memo } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { estaAnulado, estadoDelDocumento } from '@/lib/fiscal/documentos/estadosDelDocumento';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import { Disco, Estado, MarcaWhatsApp } from '@/ui';
import { alrededor } from '@/ui/controles/alrededor';
import { discoDelDocumento } from '@/ui/marcas/discoDelDocumento';
import { app, letra } from '@/ui/tokens';
import { detalleDe, type FilaDeLista, notaDe } from './filas';

/**
 * No style here applies this number: the row has `flex: 1` and fills what its container gives it.
 */
export const ALTO_DE_FILA = 72;
/**
 * Room for one line of the note: an annulled row reserves 2 × 18 = 36, another with a note 18, and
 * one without a note 0.
 */
const RENGLON = 18;

/** An invalidated row's note may take two lines. */
export const altoDeLaNota = (fila: FilaDeLista): number =>
  estaAnulado(fila.status) ? 2 * RENGLON : notaDe(fila) ? RENGLON : 0;

interface Props {
  fila: FilaDeLista;
  /** El Salvador's day. */
  hoy: string;
  /**
   * Both callbacks receive the row itself, so a list can hand the same function to all its rows
   * and needs no closure for each.
   */
  alAbrir: (fila: FilaDeLista) => void;
  alMandar: (fila: FilaDeLista) => void;
}

/**
 * `memo` compares props by identity: a changed document must arrive as a new object, and a
 * callback created anew at each render would undo the saving.
 */
export const FilaDeFactura = memo(function FilaDeFactura({ fila, hoy, alAbrir, alMandar }: Props) {
  const { status, fsv } = fila;
  // Greys the name, strikes out the amount and also keeps the amber of "not delivered" off the
  // note.
  const anulada = estaAnulado(status);
  const estado = estadoDelDocumento(status, 'lista');
  const cliente = fila.client_name || 'Consumidor final';
  const monto = formatCurrency(fila.total);
  const nota = notaDe(fila);
  // The WhatsApp button is a sibling of the row's `Pressable`, not its child, so a tap on it does
  // not open the document. It appears for accepted documents and for simplified invoices not
  // voided, the two statuses named in its condition.
  return (
    <View style={e.fila}>
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={`${cliente}, ${monto}, ${estado.texto}`}
        onPress={() => alAbrir(fila)}
        style={({ pressed }) => [e.fila, e.abrir, pressed && e.hundida]}
      >
        <Disco {...discoDelDocumento(fila.document_type)} apagado={anulada} />
        <View style={e.textos}>
          <Text numberOfLines={1} style={[letra.filaTitulo, anulada && e.tenue]}>
            {cliente}
          </Text>
          <Text numberOfLines={2} style={letra.filaDetalle}>
            {detalleDe(fila, hoy)}
          </Text>
          {!!nota && (
            <Text
              numberOfLines={2}
              style={[letra.filaDetalle, !anulada && fsv && !fsv.entregado_at && e.porEntregar]}
            >
              {nota}
            </Text>
          )}
        </View>
        <View style={e.cifras}>
          <Text style={[letra.monto, anulada && [e.tenue, e.tachado]]}>{monto}</Text>
          <Estado tono={estado.tono}>{estado.texto}</Estado>
        </View>
      </Pressable>
      {(status === 'accepted' || status === 'emitida') && (
        <Pressable
          accessibilityRole="button"
          accessibilityLabel="Enviar por WhatsApp"
          {...alrededor(8)}
          onPress={() => alMandar(fila)}
          style={e.mandar}
        >
          <MarcaWhatsApp tamano={22} />
        </Pressable>
      )}
    </View>
  );
});

/**
 * `fila` styles both the outer row and the pressable inside it. `minWidth: 0` lets the text column
 * shrink, so a long name is cut instead of pushing the amount aside.
 */
const e = StyleSheet.create({
  fila: { flex: 1, minWidth: 0, flexDirection: 'row', alignItems: 'center', gap: 10 },
  abrir: { alignSelf: 'stretch', borderRadius: 12 },
  hundida: { opacity: 0.7 },
  textos: { flex: 1, minWidth: 0, marginLeft: 4 },
  tenue: { color: app.texto3 },
  tachado: { textDecorationLine: 'line-through' },
  porEntregar: { color: app.ambar },
  cifras: { alignItems: 'flex-end', gap: 4 },
  mandar: {
    width: 36,
    height: 36,
    borderRadius: 18,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: app.s2,
  },
});
