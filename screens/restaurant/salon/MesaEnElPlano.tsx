/*
 * Draws one table on the plan and lets a finger select it or drag it. During a drag the shift
 * lives in an Animated value laid over the table's own x and y, which stay as they were. On
 * release the shift is dropped and the parent is told how far the table went, so the new place
 * must come back through `mesa`.
 */
import { memo, useState } from 'react';
import { Animated, Pressable, StyleSheet, Text } from 'react-native';
import { contar } from '@/lib/utils/texto/contar';
import { FAMILIA } from '@/ui/familia';
import { botonElegido } from '@/ui/marco/botonElegido';
import { app } from '@/ui/tokens';
import { ESTADOS } from '../colores';
import type { Punto } from '../reglas/geometria';
import type { MesaDelPlano } from '../reglas/plano';
import { tituloDeMesa } from '../reglas/textos';
import { ARRASTRABLE, useArrastre } from './useArrastre';

interface Props {
  mesa: MesaDelPlano;
  elegida: boolean;
  /** From points of the screen to units of the plan, at the present zoom. */
  enElPlano: (paso: Punto) => Punto;
  alElegir: (id: string) => void;
  /**
   * Receives the distance moved, in units of the plan, and not the final position.
   */
  alSoltar: (mesa: MesaDelPlano, paso: Punto) => void;
}

/**
 * Open accounts win over the state; without them, a reserved or cleaning table shows its state and
 * the others their capacity.
 */
function pieDe({ cuentasAbiertas, estado, capacidad }: MesaDelPlano): string {
  if (cuentasAbiertas > 0) return contar(cuentasAbiertas, 'cuenta', 'cuentas');
  return estado === 'reservada' || estado === 'limpieza' ? estado : `${capacidad} lugares`;
}

/**
 * The memo only helps while the parent passes the same functions between renders. The callbacks
 * receive the id or the table, so one function can serve every table.
 */
export const MesaEnElPlano = memo(function MesaEnElPlano(props: Props) {
  const { mesa, elegida, enElPlano, alElegir, alSoltar } = props;
  const { id, numero, x, y, ancho, alto, estado } = mesa;
  // The finger moves this value, not the state: nothing else is drawn again meanwhile.
  const [corrida, setCorrida] = useState<Animated.ValueXY | null>(null);
  const gestos = useArrastre({
    alInstante: true,
    holgura: 4,
    alTomar: () => alElegir(id),
    // The first move creates the value and renders once to attach it; later moves only set it.
    // Each step replaces the shift instead of adding to it, so it has to be measured from where
    // the drag began.
    alMover: (paso) =>
      corrida
        ? corrida.setValue(enElPlano(paso))
        : setCorrida(new Animated.ValueXY(enElPlano(paso))),
    // Clearing the shift puts the table back on its x and y. Without a final step nothing is
    // reported, and it simply stays there.
    alSoltar: (paso) => {
      setCorrida(null);
      if (paso) alSoltar(mesa, enElPlano(paso));
    },
  });
  const { color } = ESTADOS[estado];
  // A free table has a thinner border and its number in the plain text color, unless it is
  // selected, which thickens the border.
  const libre = estado === 'libre';
  const pie = pieDe(mesa);
  return (
    <Animated.View
      {...gestos}
      style={[
        e.sitio,
        { left: x, top: y, width: ancho, height: alto },
        corrida && [e.enElAire, { transform: corrida.getTranslateTransform() }],
      ]}
    >
      {/* For the keyboard and the screen reader; a finger is taken by the drag around it. */}
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={`${tituloDeMesa(numero)}, ${pie}`}
        {...botonElegido(elegida)}
        onPress={() => alElegir(id)}
        style={[
          e.cara,
          ARRASTRABLE,
          {
            borderRadius: mesa.forma === 'round' ? '50%' : 18,
            borderColor: elegida ? app.texto : color,
            borderWidth: elegida || !libre ? 2 : 1,
          },
        ]}
      >
        <Text
          numberOfLines={1}
          style={[
            e.numero,
            {
              color: libre ? app.texto : color,
              fontSize: numero.length > 2 ? 16 : ancho > 100 ? 28 : 22,
            },
          ]}
        >
          {numero}
        </Text>
        <Text numberOfLines={1} style={[e.pie, { color }]}>
          {pie}
        </Text>
      </Pressable>
    </Animated.View>
  );
});

const e = StyleSheet.create({
  sitio: { position: 'absolute' },
  enElAire: { zIndex: 1, opacity: 0.9 },
  cara: {
    flex: 1,
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: 4,
    backgroundColor: app.s2,
  },
  numero: { fontFamily: FAMILIA.sansFuerte, maxWidth: '100%' },
  pie: { fontFamily: FAMILIA.sansMedia, fontSize: 11, lineHeight: 14 },
});
