/*
 * Draws the list of sales to settle: a card for each sale, or a message in place of the cards. The
 * card's height is exported beside it because the list is told how tall a row is, so a change in
 * the texts, the margins or the lines of a card has to be carried to those numbers. The card keeps
 * no state: its check and what a touch does come from outside.
 */
import { memo } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { nombreDte } from '@/lib/fiscal/tiposDte';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import { escribirFecha } from '@/lib/utils/fechas/fechaEscrita';
import { Aviso, Carta, Chico, Icono, NoCargo, toque } from '@/ui';
import { app, letra, medidas } from '@/ui/tokens';
import type { DocumentoLiquidable } from './liquidado';
import type { usePorLiquidar } from './usePorLiquidar';

/**
 * `carga` is the whole result of the hook, since the message depends on its error, its data and
 * whether it is loading.
 */
interface PropsSinDocumentos {
  carga: ReturnType<typeof usePorLiquidar>;
  mandante: string;
}

/** In place of the sales to settle: they are on their way, could not be read, or there are none. */
export function SinDocumentos({ carga, mandante }: PropsSinDocumentos) {
  const { datos, cargando, error, recargar } = carga;
  // The order matters: an error without data comes first, then the wait, and the notice for no
  // sales is reached only once data has arrived. It does not look at how many there are, so it is
  // meant to be drawn when the list is empty.
  if (error && !datos)
    return (
      <NoCargo tono="error" titulo="No pudimos buscar tus documentos" alReintentar={recargar}>
        {error}
      </NoCargo>
    );
  if (!datos)
    return cargando ? (
      <Carta>
        <Chico>Buscando documentos liquidables…</Chico>
      </Carta>
    ) : null;
  // A final stop in the name is cut because the sentence brings its own; without a name it says
  // "este mandante".
  return (
    <Aviso tono="warn" titulo="No hay documentos para liquidar">
      {`No encontramos Facturas, CCF o Exportaciones aceptadas por Hacienda que hayas emitido a cuenta de ${mandante.replace(/\.$/, '') || 'este mandante'}.\n\nPara liquidar, primero emite esas ventas activando la opción "Venta a cuenta de terceros" e indicando el NIT de este mandante. Cuando Hacienda las acepte, aparecerán aquí automáticamente.`}
    </Aviso>
  );
}

interface PropsDeDisponible {
  documento: DocumentoLiquidable;
  elegido: boolean;
  alTocar: (documento: DocumentoLiquidable) => void;
}

const CODIGO_A_LA_VISTA = 18;
/**
 * Used twice, in the height of a row and as the bottom margin of the card, so the two move
 * together: 96 + 10 = 106.
 */
const ENTRE_CARTAS = 10;
/** A card with its three lines, and the gap below it. */
export const ALTO_DE_DISPONIBLE = 96 + ENTRE_CARTAS;

const ALTO_DE_LO_DEVUELTO = 20;
/**
 * Asks the same question as the card does before drawing its fourth line. A sale with 5.00
 * returned takes 106 + 20 = 126, and one with 0 stays at 106; if the two conditions differed, the
 * row would be too short or leave a gap.
 */
export const altoDeLoDevuelto = ({ devuelto }: DocumentoLiquidable): number =>
  devuelto > 0 ? ALTO_DE_LO_DEVUELTO : 0;

/** A sale that a touch takes into the liquidation, or out of it. */
export const Disponible = memo(function Disponible({
  documento,
  elegido,
  alTocar,
}: PropsDeDisponible) {
  const { document_type, generation_code, emission_date, total, devuelto } = documento;
  // `numberOfLines={1}` holds each text to one line; a long one that wrapped would outgrow the
  // fixed height. A missing date leaves the amount alone, without the dot.
  return (
    <Pressable
      accessibilityRole="checkbox"
      aria-checked={elegido}
      onPress={() => {
        toque('medio');
        alTocar(documento);
      }}
      style={({ pressed }) => [e.carta, elegido && e.elegida, pressed && e.hundida]}
    >
      <View style={e.textos}>
        <Text numberOfLines={1} style={letra.filaTitulo}>
          {nombreDte(document_type, 'referencia')}
        </Text>
        <Text numberOfLines={1} style={letra.filaDetalle}>
          {generation_code.slice(0, CODIGO_A_LA_VISTA)}…
        </Text>
        <Text numberOfLines={1} style={letra.filaDetalle}>
          {[escribirFecha(emission_date), formatCurrency(total)].filter(Boolean).join(' · ')}
        </Text>
        {devuelto > 0 && (
          <Text numberOfLines={1} style={[letra.filaDetalle, e.devuelto]}>
            {`Devuelto o acreditado: ${formatCurrency(devuelto)}`}
          </Text>
        )}
      </View>
      {elegido && <Icono nombre="check" tamano={20} color={app.menta} grosor="grueso" />}
    </Pressable>
  );
});

/**
 * `flex: 1` makes the card fill the height its row is given, so it sets no vertical padding of its
 * own.
 */
const e = StyleSheet.create({
  carta: {
    flex: 1,
    marginBottom: ENTRE_CARTAS,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingHorizontal: 15,
    borderRadius: medidas.radioCampo,
    borderWidth: 1,
    borderColor: app.linea,
    backgroundColor: app.s1,
  },
  elegida: { borderColor: app.verde },
  hundida: { opacity: 0.7 },
  devuelto: { color: app.ambar },
  textos: { flex: 1, minWidth: 0, gap: 2 },
});
