/*
 * Lets a person replace a logo or an avatar from the camera or the gallery. A touch asks for the
 * source; the picked image is then prepared, uploaded, saved through the profile store and only at
 * the end told to the caller. `CLASES` holds what differs between the two kinds, so the steps are
 * written once. The component keeps just the image under way; the stored one comes back through
 * `imageUrl`.
 */
import { useState } from 'react';
import { ActivityIndicator, Image, Pressable, StyleSheet, Text, View } from 'react-native';
import { PaginaVieja } from '@/lib/actualizacion/PaginaVieja';
import { subirImagen } from '@/lib/api/subirImagen';
import { elegirImagen, type FuenteDeImagen } from '@/lib/device/elegirImagen';
import { showAlert } from '@/lib/device/showAlert';
import { useAccion } from '@/lib/hooks/useAccion';
import { useProfileStore } from '@/stores/useProfileStore';
import { Icono } from '@/ui/iconos/Icono';
import { borderRadius, colors, typography } from '@/ui/older/tokens';
import { prepararImagen } from './prepararImagen';

/**
 * `guardada` and `guardar` read the store at the moment of the call, so the check after saving
 * sees the new state and not that of an earlier render.
 */
const CLASES = {
  logo: {
    recorte: [4, 3],
    carpeta: 'logos',
    icono: 'imagen',
    invitacion: 'Agregar logo',
    cambiar: 'Cambiar logo',
    listo: 'El logo de tu empresa se actualizó correctamente',
    guardada: () => useProfileStore.getState().company?.logo_url,
    guardar: (logo_url: string) => useProfileStore.getState().updateCompany({ logo_url }),
  },
  avatar: {
    recorte: [1, 1],
    carpeta: 'avatars',
    icono: 'persona',
    invitacion: 'Agregar foto',
    cambiar: 'Cambiar foto',
    listo: 'Tu foto de perfil se actualizó correctamente',
    guardada: () => useProfileStore.getState().profile?.avatar_url,
    guardar: (avatar_url: string) => useProfileStore.getState().updateProfile({ avatar_url }),
  },
} as const;

interface Props {
  imageUrl: string | null;
  /** Gets the stored picture's address; before there is a company, that of a file yet to upload. */
  onImageSelected?: (direccion: string) => void;
  type: keyof typeof CLASES;
  /**
   * Counts for a logo only; an avatar is filed under the id of the profile in the store.
   */
  companyId?: string;
  /** Side of the square, in points. */
  lado?: number;
  /** Only shows the picture. */
  apagado?: boolean;
}

/** The company's logo or a person's photo: touched, picked, made small, uploaded and stored. */
export function ProfileImagePicker({
  imageUrl,
  onImageSelected,
  type,
  companyId,
  lado = 120,
  apagado = false,
}: Props) {
  const clase = CLASES[type];
  // Shows while it is on its way; a picture that was refused does not stay as if it were stored.
  const [elegida, setElegida] = useState<string | null>(null);
  // Half the side makes a circle: 120 gives 60. The image inside takes 2 less, the width of the
  // border.
  const radio = type === 'avatar' ? lado / 2 : borderRadius.lg;

  async function subir(direccion: string) {
    const { uri, bytes, excedida } = await prepararImagen(direccion);
    const dueno = type === 'logo' ? companyId : useProfileStore.getState().profile?.id;
    if (!dueno) {
      // Before the company exists there is no folder to upload to, so the caller gets the prepared
      // file's address and has to keep it.
      if (type === 'logo') return onImageSelected?.(uri);
      throw new Error('ID no disponible');
    }
    // An image still too heavy ends here with its weight, and nothing is uploaded: 716800 bytes
    // are told as 700 KB.
    if (excedida)
      return showAlert(
        'No pudimos achicar esa imagen',
        `Aun reducida pesa ${Math.round(bytes / 1024)} KB. Prueba con el logo recortado, sin el fondo.`,
      );
    const publica = await subirImagen('profile-images', `${clase.carpeta}/${dueno}`, uri);
    await clase.guardar(publica);
    // Saving is judged by what the store holds afterwards. A refusal that was only noted in the
    // store's `error` would otherwise be announced as a success.
    if (clase.guardada() !== publica)
      throw new Error(useProfileStore.getState().error ?? 'No se pudo subir la imagen');
    onImageSelected?.(publica);
    showAlert('¡Listo!', clase.listo);
  }

  const { ocupado, hacer } = useAccion(
    async (fuente: FuenteDeImagen) => {
      // The crop is copied because `as const` makes it read-only. Other failures are logged and
      // replaced by a plain message, but `PaginaVieja` passes through as it is.
      const imagen = await elegirImagen(fuente, [...clase.recorte]).catch((error) => {
        if (error instanceof PaginaVieja) throw error;
        console.warn('No se eligió la imagen:', error);
        throw new Error('No se pudo seleccionar la imagen');
      });
      if (imagen.estado === 'sinPermiso')
        return showAlert('Permisos necesarios', 'Necesitamos acceso a la cámara');
      // Backing out is no failure: it ends without a message and leaves the picture as it was.
      if (imagen.estado === 'cancelada') return;
      setElegida(imagen.direccion);
      try {
        // The `await` keeps the spinner until the upload ends; without it, `finally` would clear
        // it at once.
        await subir(imagen.direccion);
      } finally {
        setElegida(null);
      }
    },
    {
      alFallar: (mensaje) => showAlert('Error', mensaje),
      siFalla: 'No se pudo subir la imagen',
    },
  );

  const preguntar = () =>
    showAlert('Seleccionar imagen', '¿De dónde quieres obtener la imagen?', [
      { text: 'Cámara', onPress: () => hacer('camara') },
      { text: 'Galería', onPress: () => hacer('galeria') },
      { text: 'Cancelar', style: 'cancel' },
    ]);

  // The picked image goes first, though while it is set a spinner is drawn in its place.
  const imagen = elegida ?? imageUrl;
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={imagen ? clase.cambiar : clase.invitacion}
      aria-busy={!!elegida}
      disabled={ocupado || apagado}
      onPress={preguntar}
      style={[e.blanco, { width: lado, height: lado, borderRadius: radio }]}
    >
      {elegida ? (
        <ActivityIndicator size="large" color={colors.primary[500]} />
      ) : imagen ? (
        <Image
          source={{ uri: imagen }}
          resizeMode={type === 'logo' ? 'contain' : 'cover'}
          style={[e.imagen, { borderRadius: radio - 2 }]}
        />
      ) : (
        <>
          <Icono nombre={clase.icono} tamano={lado / 4} color={colors.text.tertiary} />
          {lado >= 100 && !apagado && <Text style={e.invitacion}>{clase.invitacion}</Text>}
        </>
      )}
      {!elegida && !apagado && imagen && (
        <View style={e.lapiz}>
          <Icono nombre="lapiz" tamano={13} color={colors.neutral[900]} />
        </View>
      )}
    </Pressable>
  );
}

const e = StyleSheet.create({
  blanco: {
    alignItems: 'center',
    justifyContent: 'center',
    gap: 8,
    borderWidth: 2,
    borderStyle: 'dashed',
    borderColor: colors.neutral[800],
    backgroundColor: colors.neutral[900],
  },
  imagen: { width: '100%', height: '100%' },
  invitacion: { fontSize: typography.sizes.xs, color: colors.text.tertiary },
  lapiz: {
    position: 'absolute',
    right: -6,
    bottom: -6,
    width: 26,
    height: 26,
    borderRadius: 13,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: colors.primary[500],
  },
});
