import { Platform, type ViewStyle } from 'react-native';

/** Takes away the browser's focus outline, where the kit shows the focus itself. */
export const sinContorno = (Platform.OS === 'web' ? { outlineStyle: 'none' } : {}) as ViewStyle;
