/*
 * Looks a picture up by its name and passes it to `Dibujo` with the width, description and style
 * as they came.
 */
import type { StyleProp, ViewStyle } from 'react-native';
import { Dibujo } from '../dibujo/Dibujo';
import { ILUSTRACIONES, type NombreDeIlustracion } from './ilustraciones';

interface Props {
  nombre: NombreDeIlustracion;
  ancho: number;
  descripcion?: string;
  style?: StyleProp<ViewStyle>;
}

export function Ilustracion({ nombre, ...resto }: Props) {
  return <Dibujo lamina={ILUSTRACIONES[nombre]} {...resto} />;
}
