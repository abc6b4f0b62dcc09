import { Pressable, StyleSheet, Text, View } from 'react-native';
import { formatCurrency, formatNumber } from '@/lib/utils/dinero/formatCurrency';
import { Ayuda, Casilla, Chico } from '@/ui';
import { CampoMonto } from '@/ui/controles/CampoMonto';
import { letra } from '@/ui/tokens';
import { type LineaPorDevolver, montoEscrito } from './cuentaDelRetorno';

interface Props {
  linea: LineaPorDevolver;
  quieta: boolean;
  alCambiar: (cambios: Partial<LineaPorDevolver>) => void;
}

export function LineaDelRetorno({ linea, quieta, alCambiar }: Props) {
  const { descripcion, cantidad, monto, marcada, escrito, tributoAparte } = linea;
  const excede = montoEscrito(linea) > monto;
  return (
    <View>
      <Pressable
        accessibilityRole="checkbox"
        aria-checked={marcada}
        accessibilityLabel={`${descripcion}, ${formatCurrency(monto)}`}
        disabled={quieta}
        onPress={() => alCambiar({ marcada: !marcada, escrito: escrito || formatNumber(monto) })}
        style={e.fila}
      >
        <Casilla activa={marcada} />
        <View style={e.textos}>
          <Text numberOfLines={2} style={letra.filaTitulo}>
            {descripcion}
          </Text>
          {/* Beside a field for money, a quantity alone would be taken for what to type. */}
          <Chico>
            {cantidad > 0 && cantidad !== 1
              ? `${cantidad} por ${formatCurrency(monto)} · ${formatCurrency(monto / cantidad)} cada uno`
              : `Original ${formatCurrency(monto)}`}
          </Chico>
        </View>
      </Pressable>
      {marcada && (
        <View style={e.campo}>
          <CampoMonto
            etiqueta="Monto a devolver"
            placeholder="0.00"
            value={escrito}
            onChangeText={(texto) => alCambiar({ escrito: texto })}
            error={excede}
            editable={!quieta}
            selectTextOnFocus
          />
          <Ayuda tono={excede ? 'mal' : null}>{`Máximo ${formatCurrency(monto)}`}</Ayuda>
          {tributoAparte && (
            <Ayuda>Su impuesto es una línea aparte: márcala también si se devuelve.</Ayuda>
          )}
        </View>
      )}
    </View>
  );
}

const e = StyleSheet.create({
  fila: { flexDirection: 'row', alignItems: 'center', gap: 14, paddingVertical: 10 },
  textos: { flex: 1, minWidth: 0 },
  campo: { marginLeft: 36, marginBottom: 6 },
});
