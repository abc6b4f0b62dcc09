import { StyleSheet, Text, View } from 'react-native';
import { Carta, Dato as Linea } from '@/ui';
import { letra } from '@/ui/tokens';
import { CabezaDeTarjeta, type Edicion } from './CabezaDeTarjeta';
import type { Dato } from './datosPorRevisar';

interface Props {
  titulo: string;
  datos?: readonly Dato[];
  edicion?: Edicion;
  /** What the part is about, over its data. */
  nombre?: string;
  detalle?: string;
}

/** A part of the document, to be looked at once more. */
export function TarjetaDeDatos({ titulo, datos = [], edicion, nombre, detalle }: Props) {
  return (
    <Carta>
      <CabezaDeTarjeta titulo={titulo} edicion={edicion} />
      {!!nombre && <Text style={letra.filaTitulo}>{nombre}</Text>}
      {!!detalle && <Text style={letra.filaDetalle}>{detalle}</Text>}
      {!!nombre && datos.length > 0 && <View style={e.trasElNombre} />}
      <View style={datos.length > 0 && e.datos}>
        {datos.map(([etiqueta, valor], i) => (
          <Linea
            key={etiqueta}
            enLinea={valor.length <= EN_UN_RENGLON}
            etiqueta={etiqueta}
            primero={i === 0 && !nombre}
          >
            {valor}
          </Linea>
        ))}
      </View>
    </Carta>
  );
}

/** What is longer stands below its label. */
const EN_UN_RENGLON = 32;

const e = StyleSheet.create({
  trasElNombre: { height: 13 },
  // The last line brings a space below it, as if another one followed.
  datos: { marginBottom: -8 },
});
