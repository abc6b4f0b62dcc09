/*
 * Draws the row of buttons that decides where the next dish goes. It keeps no state: the choice
 * lives in `orden`, and a press hands the new one back through `elegir`. Because the table screen
 * and the menu sheet draw this row from the same `orden`, a choice made in one shows in the other.
 */
import { Pressable, StyleSheet, Text } from 'react-native';
import { Chips } from '@/ui';
import { botonElegido } from '@/ui/marco/botonElegido';
import { app, letra, medidas } from '@/ui/tokens';
import { colorDeCuenta } from '../colores';
import type { Cuenta } from '../reglas/filas';
import { personas } from '../reglas/textos';
import type { Orden } from './useOrden';

interface PropsDeDestino {
  nombre: string;
  pie?: string;
  /** The colour it is lit in. */
  luz?: string | false;
  apagado?: boolean;
  onPress: () => void;
}

/**
 * `luz` says two things at once: any truthy value marks the button as chosen, and the string
 * itself colours the border and the lower text.
 */
function Destino({ nombre, pie, luz, apagado, onPress }: PropsDeDestino) {
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={pie ? `${nombre}, ${pie}` : nombre}
      {...botonElegido(!!luz)}
      disabled={apagado}
      onPress={onPress}
      style={[e.destino, !!luz && { borderColor: luz }, apagado && e.apagado]}
    >
      <Text numberOfLines={1} style={[letra.filaTitulo, !luz && e.tenue]}>
        {nombre}
      </Text>
      {!!pie && <Text style={[letra.etiqueta, !!luz && { color: luz }]}>{pie}</Text>}
    </Pressable>
  );
}

/** Whom the next dish is for: one account, all that still order, or a new one. */
export function Destinos({ cuentas, orden }: { cuentas: readonly Cuenta[]; orden: Orden }) {
  const { destino, elegir, pedirCuenta } = orden;
  // Sharing is offered only from two receivers on, since with one it would equal ordering for that
  // account. An invoiced account stays visible but disabled.
  const reciben = orden.veredicto.reciben.length;
  // The last button wraps `pedirCuenta` so that the press event does not reach it as an argument.
  return (
    <Chips etiqueta="A quién va">
      {cuentas.map(({ id, nombre, dteId, personas: cuantas }) => (
        <Destino
          key={id}
          nombre={nombre}
          pie={dteId ? 'ya facturada' : personas(cuantas)}
          luz={destino?.tipo === 'cuenta' && destino.id === id && colorDeCuenta(cuentas, id)}
          apagado={!!dteId}
          onPress={() => elegir({ tipo: 'cuenta', id })}
        />
      ))}
      {reciben > 1 && (
        <Destino
          nombre="Compartir"
          pie={`entre ${reciben}`}
          luz={destino?.tipo === 'compartir' && app.azul}
          onPress={() => elegir({ tipo: 'compartir' })}
        />
      )}
      <Destino nombre="+ cuenta" onPress={() => pedirCuenta()} />
    </Chips>
  );
}

const e = StyleSheet.create({
  destino: {
    height: 56,
    maxWidth: 180,
    justifyContent: 'center',
    paddingHorizontal: 12,
    borderRadius: medidas.radioCampo,
    borderWidth: 1.5,
    borderColor: app.linea,
    backgroundColor: app.s1,
  },
  apagado: { opacity: 0.45 },
  tenue: { color: app.texto2 },
});
