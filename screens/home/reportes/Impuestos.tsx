/*
 * Draws the tax side of the report: the month's VAT position, the fiscal summary of the chosen
 * period, and the links meant for the accountant. The VAT block and the links depend on a month,
 * whose due date comes from the deadline of the special operations declaration. The summary
 * depends on the period's totals and on a breakdown that may arrive later. Books and annexes are
 * not built in the app; the buttons open their web pages.
 */
import { StyleSheet, View } from 'react-native';
import { WEB_HOST } from '@/lib/config';
import { abrirPagina } from '@/lib/device/abrirPagina';
import { eoeDeadline } from '@/lib/fiscal/plazos';
import { comoResta, formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import { round2 } from '@/lib/utils/dinero/round2';
import { formatFechaSV } from '@/lib/utils/fechas/formatFechaSV';
import { type Mes, nombreDelMes, partesDelMes } from '@/lib/utils/fechas/mes';
import {
  Aviso,
  Boton,
  Carta,
  Chico,
  DosBotones,
  Fila,
  Grupo,
  Leyenda,
  Mitad,
  Raya,
  Renglon,
} from '@/ui';
import { Bloque, Leido, Titulo } from './Bloque';
import type { Analisis, Bloques, ProductosYTributos } from './servidor';

export const abrirLibros = () => abrirPagina(`${WEB_HOST}/reportes`);
const abrirAnexos = () => abrirPagina(`${WEB_HOST}/reportes/anexos`);

/** The month's VAT return falls due with its declaration of special operations. */
const vence = (mes: Mes) => formatFechaSV(eoeDeadline(...partesDelMes(mes)));

/**
 * Starts with a space because it is glued to the end of another sentence, and only when the
 * purchase credit is zero.
 */
const SIN_COMPRAS =
  ' Las facturas de tus proveedores no pasan por Quintavela: tu contador resta su crédito fiscal.';

/**
 * Keyed by the tax code that comes with each row. Partial makes a lookup possibly undefined, which
 * forces the grey fallback where it is used, so a code that is not listed still gets a dot.
 */
const COLORES: Partial<Record<string, string>> = {
  D1: '#22c55e',
  C8: '#06b6d4',
  '59': '#818cf8',
  '71': '#f472b6',
  C1: '#f59e0b',
  C2: '#ef4444',
  C2W: '#dc2626',
  BGA: '#84cc16',
  BGB: '#10b981',
  T1: '#a78bfa',
  T2: '#c084fc',
  A1: '#f97316',
};

/**
 * Bloque deals with an iva that is undefined or null; the child below runs only once there is an
 * answer, which may still lack a position.
 */
export function IvaDelMes({ mes, iva }: { mes: Mes; iva: Bloques['iva'] | undefined }) {
  const nombre = nombreDelMes(mes);
  return (
    <Bloque titulo={`Tu IVA de ${nombre}`} nota="hasta hoy" datos={iva}>
      {({ posicion }) => {
        // A successful read without a fiscal position is not a failure, so it gets a way forward
        // to the annexes instead of a retry.
        if (!posicion)
          return (
            <Aviso
              titulo="Sin el período fiscal de este mes"
              accion={{ texto: 'Anexos', onPress: abrirAnexos }}
            >
              {`Genera tus anexos del F-07 en la web. Vence el ${vence(mes)}.`}
            </Aviso>
          );
        // Each amount may be null, and counts as zero so that the subtraction below still gives a
        // number.
        const debito = posicion.debito_fiscal ?? 0;
        const credito = posicion.credito_fiscal ?? 0;
        const remanente = posicion.remanente_anterior ?? 0;
        const retenido = posicion.iva_retenido ?? 0;
        // With 130 of debit, 50 of credit and 20 carried over, 60 is to be paid. With 50, 80 and 0
        // the result is -30, shown as 30 "A favor" through Math.abs; an exact zero also reads "A
        // favor". Rounding first keeps a stray fraction of a cent from turning a zero into a debt.
        // The VAT withheld by clients is left out of this balance and told in a line of its own.
        const saldo = round2(debito - credito - remanente);
        return (
          <Carta>
            <Renglon concepto="Débito fiscal · ventas" monto={formatCurrency(debito)} />
            <Renglon concepto="Crédito fiscal · compras" monto={comoResta(credito)} />
            {remanente > 0 && (
              <Renglon concepto="Remanente anterior" monto={comoResta(remanente)} />
            )}
            <Raya style={e.raya} />
            <Renglon
              total
              concepto={saldo > 0 ? 'IVA a pagar' : 'A favor'}
              monto={formatCurrency(Math.abs(saldo))}
            />
            {retenido > 0 && (
              <Chico
                style={e.retenido}
              >{`Tus grandes contribuyentes ya te retuvieron ${formatCurrency(retenido)} de IVA: tu declaración los resta.`}</Chico>
            )}
            <Chico
              style={e.nota}
            >{`Va en tu F-07 de ${nombre}, que vence el ${vence(mes)}.${credito ? '' : SIN_COMPRAS}`}</Chico>
            <DosBotones>
              <Mitad>
                <Boton variante="suave" tamano="m" onPress={abrirAnexos}>
                  Anexos F-07
                </Boton>
              </Mitad>
              <Mitad>
                <Boton variante="suave" tamano="m" onPress={abrirLibros}>
                  Libros de IVA
                </Boton>
              </Mitad>
            </DosBotones>
          </Carta>
        );
      }}
    </Bloque>
  );
}

/**
 * The totals and the breakdown come from separate reads, so vendido can still be undefined when
 * resumen is ready.
 */
interface PropsDelResumen {
  resumen: Analisis['resumen'];
  frase: string;
  vendido: ProductosYTributos | undefined;
}

export function ResumenFiscal({
  resumen: { total_revenue, total_iva, invoice_count },
  frase,
  vendido,
}: PropsDelResumen) {
  // The revenue includes VAT, so the subtotal is found by taking it off: 113 with 13 of VAT leaves
  // 100. While vendido is undefined the breakdown is simply left out, with no loading placeholder
  // in the middle of the card; a null would reach Leido and show its failure notice.
  return (
    <>
      <Titulo titulo="Resumen fiscal" nota={frase} />
      <Carta>
        <Renglon
          concepto="Subtotal (sin IVA)"
          monto={formatCurrency(round2(total_revenue - total_iva))}
        />
        <Renglon concepto="IVA 13%" monto={formatCurrency(total_iva)} />
        {vendido !== undefined && (
          <Leido datos={vendido}>
            {({ tributos }) =>
              tributos.map(({ codigo, descripcion, total }) => (
                <View key={codigo} style={e.tributo}>
                  <Leyenda color={COLORES[codigo] ?? '#8A8A8A'} valor={formatCurrency(total)}>
                    {descripcion}
                  </Leyenda>
                </View>
              ))
            }
          </Leido>
        )}
        <Raya style={e.raya} />
        <Renglon total concepto="Total facturado" monto={formatCurrency(total_revenue)} />
        <Renglon concepto="Documentos emitidos" monto={`${invoice_count}`} />
      </Carta>
    </>
  );
}

/**
 * Needs nothing but the month, so it can be drawn whatever became of the report's reads.
 */
export const ParaElContador = ({ mes }: { mes: Mes }) => (
  <>
    <Titulo titulo="Para tu contador" />
    <Grupo>
      <Fila
        icono="libro"
        color="azul"
        titulo="Libros de IVA y de compras"
        detalle="En la web, en PDF y Excel"
        onPress={abrirLibros}
      />
      <Fila
        icono="documentoTexto"
        color="violeta"
        titulo="Anexos del F-07"
        detalle={`Para tu contador · vence el ${vence(mes)}`}
        detalleLibre
        onPress={abrirAnexos}
      />
    </Grupo>
  </>
);

const e = StyleSheet.create({
  raya: { marginVertical: 10 },
  retenido: { marginTop: 4 },
  nota: { marginTop: 4, marginBottom: 14 },
  tributo: { paddingVertical: 3 },
});
