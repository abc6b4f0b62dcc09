/*
 * Heads the report with the period's income: the total, a trend line and four figures. The totals
 * come from the summary, while the best point is found in the series, whose tramo depends on the
 * length of the period.
 */
import { StyleSheet, View } from 'react-native';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import { Cifra, Sobre, Stats, Tendencia } from '@/ui';
import { elMayor, montoCompacto, type Periodo } from './cifras';
import { ejesDe, tramoDe } from './serieDeIngresos';
import type { Analisis } from './servidor';

export function Ingresos({
  analisis: { resumen, serie },
  periodo: { dias, frase },
}: {
  analisis: Analisis;
  periodo: Periodo;
}) {
  // An empty series counts as 0. Unless some point is above zero, the chart is left out and the
  // best figure shows a dash.
  const mejor = elMayor(serie, ({ revenue }) => revenue)?.revenue ?? 0;
  return (
    <View style={e.ingresos}>
      <View style={e.total}>
        <Sobre>{`Ingresos · ${frase}`}</Sobre>
        <Cifra monto={resumen.total_revenue} style={e.cifra} />
      </View>
      {mejor > 0 && (
        <Tendencia
          valores={serie.map(({ revenue }) => revenue)}
          ejes={ejesDe(serie, dias === 7 ? 7 : 5)}
          accessibilityLabel={`Ingresos ${frase}: el mejor punto, ${formatCurrency(mejor)}`}
        />
      )}
      <Stats
        datos={[
          { etiqueta: 'Ticket promedio', valor: montoCompacto(resumen.average_ticket) },
          { etiqueta: 'Documentos', valor: `${resumen.invoice_count}` },
        ]}
      />
      <Stats
        datos={[
          { etiqueta: 'IVA de tus ventas', valor: montoCompacto(resumen.total_iva) },
          { etiqueta: `Mejor ${tramoDe(dias)}`, valor: mejor > 0 ? montoCompacto(mejor) : '—' },
        ]}
      />
    </View>
  );
}

/**
 * The total is aligned to the start, over whatever alignment Cifra has by itself.
 */
const e = StyleSheet.create({
  ingresos: { gap: 20, marginTop: 26 },
  total: { gap: 8 },
  cifra: { justifyContent: 'flex-start' },
});
