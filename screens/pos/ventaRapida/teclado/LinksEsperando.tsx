import { useNavigation } from '@react-navigation/native';
import { Pressable, StyleSheet, Text } from 'react-native';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import { contar } from '@/lib/utils/texto/contar';
import { Fuerte, Icono, Vivo } from '@/ui';
import { letra, TINTE } from '@/ui/tokens';
import { useLinksDePago } from '../../links/useLinksDePago';

const { fondo, texto: violeta } = TINTE.violeta;

/** The links that are still to be paid; nothing while there are none. */
export function LinksEsperando({ activo }: { activo: boolean }) {
  const navigation = useNavigation();
  const { vivos, porCobrar } = useLinksDePago({ activo }).resumen;
  if (vivos.length === 0) return null;
  const cuantos = contar(vivos.length, 'link esperando', 'links esperando');
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={`${cuantos} pago, ${formatCurrency(porCobrar)}`}
      onPress={() => navigation.navigate('LinksDePago')}
      style={e.pastilla}
    >
      <Icono nombre="enlace" tamano={16} color={violeta} />
      <Text numberOfLines={1} style={[letra.chico, e.texto]}>
        {`${cuantos} · `}
        <Fuerte>{formatCurrency(porCobrar)}</Fuerte>
      </Text>
      <Vivo color={violeta} tamano={7} />
      <Icono nombre="adelante" tamano={16} color={violeta} />
    </Pressable>
  );
}

const e = StyleSheet.create({
  pastilla: {
    alignSelf: 'center',
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    height: 38,
    paddingHorizontal: 14,
    borderRadius: 19,
    backgroundColor: fondo,
  },
  texto: { flexShrink: 1, color: violeta },
});
