import { MarcoDeItems } from '../items/MarcoDeItems';
import type { PropsDelRegistro } from './PropsDelRegistro';

/** The sales that a Comprobante de Liquidación settles. */
export function Liquidados({ borrador }: PropsDelRegistro) {
  return (
    <MarcoDeItems borrador={borrador} conPregunta listo={borrador.lc_items.length > 0}>
      {null}
    </MarcoDeItems>
  );
}
