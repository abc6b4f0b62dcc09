import { Platform, type TextInputProps, type TextStyle } from 'react-native';
import { sinContorno } from '../marco/sinContorno';
import { app } from '../tokens';

/** What every text input of the kit sets itself. */
export const COLORES_DE_ENTRADA = {
  placeholderTextColor: app.texto3,
  selectionColor: app.menta,
  cursorColor: app.menta,
} satisfies TextInputProps;

/** Browsers take the cursor's colour from the style, and draw an outline that the field replaces. */
export const ENTRADA_EN_LA_WEB = {
  ...sinContorno,
  ...(Platform.OS === 'web' && { caretColor: app.menta }),
} as TextStyle;
