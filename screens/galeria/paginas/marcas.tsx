/*
 * Shows discs, avatars, states, pills and icons side by side in their colours, sizes and tones.
 * The colours and icons are not listed by hand: they come from the keys of the design tables, so
 * an entry added to either table turns up here without an edit. The other samples are fixed
 * literals, and the page holds no state.
 */
import { View } from 'react-native';
import { Av, CodigoDte, Disco, Estado, EtqPlan, Icono, Pastilla, Vivo } from '@/ui';
import { type NombreDeIcono, TRAZOS } from '@/ui/iconos/trazos';
import { type ColorDeDisco, DISCO } from '@/ui/tokens';
import { Hoja, Muestra } from '../Muestra';

/**
 * Object.keys is typed as string[], so the cast brings back the union of colour names. The order
 * is that in which the keys were written in DISCO.
 */
const COLORES = Object.keys(DISCO) as ColorDeDisco[];
/**
 * Used twice below: as a source of varied icons for the discs, and in full for the last sample.
 */
const ICONOS = Object.keys(TRAZOS) as NombreDeIcono[];

export default function Marcas() {
  // The discs pair each colour with an icon by position, starting five in: colour 0 takes
  // ICONOS[5], colour 1 takes ICONOS[6]. So ICONOS has to hold at least five names more than
  // COLORES, as an index past the end gives undefined. The avatar names double as React keys and
  // must stay distinct within their array. Each icon sits in a View whose testID is built from its
  // name, which lets a test find one icon.
  return (
    <Hoja titulo="Marcas">
      <Muestra de="Discos" enFila>
        {COLORES.map((color, i) => (
          <Disco key={color} color={color} icono={ICONOS[i + 5]} />
        ))}
        <Disco color="azul" icono="check" apagado />
      </Muestra>
      <Muestra de="Tamaños" enFila>
        <Disco tamano="xs" icono="check" grosor="grueso" />
        <Disco tamano="p" icono="buscar" color="azul" />
        <Disco tamano="m" icono="buscar" color="violeta" />
        <Disco tamano="g" icono="buscar" color="naranja" />
      </Muestra>
      <Muestra de="Avatares" enFila>
        {['Rosa Elena Martínez', 'José Luis Pérez', 'Agua Dulce', 'Taller', '🌮 Taquería', ''].map(
          (nombre) => (
            <Av key={nombre} nombre={nombre} />
          ),
        )}
        <Av nombre="Consumidor final" tamano="p" />
        <Av nombre="Carlos Rivas" tamano="g" />
        <Av nombre="Marta Díaz" tamano="xl" />
      </Muestra>
      <Muestra de="Estados" enFila>
        <Estado tono="ok">Aceptado</Estado>
        <Estado tono="espera">En espera</Estado>
        <Estado tono="mal">Rechazado</Estado>
        <Estado>Anulado</Estado>
        <Estado tono="info">Firmado</Estado>
        <Estado tono="ok" vivo>
          En turno
        </Estado>
        <Estado vivo>Sin señal</Estado>
      </Muestra>
      <Muestra de="Pastillas" enFila>
        <Pastilla tono="ok" icono="check">
          Activa
        </Pastilla>
        <Pastilla tono="espera" vivo>
          Esperando el pago…
        </Pastilla>
        <Pastilla tono="mal">Vencida</Pastilla>
        <Pastilla tono="info">Gran contribuyente</Pastilla>
        <Pastilla alto={32}>12</Pastilla>
        <CodigoDte>01</CodigoDte>
        <CodigoDte>GRAV</CodigoDte>
        <EtqPlan>Fuera</EtqPlan>
        <EtqPlan candado>Plan</EtqPlan>
        <Vivo />
      </Muestra>
      <Muestra de="Iconos" enFila>
        {ICONOS.map((nombre) => (
          <View key={nombre} testID={`icono-${nombre}`}>
            <Icono nombre={nombre} tamano={28} />
          </View>
        ))}
      </Muestra>
    </Hoja>
  );
}
