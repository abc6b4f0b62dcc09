import type { StyleProp, ViewStyle } from 'react-native';
import { Bucle, bucle } from '../movimiento/Bucle';

/** A full turn in so many milliseconds; make it outside the component. */
export const vuelta = (ms: number) =>
  bucle({
    ms,
    rotate: [
      [0, 0],
      [1, 360],
    ],
  });

interface Props {
  de: ReturnType<typeof vuelta>;
  corre?: boolean;
  tamano: number;
  grosor: number;
  color: string;
  /** Of the other three quarters. */
  pista: string;
  style?: StyleProp<ViewStyle>;
}

/** A turning ring with a bright quarter. */
export function Aro({ de, corre, tamano, grosor, color, pista, style }: Props) {
  return (
    <Bucle
      de={de}
      corre={corre}
      style={[
        {
          width: tamano,
          height: tamano,
          borderRadius: tamano / 2,
          borderWidth: grosor,
          borderColor: pista,
          borderTopColor: color,
        },
        style,
      ]}
    />
  );
}
