import { Dibujo } from '../dibujo/Dibujo';
import { SELLO } from './laminaDelSello';

/** The brand's mark. Where it stands for the brand, its holder carries the name. */
export function Sello({ tamano = 34 }: { tamano?: number }) {
  return <Dibujo lamina={SELLO} ancho={tamano} />;
}
