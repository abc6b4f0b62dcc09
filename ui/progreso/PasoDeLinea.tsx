/*
 * Draws one step of a vertical list, with its node on the left and its title and content on the
 * right. Steps know nothing of each other: the thread to the next one is drawn inside the row's
 * own bottom padding, so rows must follow one another without extra space. The caller marks the
 * last with `ultimo`, which drops both thread and padding.
 */
import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { FAMILIA } from '../familia';
import { Icono } from '../iconos/Icono';
import { TextoONodo } from '../marco/TextoONodo';
import { app } from '../tokens';

interface Props {
  /**
   * Shown in the node until the step is done; then the check takes its place.
   */
  n: number;
  titulo: string;
  children?: ReactNode;
  /**
   * Left out, it counts as `falta`.
   */
  estado?: 'hecho' | 'actual' | 'falta';
  /** No thread leads on from the last step. */
  ultimo?: boolean;
}

/** A numbered step; a thread joins it to the next. */
export function PasoDeLinea({ n, titulo, children, estado = 'falta', ultimo = false }: Props) {
  const actual = estado === 'actual';
  return (
    <View style={[e.fila, !ultimo && e.conSiguiente]}>
      {!ultimo && <View style={e.hilo} />}
      <View style={[e.nodo, estado === 'hecho' && e.hecho, actual && e.actual]}>
        {estado === 'hecho' ? (
          <Icono nombre="check" tamano={15} color={app.tinta} grosor="grueso" />
        ) : (
          <Text style={[e.numero, actual && e.numeroActual]}>{n}</Text>
        )}
      </View>
      <View style={e.textos}>
        <Text style={e.titulo}>{titulo}</Text>
        <TextoONodo style={e.texto}>{children}</TextoONodo>
      </View>
    </View>
  );
}

/**
 * The thread's numbers follow from the node's. At 16.5 and 1 wide it runs through the centre of a
 * node 34 across, at 17. It starts 2 below the node and ends 2 above the row's end, leaving equal
 * gaps.
 */
const e = StyleSheet.create({
  fila: { flexDirection: 'row', gap: 14 },
  conSiguiente: { paddingBottom: 22 },
  hilo: {
    position: 'absolute',
    left: 16.5,
    top: 36,
    bottom: 2,
    width: 1,
    backgroundColor: app.linea2,
  },
  nodo: {
    width: 34,
    height: 34,
    flexShrink: 0,
    borderRadius: 17,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: app.s2,
  },
  hecho: { backgroundColor: app.menta },
  actual: { backgroundColor: app.texto },
  numero: { fontFamily: FAMILIA.sansFuerte, fontSize: 14, lineHeight: 18, color: app.texto2 },
  numeroActual: { color: app.tinta },
  textos: { flex: 1, minWidth: 0, paddingTop: 6 },
  titulo: { fontFamily: FAMILIA.sansFuerte, fontSize: 16, lineHeight: 22, color: app.texto },
  texto: {
    marginTop: 2,
    fontFamily: FAMILIA.sans,
    fontSize: 14,
    lineHeight: 20,
    color: app.texto2,
  },
});
