/*
 * Loads the sales that can be settled for the draft's receptor and draws them as cards that work
 * like checkboxes. The load is keyed by company, environment and NIT, and its result goes through
 * the error, loading and empty states before it reaches the list. A card is checked when the
 * draft's `lc_items` holds its generation code. A touch only goes up through `alTocar`, so
 * changing the draft is the parent's job.
 */
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { ambienteDeLaEmpresa } from '@/lib/fiscal/ambientes';
import { nombreDte } from '@/lib/fiscal/tiposDte';
import { useCarga } from '@/lib/hooks/useCarga';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import { soloDigitos } from '@/lib/utils/texto/soloDigitos';
import type { Borrador } from '@/stores/factura/borrador';
import { useProfileStore } from '@/stores/useProfileStore';
import { Aviso, Carta, Chico, Icono, Sec, toque } from '@/ui';
import { app, letra, medidas } from '@/ui/tokens';
import type { DocumentoLiquidable } from './liquidado';
import { leerLiquidables } from './servidor';

interface Props {
  borrador: Borrador;
  alTocar: (documento: DocumentoLiquidable) => void;
}

/** The company's own sales on the account of the document's receptor, to be taken in with a touch. */
export function DocumentosPorLiquidar({ borrador, alTocar }: Props) {
  const { client_name, client_nit, lc_items } = borrador;
  const companyId = useProfileStore((s) => s.company?.id);
  const ambiente = useProfileStore((s) => ambienteDeLaEmpresa(s.company));
  // The digits alone key the load, so adding or removing a dash in the NIT does not start another
  // one.
  const nit = soloDigitos(client_nit);
  // With no company, environment or NIT the load gives an empty list without asking the server,
  // and the notice for no documents is shown. The three values are arguments and dependencies at
  // once: one left out of the second list would keep the sales of the previous receptor on screen.
  const { datos, cargando, error, recargar } = useCarga(
    async () => (companyId && ambiente && nit ? leerLiquidables(companyId, ambiente, nit) : []),
    [companyId, ambiente, nit],
  );

  // The error takes the whole place only while there is nothing to show; if data is at hand, the
  // list stays.
  if (error && !datos)
    return (
      <Aviso
        tono="error"
        titulo="No pudimos buscar tus documentos"
        accion={{ texto: 'Reintentar', onPress: recargar }}
      >
        {error}
      </Aviso>
    );
  // No data and no load under way draws nothing. Below this point `datos` is an array.
  if (!datos)
    return cargando ? (
      <Carta>
        <Chico>Buscando documentos liquidables…</Chico>
      </Carta>
    ) : null;
  // The sentence adds its own full stop, so one at the end of the name is cut: "Ejemplo, S.A. de
  // C.V." ends in a single stop, not two. An empty name falls back to "este mandante".
  if (datos.length === 0)
    return (
      <Aviso tono="warn" titulo="No hay documentos para liquidar">
        {`No encontramos Facturas, CCF o Exportaciones aceptadas por Hacienda que hayas emitido a cuenta de ${client_name.replace(/\.$/, '') || 'este mandante'}.\n\nPara liquidar, primero emite esas ventas activando la opción "Venta a cuenta de terceros" e indicando el NIT de este mandante. Cuando Hacienda las acepte, aparecerán aquí automáticamente.`}
      </Aviso>
    );
  return (
    <View style={e.lista}>
      <Sec chica titulo={`Documentos disponibles (${datos.length})`} style={e.titulo} />
      {datos.map((documento) => (
        <Disponible
          key={documento.id}
          documento={documento}
          elegido={lc_items.some((uno) => uno.numeroDocumento === documento.generation_code)}
          onPress={() => alTocar(documento)}
        />
      ))}
    </View>
  );
}

interface PropsDeDisponible {
  documento: DocumentoLiquidable;
  elegido: boolean;
  onPress: () => void;
}

/**
 * Counts only for what is drawn. The checked state compares whole generation codes, so two codes
 * with the same first 18 characters are still told apart.
 */
const CODIGO_A_LA_VISTA = 18;

function Disponible({ documento, elegido, onPress }: PropsDeDisponible) {
  // The date and the amount are joined after dropping empty values, so a sale without a date shows
  // its amount with no stray dot before it.
  const { document_type, generation_code, emission_date, total } = documento;
  return (
    <Pressable
      accessibilityRole="checkbox"
      aria-checked={elegido}
      onPress={() => {
        toque('medio');
        onPress();
      }}
      style={({ pressed }) => [e.carta, elegido && e.elegida, pressed && e.hundida]}
    >
      <View style={e.textos}>
        <Text style={letra.filaTitulo}>{nombreDte(document_type, 'referencia')}</Text>
        <Text style={letra.filaDetalle}>{generation_code.slice(0, CODIGO_A_LA_VISTA)}…</Text>
        <Text style={letra.filaDetalle}>
          {[emission_date, formatCurrency(total)].filter(Boolean).join(' · ')}
        </Text>
      </View>
      {elegido && <Icono nombre="check" tamano={20} color={app.menta} grosor="grueso" />}
    </Pressable>
  );
}

const e = StyleSheet.create({
  lista: { gap: 10 },
  titulo: { marginTop: 8, marginBottom: 0 },
  carta: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    padding: 15,
    borderRadius: medidas.radioCampo,
    borderWidth: 1,
    borderColor: app.linea,
    backgroundColor: app.s1,
  },
  elegida: { borderColor: app.verde },
  hundida: { opacity: 0.7 },
  textos: { flex: 1, minWidth: 0, gap: 2 },
});
