import { MarcoDeItems } from '../items/MarcoDeItems';
import type { PropsDelRegistro } from './PropsDelRegistro';

/** The withheld-on documents of a Comprobante de Retención. */
export function Retenciones({ borrador }: PropsDelRegistro) {
  return (
    <MarcoDeItems borrador={borrador} conPregunta listo={borrador.retention_items.length > 0}>
      {null}
    </MarcoDeItems>
  );
}
