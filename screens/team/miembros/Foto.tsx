import { Image, Pressable, StyleSheet } from 'react-native';
import { elegirImagen, type FuenteDeImagen } from '@/lib/device/elegirImagen';
import { showAlert } from '@/lib/device/showAlert';
import { useAccion } from '@/lib/hooks/useAccion';
import { Av, Chico, Redondo } from '@/ui';
import { app } from '@/ui/tokens';

/** A member in a row: their photo, else their initials. */
export function Retrato({
  foto,
  nombre,
  deBaja,
}: {
  foto?: string | null;
  nombre: string;
  deBaja?: boolean;
}) {
  const apagado = deBaja && e.deBaja;
  return foto ? (
    <Image source={{ uri: foto }} style={[e.chica, apagado]} />
  ) : (
    <Av nombre={nombre} style={apagado} />
  );
}

export function FotoDelMiembro({
  foto,
  alElegir,
}: {
  foto: string | null;
  alElegir: (direccion: string) => void;
}) {
  const { hacer } = useAccion((fuente: FuenteDeImagen) => elegirImagen(fuente, [1, 1]), {
    alTerminar: (imagen) => imagen.estado === 'elegida' && alElegir(imagen.direccion),
    alFallar: () => showAlert('No pudimos abrir esa imagen', 'Prueba con otra.'),
  });
  const preguntar = () =>
    showAlert('Foto de empleado', '¿Cómo quieres agregar la foto?', [
      { text: 'Cámara', onPress: () => hacer('camara') },
      { text: 'Galería', onPress: () => hacer('galeria') },
      { text: 'Cancelar', style: 'cancel' },
    ]);
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={foto ? 'Cambiar la foto' : 'Agregar una foto'}
      onPress={preguntar}
      style={e.boton}
    >
      {foto ? (
        <Image source={{ uri: foto }} style={e.grande} />
      ) : (
        <Redondo icono="camara" tamano={80} tamanoIcono={28} color={app.texto2} fondo={app.s3} />
      )}
      <Chico>{`Toca para ${foto ? 'cambiar' : 'agregar'} la foto`}</Chico>
    </Pressable>
  );
}

const e = StyleSheet.create({
  chica: { width: 40, height: 40, borderRadius: 20 },
  grande: { width: 80, height: 80, borderRadius: 40 },
  deBaja: { opacity: 0.45 },
  boton: { alignSelf: 'center', alignItems: 'center', gap: 8, marginVertical: 16 },
});
