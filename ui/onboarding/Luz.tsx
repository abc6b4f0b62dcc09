/*
 * Layers vector drawings into a tilted beam of light and animates them with loops. Luz decides
 * what may move from three conditions: the processor has come to rest, the screen has focus, and
 * reduced motion is off. Capa wraps a layer that has a still form for reduced motion, while
 * Corrida wraps a light that exists only in motion and is left out otherwise. Everything bright
 * sits in one box of 1400 × 600, so moving or turning that box carries the whole beam along.
 */
import { useIsFocused } from '@react-navigation/native';
import { type ReactNode, useEffect, useState } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { enReposo } from '@/lib/device/enReposo';
import type { Lamina } from '../dibujo/Dibujo';
import { DibujoDeXml } from '../dibujo/DibujoDeXml';
import { Bucle, type bucle } from '../movimiento/Bucle';
import { useMovimientoReducido } from '../movimiento/useMovimientoReducido';
import * as l from './luces';

export interface PropsDeLuz {
  /** Top-left corner of the beam's box of 1400 × 600; the beam crosses its middle at 45°. */
  izquierda?: number;
  arriba?: number;
  /** "paso" is dimmer, for steps with much to read. */
  variante?: 'plena' | 'paso';
  /** The core lights up when it is first shown. */
  enciende?: boolean;
  /** Moves the bright parts along the beam. */
  corrimiento?: number;
  /** A faint far reflection, from the screen's right and top edges. */
  reflejo?: { derecha: number; arriba: number };
  /** Shots of light in place of a slow glint. */
  energia?: boolean;
}

/** The beam of light behind the sign-in and sign-up screens. */
export function Luz({
  izquierda = 0,
  arriba = 0,
  variante = 'plena',
  enciende = false,
  corrimiento = 0,
  reflejo,
  energia = false,
}: PropsDeLuz) {
  // Reduced motion swaps the loops for plain views, whereas losing focus only stops them.
  const reducido = useMovimientoReducido();
  // Stops the loops while another screen is in front. The hook needs a navigator around it, so Luz
  // can't be rendered outside one.
  const enfocada = useIsFocused();
  // Keeps the value from the first render; a later change of enciende neither starts nor cuts off
  // the lighting up.
  const [prende] = useState(enciende);
  // The screen comes first: the light stands still until nothing else needs the processor.
  const [despierta, setDespierta] = useState(false);
  // Goes from false to true once and never back. What enReposo returns serves as the effect's
  // cleanup.
  useEffect(() => enReposo(() => setDespierta(true)), []);

  const plena = variante === 'plena';
  // Shared by the layers that have a still form. The lighting up of the core doesn't use it: that
  // layer runs at once, without waiting for despierta.
  const movimiento = { corre: despierta && enfocada, reducido };
  // Running lights aren't mounted before the rest comes, nor with reduced motion, so they only
  // need the focus to decide whether they run.
  const corridas = despierta && !reducido;
  // Places a drawing in the box's own axes, before the tilt, so adding to x slides it along the
  // beam. With corrimiento 40, en(330, 272) gives left 370 and top 272. The veil and the halo
  // don't use it and stay where they are.
  const en = (x: number, y: number) =>
    ({ position: 'absolute', left: x + corrimiento, top: y }) as const;
  return (
    <View aria-hidden style={e.marco}>
      <Capa
        {...movimiento}
        de={l.VAIVEN}
        quieta={e.inclinada}
        style={[e.caja, { left: izquierda, top: arriba }]}
      >
        <View style={[StyleSheet.absoluteFill, !plena && e.tenue]}>
          <Dibujo de={l.VELO} style={e.cuatroVeces} />
          <Capa {...movimiento} de={l.ALIENTO} quieta={e.media} style={e.halo}>
            <Dibujo de={l.HALO} style={e.cuatroVeces} />
          </Capa>
          <Capa
            corre
            reducido={reducido || !prende}
            de={l.ENCENDER}
            style={StyleSheet.absoluteFill}
          >
            <Dibujo de={plena ? l.NUCLEO_PLENO : l.NUCLEO_DE_PASO} style={en(330, 272)} />
          </Capa>
        </View>
        {plena && (
          <Capa {...movimiento} de={l.FLORECER} quieta={e.florida} style={en(470, 250)}>
            <Dibujo de={l.BLOOM} />
          </Capa>
        )}
        {corridas && energia && (
          <>
            <Corrida corre={enfocada} de={l.CARGAR} dibujo={l.CARGA} style={en(420, 293)} />
            <Corrida
              corre={enfocada}
              de={l.SALIR}
              dibujo={l.SALIDA}
              style={en(470, 250)}
              agrandada
            />
            <Corrida corre={enfocada} de={l.SEGUIR} dibujo={l.ECO} style={en(340, 290)} />
            <Corrida corre={enfocada} de={l.DISPARAR} dibujo={l.PULSO} style={en(170, 270)} />
          </>
        )}
        {corridas && !energia && plena && (
          <Corrida corre={enfocada} de={l.CORRER} dibujo={l.DESTELLO} style={en(470, 292)} />
        )}
      </Capa>
      {reflejo && (
        <Capa
          {...movimiento}
          de={l.ALIENTO_DEL_REFLEJO}
          quieta={e.media}
          style={[e.suelta, { right: reflejo.derecha, top: reflejo.arriba }]}
        >
          <Dibujo de={l.REFLEJO} />
        </Capa>
      )}
    </View>
  );
}

