import { StyleSheet, Text, View } from 'react-native';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import type { CodigoNuevo } from '@/lib/ventas/codigoDeBarras';
import { Bajada, Boton, Carta, Chico, DosBotones, H2, Icono, Mitad } from '@/ui';
import { app, letra } from '@/ui/tokens';

interface Props {
  codigo: CodigoNuevo;
  alOtro: () => void;
  alCrear: () => void;
}

/** A code that the catalogue does not have, with what is known of it. */
export function Hallazgo({ codigo: { barcode, name, brand, price = 0 }, alOtro, alCrear }: Props) {
  return (
    <Carta style={e.carta}>
      <View style={e.fila}>
        <Icono nombre="escanear" tamano={18} color={app.menta} />
        <Text numberOfLines={2} style={[letra.valor, e.codigo]}>
          {barcode}
        </Text>
      </View>
      {name ? (
        <>
          <H2>{brand ? `${brand} · ${name}` : name}</H2>
          {price > 0 && (
            <Text style={[letra.monto, e.precio]}>{`${formatCurrency(price)} sugerido`}</Text>
          )}
          <Chico>Encontrado en la base de datos de productos.</Chico>
        </>
      ) : (
        <Bajada>No está en la base de datos: puedes crearlo a mano.</Bajada>
      )}
      <DosBotones style={e.botones}>
        <Mitad>
          <Boton variante="suave" tamano="m" onPress={alOtro}>
            Escanear otro
          </Boton>
        </Mitad>
        <Mitad>
          <Boton variante="verde" tamano="m" onPress={alCrear}>
            {name ? 'Usar datos' : 'Crear producto'}
          </Boton>
        </Mitad>
      </DosBotones>
    </Carta>
  );
}

const e = StyleSheet.create({
  carta: { gap: 6 },
  fila: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  codigo: { flex: 1 },
  precio: { color: app.menta },
  botones: { marginTop: 10 },
});
