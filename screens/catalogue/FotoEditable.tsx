/*
 * Shows the product's picture with a favourite star and a button to change it. The button asks for
 * a source, `elegir` gets the image from it, and the result goes to the form through `alCambiar`;
 * nothing is saved from here.
 */
import { Pressable, StyleSheet, View } from 'react-native';
import { avisarPaginaVieja } from '@/lib/actualizacion/avisarPaginaVieja';
import { elegirImagen, type FuenteDeImagen } from '@/lib/device/elegirImagen';
import { showAlert } from '@/lib/device/showAlert';
import { FotoDeProducto } from '@/screens/comunes/FotoDeProducto';
import { Boton, Icono } from '@/ui';
import { alrededor } from '@/ui/controles/alrededor';
import { app } from '@/ui/tokens';
import type { FormularioDeProducto } from './reglas/formularioDeProducto';

interface Props {
  datos: FormularioDeProducto;
  /** Of a stored product, while its name field is empty. */
  nombreGuardado?: string;
  alCambiar: (cambios: Partial<FormularioDeProducto>) => void;
}

/**
 * The picture takes the typed name, then the stored one, then 'producto'; `||` also skips an empty
 * text, so clearing the field falls back.
 */
export function FotoEditable({ datos, nombreGuardado, alCambiar }: Props) {
  const { foto, nombre, tipo, favorito } = datos;
  // Changes the form just when an image was chosen. A missing permission is explained, and any
  // other state leaves the picture as it was without a message.
  const elegir = async (fuente: FuenteDeImagen) => {
    // The alert buttons don't wait for this promise, so a failure has to be caught here or it
    // would end as an unhandled rejection.
    try {
      const imagen = await elegirImagen(fuente);
      if (imagen.estado === 'elegida') alCambiar({ foto: imagen.direccion });
      if (imagen.estado === 'sinPermiso')
        showAlert(
          'Permiso requerido',
          'Para tomar la foto, permite el uso de la cámara en los ajustes del teléfono.',
        );
    } catch (fallo) {
      console.warn('No se eligió la imagen:', fallo);
      // `avisarPaginaVieja` sees the failure first; the general message appears if it returns
      // false, so the user doesn't get two.
      if (!avisarPaginaVieja(fallo)) showAlert('No pudimos abrir esa imagen', 'Prueba con otra.');
    }
  };
  const preguntar = () =>
    showAlert('Imagen', '¿Cómo quieres agregar la imagen?', [
      { text: 'Cámara', onPress: () => elegir('camara') },
      { text: 'Galería', onPress: () => elegir('galeria') },
      { text: 'Cancelar', style: 'cancel' },
    ]);
  return (
    <View style={e.marco}>
      <FotoDeProducto
        foto={foto}
        nombre={nombre || nombreGuardado || 'producto'}
        esServicio={tipo === 'S'}
        tamanoIcono={84}
        style={StyleSheet.absoluteFill}
      />
      <Pressable
        accessibilityRole="switch"
        aria-checked={favorito}
        accessibilityLabel="Favorito: aparece primero en Punto de Venta"
        {...alrededor(8)}
        onPress={() => alCambiar({ favorito: !favorito })}
        style={e.estrella}
      >
        <Icono
          nombre="estrella"
          tamano={20}
          color={favorito ? app.ambar : app.texto}
          relleno={favorito ? app.ambar : undefined}
        />
      </Pressable>
      <Boton tamano="p" variante="suave" icono="camara" onPress={preguntar} style={e.cambiar}>
        Cambiar imagen
      </Boton>
    </View>
  );
}

/**
 * `overflow: 'hidden'` cuts the picture to the rounded frame, and the star and the button are
 * placed absolutely so that they lie over it.
 */
const e = StyleSheet.create({
  marco: { height: 188, marginTop: 16, borderRadius: 24, overflow: 'hidden' },
  estrella: {
    position: 'absolute',
    top: 12,
    left: 12,
    width: 40,
    height: 40,
    borderRadius: 20,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: 'rgba(18,18,18,0.62)',
  },
  cambiar: { position: 'absolute', right: 12, bottom: 12 },
});
