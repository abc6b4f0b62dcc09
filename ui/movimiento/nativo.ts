import { Platform } from 'react-native';

/** Whether animations run on the platform's own driver: `useNativeDriver: nativo`. Browsers have none. */
export const nativo = Platform.OS !== 'web';
