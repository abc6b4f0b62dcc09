import { StyleSheet, Text, View } from 'react-native';
import { loQueNoEntro } from '@/lib/caja/loQueNoEntro';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import { Bajada, Chico, Cifra, Stats } from '@/ui';
import { app, letra } from '@/ui/tokens';
import { e } from '../estilos';
import { contraAyer, peakHour } from '../reglas/cifrasDelDia';
import type { DiaLeido } from '../useDiaDelNegocio';

export function TotalDeHoy({ dia }: { dia: DiaLeido }) {
  const { resumen, totalAyer } = dia;
  const cambio = contraAyer(resumen.total, totalAyer);
  const ventas = resumen.ventas.filter(({ monto }) => monto > 0).length;
  return (
    <>
      <View style={[propios.centro, e.bloque]}>
        <Bajada>Total de ventas hoy</Bajada>
        <Cifra monto={resumen.total} />
        {cambio && (
          <Text style={[letra.chico, { color: cambio.sube ? app.menta : app.rojo }]}>
            {cambio.texto}
          </Text>
        )}
        {loQueNoEntro(dia).map((frase) => (
          <Chico key={frase} style={propios.frase}>
            {frase}
          </Chico>
        ))}
      </View>
      <Stats
        style={e.bloque}
        datos={[
          { etiqueta: 'Ventas', valor: String(ventas) },
          {
            etiqueta: 'Ticket prom.',
            valor: formatCurrency(ventas > 0 ? resumen.total / ventas : 0),
          },
          { etiqueta: 'Hora pico', valor: ventas > 0 ? `${peakHour(resumen)}:00` : '--' },
        ]}
      />
    </>
  );
}

const propios = StyleSheet.create({
  centro: { alignItems: 'center', gap: 2 },
  frase: { marginTop: 6, textAlign: 'center' },
});
