import { StyleSheet, Text, View } from 'react-native';
import { CONDICIONES_DE_PAGO } from '@/lib/fiscal/catalogos/condicionesDePago';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import { round2 } from '@/lib/utils/dinero/round2';
import type { Borrador } from '@/stores/factura/borrador';
import { comoSePago, difiereDeLoPagado } from '@/stores/factura/loPagado';
import { Carta, Chico, Chip, Chips, H2, Pastilla, Raya, Renglon } from '@/ui';
import { app, letra, TINTE } from '@/ui/tokens';

import { RESUMEN } from '../porTipo';
import { cuantosLista } from './cuantosLista';
import { escribirLinea, lineasDelResumen, notaDelResumen } from './lineasDelResumen';

const COLORES = { resta: app.ambar, gasto: app.azul, tributo: TINTE.violeta.texto };

interface Props {
  borrador: Borrador;
  /** Says too how the sale is paid. */
  conCobro?: boolean;
}

/** What the document will come to. */
export function InvoiceSummary({ borrador, conCobro }: Props) {
  const { document_type: tipo, total, client_nombre_pais: pais, pagado } = borrador;
  const { titulo, cuenta, total: etiqueta } = RESUMEN[tipo];
  const cuantos = cuantosLista(borrador);
  // What a refused sale has more to it, made anew. One cent is what its type can't say, and nobody pays it.
  const falta = pagado && !difiereDeLoPagado(borrador) ? round2(total - pagado.total) : 0;
  const chips = [
    tipo === '11' && pais,
    conCobro && CONDICIONES_DE_PAGO[borrador.payment_condition],
    conCobro && comoSePago(borrador),
  ].filter((chip) => !!chip);
  return (
    <Carta>
      <H2>{titulo}</H2>
      <Pastilla style={e.cuenta}>
        {cuantos} {cuenta[cuantos === 1 ? 0 : 1]}
      </Pastilla>
      {lineasDelResumen(borrador).map((linea) => (
        <Renglon
          key={linea.concepto}
          {...escribirLinea(linea)}
          color={linea.clase && COLORES[linea.clase]}
        />
      ))}
      <Raya fuerte style={e.raya} />
      <View style={e.total}>
        <Text numberOfLines={1} adjustsFontSizeToFit style={[letra.sobre, e.etiqueta]}>
          {etiqueta}
        </Text>
        <Text numberOfLines={1} adjustsFontSizeToFit style={[letra.cifraL, e.monto]}>
          {formatCurrency(total)}
        </Text>
      </View>
      {pagado && falta > 0.01 && (
        <>
          <Renglon concepto="Ya cobraste" monto={formatCurrency(pagado.total)} />
          <Renglon concepto="Te falta cobrar" monto={formatCurrency(falta)} />
        </>
      )}
      {chips.length > 0 && (
        <Chips libre style={e.chips}>
          {chips.map((chip) => (
            <Chip key={String(chip)}>{chip}</Chip>
          ))}
        </Chips>
      )}
      <Chico style={e.nota}>{notaDelResumen(borrador)}</Chico>
    </Carta>
  );
}

const e = StyleSheet.create({
  cuenta: { marginTop: 8, marginBottom: 10 },
  raya: { marginVertical: 12 },
  total: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 12 },
  etiqueta: { flexShrink: 1, color: app.texto2 },
  monto: { flexShrink: 1 },
  chips: { marginTop: 12 },
  nota: { marginTop: 12 },
});
