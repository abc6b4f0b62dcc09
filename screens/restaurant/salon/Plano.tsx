/*
 * Draws the restaurant's tables on a floor that can be panned and scaled, and reports taps and
 * drops to the caller. The first layout measures the window and picks the opening scale. From then
 * on `vista` holds the settled corner and scale, while `esquina` is the animated corner that moves
 * under the finger without rendering. When a drag of the floor ends, its result goes into `vista`,
 * and a layout effect writes it back to `esquina`. Table positions are not kept here: a drop goes
 * out through `alMover`, and the tables are drawn wherever `mesas` puts them.
 */
import { useLayoutEffect, useState } from 'react';
import { Animated, StyleSheet, Text, View } from 'react-native';
import { useEstable } from '@/lib/hooks/useEstable';
import { contar } from '@/lib/utils/texto/contar';
import { Boton, Chico } from '@/ui';
import { app, letra, medidas } from '@/ui/tokens';
import { ESTADOS } from '../colores';
import { PuntoDeColor } from '../piezas';
import {
  escalaParaVerTodo,
  extensionDelPlano,
  mesasFueraDeLaVista,
  type Punto,
  recorrerElPlano,
  soltarMesaEn,
  type Tamano,
} from '../reglas/geometria';
import type { MesaDelPlano } from '../reglas/plano';
import { MesaEnElPlano } from './MesaEnElPlano';
import { ARRASTRABLE, useArrastre } from './useArrastre';

interface Props {
  mesas: MesaDelPlano[];
  elegida: string | undefined;
  alElegir: (id: string) => void;
  alMover: (mesa: MesaDelPlano, destino: Punto) => void;
}

/**
 * Also serves as a step of zero when a drag ends with no movement to apply.
 */
const ESQUINA = { x: 0, y: 0 };
/**
 * Compared by identity to tell whether a layout has arrived, so the state must start with this
 * very object and not a copy of it.
 */
const SIN_MEDIR: Tamano = { ancho: 0, alto: 0 };
/** However flat the plan, a table can be dragged this far down. */
const ALTO_MINIMO = 300;

