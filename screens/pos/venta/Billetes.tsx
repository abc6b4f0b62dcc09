import { StyleSheet, View } from 'react-native';
import { ChipDeHoja } from './ChipDeHoja';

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
      <ChipDeHoja activo={elegido === null} onPress={() => alElegir(null)} style={e.chip}>
        Exacto
      </ChipDeHoja>
      {billetes.map((billete) => (
        <ChipDeHoja
          key={billete}
          activo={elegido === billete}
          accessibilityLabel={`Te pagó con ${billete} dólares`}
          onPress={() => alElegir(billete)}
          style={e.chip}
        >
          {`$${billete}`}
        </ChipDeHoja>
      ))}
      {alOtro && (
        <ChipDeHoja
          activo={elegido === 'otro'}
          accessibilityLabel="Otro monto"
          onPress={alOtro}
          style={e.chip}
        >
          Otro
        </ChipDeHoja>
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
