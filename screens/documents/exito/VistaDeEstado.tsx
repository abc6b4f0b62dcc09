/*
 * Draws a document's current standing as a medal, a title and an explanation, followed by its
 * status, total, client and codes once it has been read. `vistaDe` chooses the wording and tones
 * from the document and `faltaLaFirma`, and `DIBUJOS` turns a tone into colours and an icon. While
 * the document is null the upper part is still drawn.
 */
import { StyleSheet, View } from 'react-native';
import { Bajada, Chico, Cifra, Em, Estado, Icono, Titular } from '@/ui';
import { degradado } from '@/ui/dibujo/degradado';
import type { TonoDeEstado } from '@/ui/tokens';
import type { DocumentoEmitido } from '../servidor';
import { CodigosDelDocumento } from './CodigosDelDocumento';
import { DIBUJOS, vistaDe } from './vistas';

/**
 * The gradients are built once, when the module loads, rather than at every render. The cast
 * restores the key type that `Object.fromEntries` widens to string.
 */
const CARAS = Object.fromEntries(
  Object.entries(DIBUJOS).map(([tono, { colores }]) => [
    tono,
    degradado({ colores, de: [0, 0], a: [1, 1] }),
  ]),
) as Record<TonoDeEstado, ReturnType<typeof degradado>>;

/**
 * The first of the tone's colours also fills the faint halo behind the disc, so both change
 * together.
 */
function Medalla({ tono }: { tono: TonoDeEstado }) {
  const { colores, icono, tinta } = DIBUJOS[tono];
  return (
    <View style={e.medalla}>
      <View style={[e.halo, { backgroundColor: colores[0] }]} />
      <View style={[e.disco, CARAS[tono]]}>
        <Icono nombre={icono} tamano={34} color={tinta} grosor="grueso" />
      </View>
    </View>
  );
}

interface Props {
  /** Null until it has been read. */
  documento: DocumentoEmitido | null;
  faltaLaFirma: boolean;
}

/** Where a document stands that the authority has not sealed. */
export function VistaDeEstado({ documento, faltaLaFirma }: Props) {
  // The status label may have a tone of its own; without one it takes the medal's. `tono` must
  // come before it in the pattern, because the default reads it.
  const { titular, bajada, tono, estado, tonoDelEstado = tono } = vistaDe(documento, faltaLaFirma);
  // A name made only of spaces trims to an empty string and its line is not drawn.
  const cliente = documento?.client_name?.trim();
  return (
    <>
      <Medalla tono={tono} />
      <Titular style={e.centrado}>
        {titular[0]}
        <Em>{titular[1]}</Em>
      </Titular>
      <Bajada style={[e.centrado, e.bajada]}>{bajada}</Bajada>
      {documento && (
        <>
          <View style={e.monto}>
            <Estado tono={tonoDelEstado}>{estado}</Estado>
            <Cifra monto={documento.total} tam="l" />
            {!!cliente && <Chico style={e.centrado}>{cliente}</Chico>}
          </View>
          <CodigosDelDocumento documento={documento} conNumero />
        </>
      )}
    </>
  );
}

/**
 * The circles depend on radii of half the side: 58 for the halo, which fills the 116 medal, and 40
 * for the 80 disc. Change them together.
 */
const e = StyleSheet.create({
  medalla: {
    width: 116,
    height: 116,
    alignSelf: 'center',
    alignItems: 'center',
    justifyContent: 'center',
    marginTop: 20,
    marginBottom: 18,
  },
  halo: { ...StyleSheet.absoluteFill, borderRadius: 58, opacity: 0.14 },
  disco: {
    width: 80,
    height: 80,
    borderRadius: 40,
    overflow: 'hidden',
    alignItems: 'center',
    justifyContent: 'center',
  },
  centrado: { textAlign: 'center' },
  bajada: { marginTop: 10 },
  monto: { alignItems: 'center', gap: 6, marginTop: 26 },
});
