/*
 * Draws two sample sheets of paper: a full receipt with a serrated edge, and a plain sheet with
 * its chamfer set to zero. All content is fixed, and there is no state.
 */
import { Papel, PapelFuerte, PapelRaya, PapelRenglon, PapelSobre, PapelTexto } from '@/ui';
import { Hoja, Muestra } from '../Muestra';

/**
 * Shared by the dotted and the solid rule, so both keep the same space above and below.
 */
const raya = { marginVertical: 10 };

export default function PaginaDePapel() {
  // The lines add up to the total: 17.90 plus 1,042.25 is 1,060.15. The second concept is long so
  // that wrapping beside an amount can be seen.
  return (
    <Hoja titulo="Papel">
      <Muestra de="Recibo">
        <Papel dentado accessibilityLabel="Recibo de la venta">
          <PapelSobre>Factura</PapelSobre>
          <PapelFuerte>Ferretería El Águila</PapelFuerte>
          <PapelTexto>26 de diciembre de 2026, 10:42 a. m.</PapelTexto>
          <PapelRaya punteada style={raya} />
          <PapelRenglon concepto="2 × Martillo de uña 16 oz" monto="$17.90" />
          <PapelRenglon
            concepto="Juego de llaves combinadas de acero al cromo vanadio, 12 piezas, con estuche de lona y garantía"
            monto="$1,042.25"
          />
          <PapelRaya style={raya} />
          <PapelRenglon concepto="Total" monto="$1,060.15" fuerte />
        </Papel>
      </Muestra>
      <Muestra de="Sin corte">
        <Papel chaflan={0}>
          <PapelTexto>Una hoja entera.</PapelTexto>
        </Papel>
      </Muestra>
    </Hoja>
  );
}
