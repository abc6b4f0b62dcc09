/*
 * Shows the change in large type, with the note that paid below it. The tip is named only when
 * there is one: `!!` turns a zero into false, which draws nothing, where a bare zero would be
 * printed.
 */
import { StyleSheet, Text } from 'react-native';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import type { EfectivoRecibido } from '@/lib/ventas/efectivoRecibido';
import { Chico, Pastilla } from '@/ui';

/** The change that the seller still has to hand back. */
export const VueltoPorEntregar = ({ billete, vuelto, propina }: EfectivoRecibido) => (
  <>
    <Pastilla tono="ok" alto={42} style={e.pastilla}>
      <Text style={e.cambio}>{`Entrega ${formatCurrency(vuelto)} de cambio`}</Text>
    </Pastilla>
    <Chico>
      {`Te pagó con ${formatCurrency(billete)}`}
      {!!propina && `: ${formatCurrency(propina)} son de propina`}
    </Chico>
  </>
);

const e = StyleSheet.create({
  pastilla: { alignSelf: 'center', marginTop: 6, paddingHorizontal: 16 },
  cambio: { fontSize: 18, lineHeight: 24 },
});
