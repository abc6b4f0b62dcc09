/*
 * Lets a person search the sealed documents and pick those that a note refers to. The selection
 * belongs to the parent: each touch goes through `alternarReferencia`, whose answer is handed up
 * as a whole new list or shown as a refusal below the cards. The search text and the last refusal
 * are the only state held here. The text goes into `useReferibles`, and the rows that come back
 * are split by type among the sections.
 */
import { useState } from 'react';
import { ActivityIndicator, ScrollView, StyleSheet, Text, View } from 'react-native';
import { correlativoEscrito } from '@/lib/fiscal/documentos/tituloDelDocumento';
import { CORREGIBLES, type TipoDte } from '@/lib/fiscal/tiposDte';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import { conPuntos } from '@/lib/utils/texto/conPuntos';
import { contar } from '@/lib/utils/texto/contar';
import type { ReferenciaDelBorrador } from '@/stores/factura/borrador';
import { Aviso, Boton, Busca, Icono } from '@/ui';
import { FAMILIA } from '@/ui/familia';
import { colors, spacing } from '@/ui/older/tokens';
import { app, letra } from '@/ui/tokens';
import { RECEPTOR } from '../porTipo';
import type { ReceptorReferido } from '../receptor/receptor';
import { alternarReferencia, MAXIMO_DE_REFERENCIAS, nitDe } from './alternarReferencia';
import { DTESection } from './DTESection';
import { type DocumentoReferible, PAGINA } from './servidor';
import { useReferibles } from './useReferibles';

/**
 * Shown when the search is empty. Once something has been typed, no rows only means no match,
 * which is why the other message exists.
 */
const SIN_DOCUMENTOS =
  'Todavía no tienes documentos sellados por el MH que se puedan referenciar. Sólo un DTE que Hacienda ya selló se puede acreditar o debitar.';
const SIN_HALLAZGOS =
  'Ningún documento coincide con esa búsqueda. Se busca por nombre de cliente, número de control o código de generación, entre TODOS tus documentos sellados.';

/**
 * Uses the same `nitDe` as the stored reference, so the number filled in for the client and the
 * one that later documents are compared with agree.
 */
const receptorDe = (documento: DocumentoReferible): ReceptorReferido => ({
  name: documento.client_name,
  nit: nitDe(documento),
  nrc: documento.client_nrc,
  email: documento.client_email,
  phone: documento.client_phone,
  codActividad: documento.client_cod_actividad,
  descActividad: documento.client_desc_actividad,
  direccion: documento.direccion,
});

interface Props {
  companyId: string;
  selectedDocuments: readonly ReferenciaDelBorrador[];
  /** Gets the whole new list. */
  onDocumentsSelected: (referencias: ReferenciaDelBorrador[]) => void;
  /**
   * Sets the order of the sections on screen too. A row whose type is not in this list would not
   * be drawn.
   */
  allowedTypes?: readonly TipoDte[];
  /** Gets the receptor of the first document that is picked. */
  onClientAutoFill?: (receptor: ReceptorReferido) => void;
  /** The note being composed. */
  dteType?: TipoDte;
}

