/*
 * Hands the SVG text to `SvgXml`, which parses it into native vectors.
 */
import { SvgXml } from 'react-native-svg';

interface Props {
  /** A complete SVG document. */
  xml: string;
  ancho: number;
  alto: number;
}

export function DibujoDeXml({ xml, ancho, alto }: Props) {
  return <SvgXml xml={xml} width={ancho} height={alto} />;
}
