/*
 * Lists the stages of a process, with a node that shows how far each one has come: a check, a
 * spinner or an empty disc. `Etapa` draws one row from its `estado`, and `Etapas` merely stacks
 * the rows it is given. The caller decides the states; nothing here checks their order.
 */
import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, Text, View, type ViewStyle } from 'react-native';
import { FAMILIA } from '../familia';
import { Icono } from '../iconos/Icono';
import { app, tabular } from '../tokens';
import { Giro } from './Giro';

/**
 * Spoken, not shown: the node tells the state by looks alone, so the label ends with these words.
 */
const ESTADOS = { hecha: 'listo', ahora: 'en curso', falta: 'pendiente' };

interface Props {
  titulo: string;
  detalle?: string;
  /**
   * Tied to the table above, so a new state can't lack its spoken word.
   */
  estado: keyof typeof ESTADOS;
}

/** A stage on a way: done, under way or to come. */
export function Etapa({ titulo, detalle, estado }: Props) {
  // One element for screen readers, read for instance as "Pago, hoy: en curso"; without a detail
  // the comma goes too.
  return (
    <View
      accessible
      accessibilityLabel={`${titulo}${detalle ? `, ${detalle}` : ''}: ${ESTADOS[estado]}`}
      style={e.fila}
    >
      <View style={[e.nodo, estado === 'hecha' && e.hecho, estado === 'ahora' && e.enCurso]}>
        {estado === 'hecha' && (
          <Icono nombre="check" tamano={14} color={app.tinta} grosor="grueso" />
        )}
        {estado === 'ahora' && <Giro />}
      </View>
      <View style={e.textos}>
        <Text style={[e.titulo, estado === 'falta' && e.tenue]}>{titulo}</Text>
        {!!detalle && <Text style={e.detalle}>{detalle}</Text>}
      </View>
    </View>
  );
}

export function Etapas({
  children,
  style,
}: {
  children?: ReactNode;
  style?: StyleProp<ViewStyle>;
}) {
  // Spacing between stages lives here, so a lone `Etapa` brings no margin.
  return <View style={[e.etapas, style]}>{children}</View>;
}

const e = StyleSheet.create({
  etapas: { gap: 16 },
  fila: { flexDirection: 'row', alignItems: 'center', gap: 14 },
  nodo: {
    width: 32,
    height: 32,
    flexShrink: 0,
    borderRadius: 16,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: app.s2,
  },
  hecho: { backgroundColor: app.menta },
  enCurso: { borderWidth: 1.5, borderColor: app.menta },
  textos: { flex: 1, minWidth: 0 },
  titulo: { fontFamily: FAMILIA.sansMedia, fontSize: 15, lineHeight: 20, color: app.texto },
  tenue: { color: app.texto3 },
  detalle: {
    fontFamily: FAMILIA.sans,
    fontSize: 13,
    lineHeight: 18,
    color: app.texto3,
    ...tabular,
  },
});
