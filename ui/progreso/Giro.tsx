import { Bucle, bucle } from '../movimiento/Bucle';
import { useMovimientoReducido } from '../movimiento/useMovimientoReducido';
import { app } from '../tokens';

const VUELTA = bucle({
  ms: 800,
  rotate: [
    [0, 0],
    [1, 360],
  ],
});

/** The small turning ring: something loads. Who holds it says what. */
export function Giro({ tamano = 14, color = app.menta }: { tamano?: number; color?: string }) {
  const reducido = useMovimientoReducido();
  return (
    <Bucle
      de={VUELTA}
      corre={!reducido}
      style={{
        width: tamano,
        height: tamano,
        borderRadius: tamano / 2,
        borderWidth: 2,
        borderColor: 'rgba(75,227,138,0.25)',
        borderTopColor: color,
      }}
    />
  );
}
