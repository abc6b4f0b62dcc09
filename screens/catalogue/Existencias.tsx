/*
 * Shows the stock of a product with a counter and quick buttons that add a whole batch. Both
 * report through `alCambiar`, and the owner holds the number.
 */
import { StyleSheet, View } from 'react-native';
import { Chico, Chip, Chips, Contador, Fila, Grupo } from '@/ui';
import { app } from '@/ui/tokens';

interface Props {
  nombre: string;
  existencias: number;
  /**
   * Receives the new total, not the amount added.
   */
  alCambiar: (existencias: number) => void;
}

const LOTES = [6, 12, 24];

/**
 * Batches are added to the number on screen, not to the stored one: with -3 stored, the counter
 * shows 0 and '+6' gives 6, not 3.
 */
export function Existencias({ nombre, existencias, alCambiar }: Props) {
  // More may have been sold than was counted; the shelf holds none then.
  const mostradas = Math.max(0, existencias);
  return (
    <Grupo sinRayas style={e.grupo}>
      <Fila
        titulo="En stock"
        detalle={
          mostradas > 0 ? 'Se descuenta solo en cada venta' : 'Con 0 no se vende en Punto de Venta'
        }
        detalleLibre
        derecha={
          <Contador valor={mostradas} alCambiar={alCambiar} etiqueta={nombre} fondo={app.s3} />
        }
      />
      <View style={e.reponer}>
        <Chico>Reponer</Chico>
        <Chips libre etiqueta="Reponer">
          {LOTES.map((lote) => (
            <Chip key={lote} onPress={() => alCambiar(mostradas + lote)}>{`+${lote}`}</Chip>
          ))}
        </Chips>
      </View>
    </Grupo>
  );
}

const e = StyleSheet.create({
  grupo: { marginTop: 14 },
  reponer: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: 12,
    paddingHorizontal: 16,
    paddingBottom: 14,
  },
});
