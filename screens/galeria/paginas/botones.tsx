/*
 * Shows the main button in its variants, sizes and states, along with the paired layout and the
 * create button. Many of them share one counter, printed in the first heading, which reveals
 * whether a press got through. Disabled and loading buttons are given the same counter on purpose,
 * since a count that stays still shows that they ignore presses.
 */
import { useState } from 'react';
import { Boton, BotonCrear, DosBotones, Mitad } from '@/ui';
import { Hoja, Muestra } from '../Muestra';

export default function Botones() {
  const [veces, setVeces] = useState(0);
  // Goes from false to true at the first press of Emitir and nothing on the page sets it back, so
  // the loading look stays until the page is mounted again.
  const [cargando, setCargando] = useState(false);
  // The updater form adds to the latest count, so two presses handled before a redraw give 2 and
  // not 1.
  const contar = () => setVeces((n) => n + 1);
  // The buttons under sizes and in the pair have no handler, so pressing them leaves the count
  // alone.
  return (
    <Hoja titulo="Botones">
      <Muestra de={`Variantes · ${veces} toques`}>
        <Boton onPress={contar} testID="primario">
          Seguir
        </Boton>
        <Boton variante="verde" cifra="$1,250.00" onPress={contar}>
          Cobrar
        </Boton>
        <Boton variante="suave" icono="compartir" onPress={contar}>
          Compartir
        </Boton>
        <Boton variante="contorno" icono="mas" onPress={contar}>
          Agregar producto
        </Boton>
        <Boton variante="contorno" punteado onPress={contar}>
          Otra forma de pago
        </Boton>
        <Boton variante="peligro" icono="basura" onPress={contar}>
          Eliminar
        </Boton>
        <Boton variante="ambar" onPress={contar}>
          Declarar contingencia
        </Boton>
        <Boton variante="texto" onPress={contar}>
          Ahora no
        </Boton>
      </Muestra>
      <Muestra de="Apagado y cargando">
        <Boton apagado onPress={contar} testID="apagado">
          Seguir
        </Boton>
        <Boton
          variante="verde"
          cargando={cargando}
          testID="emitir"
          onPress={() => {
            // Counted before loading starts, so a second press that still got through would show
            // as 2 in the heading.
            contar();
            // Both updates belong to the same press and are drawn together, so the new count and
            // the loading state appear at once.
            setCargando(true);
          }}
        >
          Emitir
        </Boton>
        <Boton cargando onPress={contar} testID="cargando">
          Seguir
        </Boton>
      </Muestra>
      <Muestra de="Tamaños" enFila>
        <Boton tamano="m" ancho="auto">
          Mediano
        </Boton>
        <Boton tamano="p" variante="suave">
          Chico
        </Boton>
        <Boton tamano="p" icono="mas">
          Nuevo
        </Boton>
      </Muestra>
      <Muestra de="Dos botones">
        <DosBotones>
          <Mitad>
            <Boton variante="suave">Cancelar</Boton>
          </Mitad>
          <Mitad>
            <Boton variante="verde">Emitir y enviar</Boton>
          </Mitad>
        </DosBotones>
      </Muestra>
      <Muestra de="Crear factura">
        <BotonCrear onPress={contar} />
        <BotonCrear onPress={contar} apagado />
      </Muestra>
    </Hoja>
  );
}