interface PropsDeCapa {
  de: ReturnType<typeof bucle>;
  corre: boolean;
  /** With less motion the layer is drawn as `quieta` says. */
  reducido: boolean;
  /**
   * Used only in place of the loop. A Bucle never gets it, so an opacity or tilt written here has
   * no effect while the layer moves.
   */
  quieta?: ViewStyle;
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
}

/**
 * The two branches are different components, so a change of the motion setting remounts everything
 * inside the layer.
 */
function Capa({ reducido, quieta, style, ...resto }: PropsDeCapa) {
  return reducido ? (
    <View style={[style, quieta]}>{resto.children}</View>
  ) : (
    <Bucle style={style} {...resto} />
  );
}

interface PropsDeCorrida {
  de: ReturnType<typeof bucle>;
  corre: boolean;
  dibujo: Lamina;
  style: ViewStyle;
  agrandada?: boolean;
}

/** A running light. */
function Corrida({ de, corre, dibujo, style, agrandada }: PropsDeCorrida) {
  return (
    <Bucle de={de} corre={corre} style={style}>
      <Dibujo de={dibujo} style={agrandada && e.agrandada} />
    </Bucle>
  );
}

/**
 * The view takes the drawing's own size first, and style may then scale it.
 */
function Dibujo({ de, style }: { de: Lamina; style?: StyleProp<ViewStyle> }) {
  return (
    <View style={[{ width: de.ancho, height: de.alto }, style]}>
      <DibujoDeXml xml={de.xml} ancho={de.ancho} alto={de.alto} />
    </View>
  );
}

/**
 * The frame clips the huge box and lets touches through to the screen. The halo's box is centred
 * on the beam: 180 + 240 / 2 = 300, half of 600. cuatroVeces grows from the top left corner, so a
 * drawing of 350 × 150 would cover 1400 × 600.
 */
const e = StyleSheet.create({
  marco: { ...StyleSheet.absoluteFill, zIndex: 0, overflow: 'hidden', pointerEvents: 'none' },
  caja: { position: 'absolute', width: 1400, height: 600 },
  inclinada: { transform: [{ rotate: '45deg' }] },
  tenue: { opacity: 0.55 },
  halo: { position: 'absolute', top: 180, width: 1400, height: 240 },
  cuatroVeces: { transform: [{ scale: 4 }], transformOrigin: 'left top' },
  media: { opacity: 0.75 },
  florida: { opacity: 0.8 },
  agrandada: { transform: [{ scale: 1.25 }] },
  suelta: { position: 'absolute' },
});
