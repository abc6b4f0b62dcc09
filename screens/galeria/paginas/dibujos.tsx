/*
 * Draws the icons and illustrations of the main kit with their names underneath, taking both lists
 * from the registries that define them, so an added drawing shows up here by itself.
 */
import { View } from 'react-native';
import { Chico, Icono, Ilustracion } from '@/ui';
import { type NombreDeIcono, TRAZOS } from '@/ui/iconos/trazos';
import { ILUSTRACIONES, type NombreDeIlustracion } from '@/ui/ilustraciones/ilustraciones';
import { Hoja, Muestra } from '../Muestra';

/**
 * Computed once at load, in the order the registry declares its keys. `Object.keys` is typed as
 * plain strings, hence the cast back to the name type.
 */
const ICONOS = Object.keys(TRAZOS) as NombreDeIcono[];
const LAMINAS = Object.keys(ILUSTRACIONES) as NombreDeIlustracion[];

/** Every drawing of the main kit, by name. */
export default function Dibujos() {
  // An icon appears at 13 with the thick stroke, then at 20 and 44, to compare it small and large.
  // Names are object keys, therefore unique, and can serve as React keys. The headings count the
  // same lists that are drawn.
  return (
    <Hoja titulo="Dibujos">
      <Muestra de={`${ICONOS.length} iconos`} enFila>
        {ICONOS.map((nombre) => (
          <View key={nombre} style={{ width: 115, gap: 6, paddingVertical: 6 }}>
            <View style={{ flexDirection: 'row', alignItems: 'center', gap: 8 }}>
              <Icono nombre={nombre} tamano={13} grosor="grueso" />
              <Icono nombre={nombre} tamano={20} />
              <Icono nombre={nombre} tamano={44} />
            </View>
            <Chico>{nombre}</Chico>
          </View>
        ))}
      </Muestra>
      <Muestra de={`${LAMINAS.length} láminas`} enFila>
        {LAMINAS.map((nombre) => (
          <View key={nombre}>
            <Ilustracion nombre={nombre} ancho={174} />
            <Chico>{nombre}</Chico>
          </View>
        ))}
      </Muestra>
    </Hoja>
  );
}
