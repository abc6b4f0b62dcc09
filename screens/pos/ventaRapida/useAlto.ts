import { useWindowDimensions } from 'react-native';

/** How much the window's height leaves for a screen that does not scroll. */
export function useAlto() {
  const { height } = useWindowDimensions();
  return { compacta: height < 700, muyBaja: height < 620 };
}
