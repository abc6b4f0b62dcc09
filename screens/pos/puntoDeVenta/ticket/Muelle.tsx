import { StyleSheet, Text, View } from 'react-native';
import { contar } from '@/lib/utils/texto/contar';
import { Boton } from '@/ui';
import { TextoQueCabe } from '@/ui/marco/TextoQueCabe';
import { app, letra } from '@/ui/tokens';
import { type Cuentas, enDinero } from './cuentasDelTicket';
import { DOCUMENTOS, type Ticket } from './ticket';

interface Props {
  documento: Ticket['documento'];
  cuentas: Cuentas;
  alVerTicket: () => void;
  alCobrar: () => void;
  cobrando: boolean;
}

/** The ticket in one line, under the products. */
export function Muelle({ documento, cuentas, alVerTicket, alCobrar, cobrando }: Props) {
  const vacio = cuentas.articulos === 0;
  return (
    <View style={e.muelle}>
      <View style={e.cifras} testID="total-del-ticket">
        <TextoQueCabe minimo={0.6} style={letra.cifraM}>
          {enDinero(cuentas.total)}
        </TextoQueCabe>
        <Text numberOfLines={1} style={letra.etiqueta}>
          {`${DOCUMENTOS[documento].label} · ${contar(cuentas.articulos, 'artículo', 'artículos')}`}
        </Text>
      </View>
      <Boton variante="texto" tamano="p" onPress={alVerTicket} style={e.boton}>
        Ver ticket
      </Boton>
      <Boton
        variante="verde"
        tamano="m"
        ancho="auto"
        apagado={vacio}
        cargando={cobrando}
        onPress={alCobrar}
        style={e.boton}
      >
        Cobrar
      </Boton>
    </View>
  );
}

const e = StyleSheet.create({
  muelle: {
    flexDirection: 'row',
    alignItems: 'center',
    padding: 10,
    paddingLeft: 22,
    borderRadius: 34,
    borderWidth: 1,
    borderColor: app.linea2,
    backgroundColor: app.s2,
  },
  cifras: { flex: 1, minWidth: 0 },
  boton: { alignSelf: 'center' },
});
