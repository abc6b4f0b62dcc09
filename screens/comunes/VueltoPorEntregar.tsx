import { StyleSheet, Text } from 'react-native';
import { montoLlano } from '@/lib/utils/dinero/formatCurrency';
import type { EfectivoRecibido } from '@/lib/ventas/efectivoRecibido';
import { Chico, Pastilla } from '@/ui';

/** The change that the seller still has to hand back. */
export const VueltoPorEntregar = ({ billete, vuelto, propina }: EfectivoRecibido) => (
  <>
    <Pastilla tono="ok" alto={42} style={e.pastilla}>
      <Text style={e.cambio}>{`Entrega ${montoLlano(vuelto)} de cambio`}</Text>
    </Pastilla>
    <Chico>
      {`Te pagó con ${montoLlano(billete)}`}
      {!!propina && `: ${montoLlano(propina)} son de propina`}
    </Chico>
  </>
);

const e = StyleSheet.create({
  pastilla: { alignSelf: 'center', marginTop: 6, paddingHorizontal: 16 },
  cambio: { fontSize: 18, lineHeight: 24 },
});
