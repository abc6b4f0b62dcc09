/*
 * Draws the photo over a coloured plate, and the plate's icon when there is no photo or it fails
 * to load. The plate is worked out in both cases, since its colour also lies behind the photo.
 */
import { useState } from 'react';
import { Image, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { Icono } from '@/ui';
import { platoDe } from './platoDe';

interface Props {
  foto: string | null | undefined;
  /** What the plate stands for while there is no photo, or it doesn't load. */
  nombre: string;
  esServicio: boolean;
  tamanoIcono?: number;
  style?: StyleProp<ViewStyle>;
}

/** A product's picture; it fills its box. */
export function FotoDeProducto({ foto, nombre, esServicio, tamanoIcono = 40, style }: Props) {
  // Holds the address that failed, not a yes or no, so another photo in the same box gets its own
  // try.
  const [rota, setRota] = useState<string | null>(null);
  const plato = platoDe(nombre, esServicio);
  return (
    <View style={[e.caja, { backgroundColor: plato.fondo }, style]}>
      {foto && foto !== rota ? (
        <Image
          source={{ uri: foto }}
          resizeMode="cover"
          fadeDuration={150}
          onError={() => setRota(foto)}
          style={StyleSheet.absoluteFill}
        />
      ) : (
        <Icono nombre={plato.icono} tamano={tamanoIcono} color={plato.tinta} grosor="fino" />
      )}
    </View>
  );
}

const e = StyleSheet.create({
  caja: { alignItems: 'center', justifyContent: 'center', overflow: 'hidden' },
});
