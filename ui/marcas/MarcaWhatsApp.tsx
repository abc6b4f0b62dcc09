/*
 * Draws a two-colour mark from two vector paths, at any size.
 */
import { Path, Svg } from '../dibujo/vector';

/**
 * Both paths are in units of the 24 by 24 `viewBox`; changing that box would mean redrawing them.
 */
const GLOBO = 'M12 0a12 12 0 0 0-10.3 18.15L0 24l6.05-1.6A12 12 0 1 0 12 0z';
const AURICULAR =
  'M9.78 6.41l.96 2.29a1.26 1.26 0 0 1-.3 1.41l-1.04 .96a9.1 9.1 0 0 0 3.63 3.63l.96-1.04a1.26 1.26 0 0 1 1.41-.3l2.29 .96a1.26 1.26 0 0 1 .74 1.33l-.22 1.41a1.48 1.48 0 0 1-1.55 1.26C10.96 17.96 6.15 13.15 5.78 7.45a1.48 1.48 0 0 1 1.26-1.55l1.41-.22a1.26 1.26 0 0 1 1.33 .74z';

/** The messaging service's own mark; `clara` is for green faces. */
export function MarcaWhatsApp({ tamano = 24, clara }: { tamano?: number; clara?: boolean }) {
  const [globo, auricular] = clara ? ['#FFFFFF', '#25D366'] : ['#25D366', '#FFFFFF'];
  // The handset has to come second, as it is painted over the globe. Screen readers skip the mark.
  return (
    <Svg width={tamano} height={tamano} viewBox="0 0 24 24" aria-hidden>
      <Path d={GLOBO} fill={globo} />
      <Path d={AURICULAR} fill={auricular} />
    </Svg>
  );
}
