/*
 * Takes a price, finished or half typed, and draws a green or amber box with what `explicarPrecio`
 * says of it. When the price is not exact, the suggested ones stand below, as buttons if the
 * caller can take one and as plain labels if not.
 */
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { explicarPrecio } from '@/lib/fiscal/precios/explicarPrecio';
import { leerMonto } from '@/lib/utils/dinero/filtrarMonto';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import { alrededor } from '@/ui/controles/alrededor';
import { FAMILIA } from '@/ui/familia';
import { app } from '@/ui/tokens';

interface Props {
  /** VAT included; a text as it is being typed. */
  precio: number | string | null | undefined;
  /**
   * Gets the number itself, not the formatted text on the button.
   */
  onElegirPrecio?: (precio: number) => void;
}

/** Whether a price comes out the same on both kinds of invoice, and the nearest ones that do. */
export function PistaDeIVA({ precio, onElegirPrecio }: Props) {
  // A number is used as it is; a text, null or undefined goes through `leerMonto`.
  const monto = typeof precio === 'number' ? precio : leerMonto(precio);
  // Nothing is drawn for an empty field, zero, a negative or an endless amount. `!monto` already
  // stops null, zero and NaN, so `explicarPrecio` gets only finite amounts above zero.
  if (!monto || !Number.isFinite(monto) || monto < 0) return null;
  const { exacto, mensaje, sugerencias } = explicarPrecio(monto);
  return (
    <View style={[e.caja, exacto ? e.verde : e.ambar]}>
      <Text style={[e.texto, { color: exacto ? app.menta : app.ambar }]}>
        {exacto ? '✓' : '\u26A0\uFE0E'} {mensaje}
      </Text>
      {!exacto && sugerencias.length > 0 && (
        <View style={e.pastillas}>
          {sugerencias.map((sugerida) => {
            const cifra = formatCurrency(sugerida);
            return onElegirPrecio ? (
              <Pressable
                key={sugerida}
                accessibilityRole="button"
                {...alrededor(6)}
                onPress={() => onElegirPrecio(sugerida)}
                style={({ pressed }) => [e.pastilla, pressed && e.hundida]}
              >
                <Text style={e.cifra}>Usar {cifra}</Text>
              </Pressable>
            ) : (
              <View key={sugerida} style={e.pastilla}>
                <Text style={e.cifra}>{cifra}</Text>
              </View>
            );
          })}
        </View>
      )}
    </View>
  );
}

const e = StyleSheet.create({
  caja: { padding: 14, gap: 12, borderRadius: 16, borderWidth: 1 },
  verde: { backgroundColor: 'rgba(34,197,94,0.08)', borderColor: 'rgba(34,197,94,0.28)' },
  ambar: { backgroundColor: 'rgba(245,196,81,0.10)', borderColor: 'rgba(245,196,81,0.35)' },
  texto: { fontFamily: FAMILIA.sans, fontSize: 13, lineHeight: 19 },
  pastillas: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  pastilla: {
    height: 34,
    paddingHorizontal: 14,
    borderRadius: 17,
    justifyContent: 'center',
    backgroundColor: 'rgba(245,196,81,0.18)',
  },
  hundida: { opacity: 0.7 },
  cifra: { fontFamily: FAMILIA.sansFuerte, fontSize: 13, lineHeight: 17, color: app.ambar },
});
