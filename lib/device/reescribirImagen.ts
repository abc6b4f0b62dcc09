interface Forma {
  /** In pixels; the height follows. Smaller pictures keep their size unless `agrandar`. */
  ancho: number;
  agrandar?: boolean;
  formato: 'png' | 'jpeg';
  /** 0 to 1. */
  calidad: number;
}

/** Writes a picked picture anew, smaller, and answers the new file's address. */
export async function reescribirImagen(
  direccion: string,
  { ancho, agrandar, formato, calidad }: Forma,
): Promise<string> {
  const { ImageManipulator, SaveFormat } = await import('expo-image-manipulator');
  const trabajo = ImageManipulator.manipulate(direccion);
  let imagen = await trabajo.renderAsync();
  if (agrandar || imagen.width > ancho)
    imagen = await trabajo.resize({ width: ancho }).renderAsync();
  const { uri } = await imagen.saveAsync({
    format: formato === 'png' ? SaveFormat.PNG : SaveFormat.JPEG,
    compress: calidad,
  });
  return uri;
}
