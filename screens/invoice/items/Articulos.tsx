import type { PropsDelRegistro } from '../registros/PropsDelRegistro';
import { MarcoDeItems } from './MarcoDeItems';

/** The priced lines of a document. */
export function Articulos({ borrador }: PropsDelRegistro) {
  return (
    <MarcoDeItems borrador={borrador} conPregunta listo={borrador.items.length > 0}>
      {null}
    </MarcoDeItems>
  );
}
