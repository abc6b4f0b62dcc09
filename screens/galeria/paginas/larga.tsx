/*
 * Renders a very long list of invoice rows through FlatList, which mounts rows in batches around
 * the visible part instead of all at once.
 */
import { FlatList } from 'react-native';
import { Cab, Cuerpo, Fila, Pantalla } from '@/ui';
import type { NombreDeIcono } from '@/ui/iconos/trazos';
import { type ColorDeDisco, DISCO } from '@/ui/tokens';

const COLORES = Object.keys(DISCO) as ColorDeDisco[];
/**
 * Rows take icons by remainder, so row index 5 gets 5 % 4 = 1, 'check'; colours cycle the same way
 * over their own length.
 */
const ICONOS: NombreDeIcono[] = ['documento', 'check', 'buscar', 'info'];
/**
 * Plain indexes; each row's text is worked out when it is drawn. Index 2 becomes 'Factura 3' with
 * $14.70, and index 0 costs $0.00. Being unique, they also serve as keys through `String`.
 */
const FILAS = Array.from({ length: 2000 }, (_, i) => i);

/** Two thousand rows, to feel the scrolling. */
export default function Larga() {
  return (
    <Pantalla>
      <Cuerpo fijo style={{ paddingBottom: 0 }}>
        <Cab titulo="2,000 filas" alVolver={() => window.location.assign('?galeria=')} />
        <FlatList
          data={FILAS}
          keyExtractor={String}
          showsVerticalScrollIndicator={false}
          renderItem={({ item: i }) => (
            <Fila
              icono={ICONOS[i % ICONOS.length]}
              color={COLORES[i % COLORES.length]}
              titulo={`Factura ${i + 1}`}
              detalle="Ferretería El Águila"
              monto={`$${(i * 7.35).toFixed(2)}`}
              estado={{ tono: 'ok', texto: 'Aceptado' }}
              onPress={() => {}}
            />
          )}
        />
      </Cuerpo>
    </Pantalla>
  );
}