/** The tables where they stand: the floor is dragged to look around, a table to move it. */
export function Plano({ mesas, elegida, alElegir, alMover }: Props) {
  const [ventana, setVentana] = useState(SIN_MEDIR);
  const [vista, setVista] = useState({ ...ESQUINA, escala: 1 });
  // Follows the finger by itself; `vista` learns of it when the finger lifts.
  const [esquina] = useState(() => new Animated.ValueXY(ESQUINA));
  // Each `setVista` below passes a fresh object, so this runs even when the numbers are unchanged.
  // That is what puts the floor back after a drag the platform took away.
  useLayoutEffect(() => esquina.setValue(vista), [esquina, vista]);

  const { escala } = vista;
  const extension = extensionDelPlano(mesas);
  const paraVerTodo = escalaParaVerTodo(extension, ventana);
  // The scale gets a tolerance, the corner none: 0.555 against a fit of 0.56 still counts as
  // seeing everything, but a floor panned by one point does not.
  const seVeTodo = Math.abs(escala - paraVerTodo) < 0.01 && vista.x === 0 && vista.y === 0;
  const medida = ventana !== SIN_MEDIR;
  const fuera = medida ? mesasFueraDeLaVista(mesas, { ...vista, ...ventana }, escala) : 0;

  const medir = (nueva: Tamano) => {
    // A screen that is covered by another measures nothing.
    if (!nueva.ancho || !nueva.alto) return;
    setVentana(nueva);
    // `medida` is still the value of this render, so it is false for the first measurement only.
    // Later layouts, such as a rotation, update the window but keep the scale and corner in use.
    if (medida) return;
    const justa = escalaParaVerTodo(extension, nueva);
    // Few tables open at full size when fitting them would shrink them much: 3 tables with a fit
    // of 0.6 open at 1, with 0.85 at 0.85, and 5 tables with 0.6 at 0.6.
    setVista({ ...ESQUINA, escala: mesas.length <= 4 && justa < 0.8 ? 1 : justa });
  };
  // `paso` is the whole travel since the touch began, so it is added to the settled `vista` and
  // never to the last position of `esquina`.
  const recorrer = (paso: Punto) => recorrerElPlano(vista, paso, extension, ventana, escala);
  const gestos = useArrastre({
    holgura: 6,
    alMover: (paso) => esquina.setValue(recorrer(paso)),
    alSoltar: (paso) => setVista({ ...recorrer(paso ?? ESQUINA), escala }),
  });
  // Turns finger travel into plan units: at a scale of 0.5, 40 points on the screen are 80 on the
  // plan.
  const enElPlano = useEstable(({ x, y }: Punto) => ({ x: x / escala, y: y / escala }));
  const soltar = useEstable((mesa: MesaDelPlano, paso: Punto) => {
    const destino = soltarMesaEn(
      { ...mesa, x: mesa.x + paso.x, y: mesa.y + paso.y },
      { ...extension, alto: Math.max(ALTO_MINIMO, extension.alto) },
    );
    // A table that ends where it stood is not reported, which spares the caller a pointless save.
    if (destino.x !== mesa.x || destino.y !== mesa.y) alMover(mesa, destino);
  });

  return (
    <>
      <View
        {...gestos}
        testID="plano"
        style={[e.ventana, ARRASTRABLE]}
        onLayout={({ nativeEvent: { layout } }) =>
          medir({ ancho: layout.width, alto: layout.height })
        }
      >
        <Animated.View
          style={[
            e.piso,
            {
              width: extension.ancho,
              height: extension.alto,
              opacity: medida ? 1 : 0,
              transform: [...esquina.getTranslateTransform(), { scale: escala }],
            },
          ]}
        >
          {mesas.map((mesa) => (
            <MesaEnElPlano
              key={mesa.id}
              mesa={mesa}
              elegida={mesa.id === elegida}
              enElPlano={enElPlano}
              alElegir={alElegir}
              alSoltar={soltar}
            />
          ))}
        </Animated.View>
      </View>
      <View style={e.leyenda}>
        {Object.values(ESTADOS).map(({ nombre, color }) => (
          <View key={nombre} style={e.estado}>
            <PuntoDeColor color={color} />
            <Text style={[letra.etiqueta, e.nombreDeEstado]}>{nombre}</Text>
          </View>
        ))}
      </View>
      <View style={e.barra}>
        <Chico numberOfLines={2} style={e.pista}>
          {fuera > 0
            ? `${contar(fuera, 'mesa queda', 'mesas quedan')} fuera de la vista. Arrastra el piso o toca Ver todo.`
            : 'Arrastra el piso para recorrer. Arrastra una mesa para moverla.'}
        </Chico>
        <Boton
          variante="suave"
          tamano="p"
          accessibilityLabel={seVeTodo ? 'Ver de cerca' : 'Ver todo el salón'}
          onPress={() => setVista({ ...ESQUINA, escala: seVeTodo ? 1 : paraVerTodo })}
        >
          {seVeTodo ? 'De cerca' : 'Ver todo'}
        </Boton>
      </View>
    </>
  );
}

/**
 * `piso` scales from its top left corner, so the translation alone decides where that corner lies;
 * scaling from the centre would shift it with every change of scale.
 */
const e = StyleSheet.create({
  ventana: {
    flex: 1,
    minHeight: 120,
    overflow: 'hidden',
    borderRadius: medidas.radioGrupo,
    backgroundColor: app.s1,
  },
  piso: { position: 'absolute', left: 0, top: 0, transformOrigin: 'left top' },
  barra: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  leyenda: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'space-between', gap: 4 },
  estado: { flexDirection: 'row', alignItems: 'center', gap: 4 },
  nombreDeEstado: { fontSize: 11 },
  pista: { flex: 1 },
});