/** Which sealed documents a note corrects. */
export function DocumentReferencePicker({
  companyId,
  selectedDocuments,
  onDocumentsSelected,
  allowedTypes = CORREGIBLES,
  onClientAutoFill,
  dteType = '05',
}: Props) {
  const [busqueda, setBusqueda] = useState('');
  const [reparo, setReparo] = useState<string | null>(null);
  const { datos, cargando, error, recargar } = useReferibles(companyId, allowedTypes, busqueda);
  const documentos = datos ?? [];
  const cuantos = selectedDocuments.length;
  const [primero] = selectedDocuments;
  // The control number has to come from the row, since a reference does not keep it. The total
  // comes from the reference and is there even without the row.
  const suFila = documentos.find((uno) => uno.generation_code === primero?.numeroDocumento);
  // A search may have left its row out.
  const cualEs = conPuntos(
    correlativoEscrito(suFila?.control_number),
    formatCurrency(primero?.totalOriginal ?? 0),
  );

  const alternar = (documento: DocumentoReferible) => {
    // A refusal leaves the selection as it was and only sets the message.
    const veredicto = alternarReferencia(selectedDocuments, documento, dteType);
    if (!veredicto.ok) return setReparo(veredicto.motivo);
    const { referencias } = veredicto;
    onDocumentsSelected(referencias);
    // A shorter list means that the touch took a document out: 2 to 1 returns here, while 0 to 1
    // goes on to the client.
    if (referencias.length < cuantos) return;
    setReparo(null);
    // `cuantos` still holds the count from before the touch, so 0 means a first pick. Later picks
    // leave the receptor alone and cannot write over what was typed since.
    if (cuantos === 0) onClientAutoFill?.(receptorDe(documento));
  };

  // The order of the checks matters. Missing data counts as an empty list, so loading and failure
  // have to be ruled out first, or the person would read that there are no documents while they
  // are still on their way.
  const lista = () => {
    if (cargando)
      return (
        <View style={e.centrado}>
          <ActivityIndicator color={colors.primary[500]} />
          <Text style={e.tenue}>Cargando documentos...</Text>
        </View>
      );
    if (error)
      return (
        <View style={e.centrado}>
          <Text style={e.tenue}>{error}</Text>
          <Boton variante="suave" tamano="p" onPress={recargar} style={{ alignSelf: 'center' }}>
            Reintentar
          </Boton>
        </View>
      );
    if (documentos.length === 0)
      return (
        <View style={e.centrado}>
          <Icono nombre="documento" tamano={32} color={app.texto3} />
          <Text style={e.tenue}>{busqueda ? SIN_HALLAZGOS : SIN_DOCUMENTOS}</Text>
        </View>
      );
    // Taps persist so that a touch on a card counts while the keyboard is open, instead of just
    // closing it. The hint under the list appears with exactly 100 rows and no search, since a
    // full page may have left older ones out; with 99 it stays away.
    return (
      <>
        <ScrollView nestedScrollEnabled keyboardShouldPersistTaps="handled" style={e.lista}>
          {allowedTypes.map((tipo) => (
            <DTESection
              key={tipo}
              tipo={tipo}
              documentos={documentos.filter((uno) => uno.document_type === tipo)}
              elegidos={selectedDocuments}
              alTocar={alternar}
            />
          ))}
        </ScrollView>
        {documentos.length === PAGINA && !busqueda && (
          <Text style={e.tenue}>
            Mostrando los {PAGINA} más recientes. Si el documento que buscás es más antiguo, escribe
            el nombre del cliente o el número — la búsqueda recorre todos.
          </Text>
        )}
      </>
    );
  };

  // `lista` is called and not used as a component: being made anew on each render, it would count
  // as a new type each time, and the sections would lose their folding and the list its scroll
  // position.
  return (
    <View style={e.panel}>
      <View>
        <Text style={e.titulo}>
          Documentos relacionados ({cuantos}/{MAXIMO_DE_REFERENCIAS})
        </Text>
        <Text style={letra.chico}>
          {cuantos === 0
            ? RECEPTOR[dteType].referencia?.pide
            : contar(cuantos, 'documento seleccionado', 'documentos seleccionados')}
        </Text>
      </View>
      <Busca
        placeholder="Buscar por cliente o número..."
        value={busqueda}
        onChangeText={setBusqueda}
      />
      {lista()}
      {cuantos > 1 && (
        <Aviso titulo="Una nota corrige un solo documento">
          {`Todas sus líneas se aplican al primero que elegiste (${cualEs}). Para los otros, emite una nota aparte.`}
        </Aviso>
      )}
      {reparo && <Aviso tono="warn">{reparo}</Aviso>}
    </View>
  );
}

const e = StyleSheet.create({
  panel: { gap: spacing[3], marginBottom: spacing[5] },
  titulo: { ...letra.filaTitulo, fontFamily: FAMILIA.sansFuerte },
  centrado: { alignItems: 'center', gap: spacing[3], padding: spacing[5] },
  tenue: { ...letra.chico, textAlign: 'center' },
  lista: { maxHeight: 400 },
});
