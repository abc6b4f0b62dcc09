/*
 * Lays out the body of a document's detail: settlement figures where the type has them, then lines
 * and totals, the other party's data and the official identifiers. Amounts come from the shared
 * helpers over the whole row; the other values are read from its columns or from dte_json. The
 * labelled sections go through Datos, which drops blank values and vanishes when none is left, so
 * values are handed over here without checking them first.
 */
import { StyleSheet, View } from 'react-native';
import {
  lineasDelDocumento,
  totalAPagar,
  totalesDelDocumento,
} from '@/lib/fiscal/documentos/cifrasDelDocumento';
import { registro, texto } from '@/lib/fiscal/documentos/lectura';
import { fichaDte } from '@/lib/fiscal/tiposDte';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import { Carta, Chico, Raya, Renglon, Sec } from '@/ui';
import { app } from '@/ui/tokens';
import { Datos } from './Datos';
import { datosDeLiquidacion } from './datosDeLiquidacion';
import { comoSePago, notaDeLaLinea } from './enPalabras';
import type { Documento } from './servidor';

/**
 * Headings for the other party by document type. A type that isn't listed, such as '03', falls
 * back to 'Cliente'.
 */
const RECEPTORES: Partial<Record<string, string>> = { '14': 'Sujeto excluido', '15': 'Donante' };
/**
 * The longest value, in characters, that stays beside its label: 24 fit, 25 go below. The
 * identifiers pass 0 instead, which puts every one of them below, and the client's data passes no
 * limit.
 */
const VALOR_CORTO = 24;

/**
 * Builds the card from lines to totals to the amount to pay. Each divider depends on the group
 * above it having rows, so a document without lines doesn't open with a stray rule. Lines use
 * their position as key because two of them may read the same; totals use concepto, which
 * therefore has to be unique among them.
 */
function Totales({ documento }: { documento: Documento }) {
  const lineas = lineasDelDocumento(documento);
  const totales = totalesDelDocumento(documento);
  const pago = comoSePago(documento.dte_json?.resumen);
  return (
    <Carta>
      {lineas.map((linea, i) => {
        const nota = notaDeLaLinea(linea);
        return (
          <View key={i} style={e.linea}>
            <Renglon
              entero
              color={app.texto}
              concepto={`${linea.cantidad} × ${linea.descripcion}`}
              monto={formatCurrency(linea.monto)}
            />
            {!!nota && <Chico>{nota}</Chico>}
          </View>
        );
      })}
      {lineas.length > 0 && <Raya style={e.raya} />}
      {totales.map(({ concepto, monto, destacado }) => (
        <Renglon
          key={concepto}
          concepto={concepto}
          monto={formatCurrency(monto)}
          color={destacado ? app.texto : undefined}
        />
      ))}
      {totales.length > 0 && <Raya style={e.raya} />}
      <Renglon total concepto="Total a pagar" monto={formatCurrency(totalAPagar(documento))} />
      {!!pago && <Chico style={e.pie}>{pago}</Chico>}
      {!!documento.total_in_words && <Chico style={e.pie}>{documento.total_in_words}</Chico>}
    </Carta>
  );
}

/** What the document says: its lines and totals, its receptor, and what the authority knows it by. */
export function Contenido({ documento }: { documento: Documento }) {
  const { document_type, dte_json } = documento;
  const { cuerpoDocumento, extension, receptor, ventaTercero } = registro(dte_json);
  const esLiquidacion = fichaDte(document_type)?.detalle === 'liquidacion';
  // Only a settlement's body is read as one labelled record. For other types the list stays empty,
  // which makes the section disappear and turns the heading over the totals from 'Total' into
  // 'Detalle'.
  const liquidacion = esLiquidacion ? datosDeLiquidacion(cuerpoDocumento) : [];
  return (
    <>
      <Datos titulo="Liquidación" datos={liquidacion} enLineaHasta={VALOR_CORTO} />
      {esLiquidacion && (
        <Datos
          titulo="Información adicional"
          datos={datosDeLiquidacion(extension)}
          enLineaHasta={VALOR_CORTO}
        />
      )}
      <Sec chica titulo={liquidacion.length ? 'Total' : 'Detalle'} />
      <Totales documento={documento} />
      <Datos
        titulo={RECEPTORES[document_type] ?? 'Cliente'}
        datos={[
          ['NIT', documento.client_nit],
          ['NRC', documento.client_nrc],
          ['País', texto(registro(receptor).nombrePais)],
          ['Teléfono', documento.client_phone],
          ['Correo', documento.client_email],
          ['Por cuenta de', texto(registro(ventaTercero).nombre)],
        ]}
      />
      <Datos
        titulo="Para Hacienda"
        enLineaHasta={0}
        datos={[
          ['Número de control', documento.control_number],
          ['Código de generación', documento.generation_code],
          ['Sello de recepción', documento.seal],
          ['Código de anulación', documento.invalidation_code],
        ]}
      />
    </>
  );
}

const e = StyleSheet.create({
  linea: { marginBottom: 4 },
  raya: { marginVertical: 10 },
  pie: { marginTop: 4 },
});
