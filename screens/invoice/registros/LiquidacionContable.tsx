import { MarcoDeItems } from '../items/MarcoDeItems';
import type { PropsDelRegistro } from './PropsDelRegistro';

/** The figures of a Documento Contable de Liquidación. */
export function LiquidacionContable({ borrador }: PropsDelRegistro) {
  return (
    <MarcoDeItems borrador={borrador} conPregunta listo={true}>
      {null}
    </MarcoDeItems>
  );
}
