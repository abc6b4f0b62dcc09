/*
 * Renders the head of a document's detail: a status pill, the amount to pay, the recipient's name
 * and the issue date. It is worked out from the row on each render, except for the state, which
 * the caller passes in, and the locations, which come from a store.
 */
import { StyleSheet, Text, View } from 'react-native';
import { totalAPagar } from '@/lib/fiscal/documentos/cifrasDelDocumento';
import { estaAnulado, estadoDelDocumento } from '@/lib/fiscal/documentos/estadosDelDocumento';
import { registro, texto } from '@/lib/fiscal/documentos/lectura';
import { conPuntos } from '@/lib/utils/texto/conPuntos';
import { useLocationStore } from '@/stores/useLocationStore';
import { Chico, Cifra, Pastilla } from '@/ui';
import { app, letra } from '@/ui/tokens';
import { fechaDeEmision } from './enPalabras';
import type { Documento } from './servidor';

/**
 * From this amount up, in either sign, the figure is drawn at size 'l': 99,999.99 still gets 'xl',
 * 100,000 doesn't.
 */
const CIFRA_LARGA = 100_000;

interface Props {
  documento: Documento;
  /** As people see it. */
  estado: string;
}

/** Where the document stands, for how much, for whom and when. */
export function Cabeza({ documento, estado: suEstado }: Props) {
  const { status, seal, client_name, dte_json, location_id } = documento;
  const lugares = useLocationStore((s) => s.locations);
  // With a single location its name would distinguish nothing, so it is looked up only when there
  // are several.
  const lugar = lugares.length > 1 && lugares.find(({ id }) => id === location_id)?.name;
  // The raw status and the seal pick the variant of the wording, while the caller's estado picks
  // the state itself.
  const estado = estadoDelDocumento(suEstado, status === 'accepted' && !seal ? 'lista' : 'detalle');
  const total = totalAPagar(documento);
  const tenue = estaAnulado(status) ? app.texto3 : undefined;
  return (
    <View style={e.cabeza}>
      <Pastilla tono={estado.tono} icono={estado.icono} style={e.estado}>
        {estado.texto}
      </Pastilla>
      <Cifra
        monto={total}
        tam={Math.abs(total) >= CIFRA_LARGA ? 'l' : 'xl'}
        color={tenue}
        colorSuave={tenue}
      />
      <Text numberOfLines={2} style={[letra.filaTitulo, e.centrado]}>
        {client_name || texto(registro(dte_json?.receptor).nombre) || 'Consumidor final'}
      </Text>
      <Chico style={e.centrado}>{conPuntos(fechaDeEmision(documento), lugar)}</Chico>
    </View>
  );
}

const e = StyleSheet.create({
  cabeza: { gap: 6, marginTop: 18 },
  estado: { alignSelf: 'center', marginBottom: 8 },
  centrado: { textAlign: 'center' },
});
