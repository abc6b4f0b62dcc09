import { StyleSheet, View } from 'react-native';
import { Chip } from '@/ui';

interface Props {
  /** Dollars. */
  billetes: readonly number[];
  /** Null is exact money. */
  elegido: number | 'otro' | null;
  alElegir: (billete: number | null) => void;
  /** Offers any other amount too. */
  alOtro?: () => void;
}

/** What the customer paid cash with. */
export function Billetes({ billetes, elegido, alElegir, alOtro }: Props) {
  return (
    <View style={e.fila}>
      <Chip activo={elegido === null} onPress={() => alElegir(null)} style={e.chip}>
        Exacto
      </Chip>
      {billetes.map((billete) => (
        <Chip
          key={billete}
          activo={elegido === billete}
          accessibilityLabel={`Te pagó con ${billete} dólares`}
          onPress={() => alElegir(billete)}
          style={e.chip}
        >
          {`$${billete}`}
        </Chip>
      ))}
      {alOtro && (
        <Chip
          activo={elegido === 'otro'}
          accessibilityLabel="Otro monto"
          onPress={alOtro}
          style={e.chip}
        >
          Otro
        </Chip>
      )}
    </View>
  );
}

const e = StyleSheet.create({
  fila: { flexDirection: 'row', gap: 6 },
  chip: {
    flexGrow: 1,
    height: 44,
    borderRadius: 22,
    justifyContent: 'center',
    paddingHorizontal: 4,
  },
});
