import { StyleSheet, View } from 'react-native';
import type { Centavos } from '@/lib/utils/dinero/centavos';
import { contar } from '@/lib/utils/texto/contar';
import { Chip, Teclado, toque } from '@/ui';
import { conDigito, conDolares, sinUltimoDigito } from '../reglas';
import { useAlto } from '../useAlto';

export function Teclas({ teclear }: { teclear: (cambio: (monto: Centavos) => Centavos) => void }) {
  const { compacta, muyBaja } = useAlto();
  const digito = (n: number) => ({
    texto: String(n),
    onPress: () => teclear((monto) => conDigito(monto, n)),
  });
  return (
    <>
      {!muyBaja && (
        <View style={e.sumas}>
          {[1, 2, 5].map((dolares) => (
            <Chip
              key={dolares}
              accessibilityLabel={`Sumar ${contar(dolares, 'dólar', 'dólares')}`}
              onPress={() => {
                toque('leve');
                teclear((monto) => conDolares(monto, dolares));
              }}
              style={e.suma}
            >
              {`+$${dolares}`}
            </Chip>
          ))}
        </View>
      )}
      <Teclado
        alto={muyBaja ? 44 : compacta ? 50 : 62}
        teclas={[
          ...[1, 2, 3, 4, 5, 6, 7, 8, 9].map(digito),
          { texto: 'C', etiqueta: 'Borrar todo', suave: true, onPress: () => teclear(() => 0) },
          digito(0),
          {
            texto: '⌫',
            etiqueta: 'Borrar el último número',
            icono: 'borrar',
            suave: true,
            onPress: () => teclear(sinUltimoDigito),
          },
        ]}
      />
    </>
  );
}

const e = StyleSheet.create({
  sumas: { flexDirection: 'row', justifyContent: 'center', gap: 8 },
  suma: { paddingHorizontal: 22 },
});
