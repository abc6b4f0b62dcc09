/*
 * Looks a picture up by its key in ILUSTRACIONES and gives it to Dibujo along with the remaining
 * props.
 */
import type { StyleProp, ViewStyle } from 'react-native';
import { Dibujo } from '../dibujo/Dibujo';
import { ILUSTRACIONES } from './ilustraciones';

interface Props {
  nombre: keyof typeof ILUSTRACIONES;
  ancho: number;
  descripcion: string;
  style?: StyleProp<ViewStyle>;
}

export function Ilustracion({ nombre, ...resto }: Props) {
  return <Dibujo lamina={ILUSTRACIONES[nombre]} {...resto} />;
}
