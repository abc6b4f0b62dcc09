/*
 * Lists the dishes ordered at the table, each with its price and who pays for it, or an invitation
 * to start when there are none. `quienPaga` turns a line's destination into the text and the
 * colour shared by the side mark and that text. The rows only report the line id: where a moved
 * dish goes and how one is deleted is up to the callbacks.
 */
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { Boton, Grupo, Vacio } from '@/ui';
import { app, letra } from '@/ui/tokens';
import { colorDeCuenta } from '../colores';
import type { Detalle, LineaDelDetalle } from '../reglas/detalle';
import type { Cuenta } from '../reglas/filas';
import { monto } from '../reglas/textos';

/**
 * The destination decides before the account id is looked at. A dish shared in pieces of 500 and
 * 500 cents lists both amounts joined by a plus, in the blue that the share button also uses.
 */
function quienPaga({ destino, cuentaId, trozos }: LineaDelDetalle, cuentas: readonly Cuenta[]) {
  if (destino === 'huerfana')
    return { color: app.rojo, texto: 'Sin cuenta — nadie la paga todavía' };
  if (destino === 'compartida') {
    const partes = trozos.map(({ centavos }) => monto(centavos));
    return { color: app.azul, texto: `Compartida — ${partes.join(' + ')}` };
  }
  // An id that matches no account still gets a text, and `colorDeCuenta` gives it the neutral
  // grey, not the red of an unassigned dish.
  const texto = cuentas.find(({ id }) => id === cuentaId)?.nombre ?? 'Sin cuenta';
  return { color: colorDeCuenta(cuentas, cuentaId), texto };
}

const SIN_PLATOS = {
  titulo: 'Toma la orden',
  texto: 'Agrega de la carta y toca cada plato para mandarlo a su cuenta.',
  boton: 'Tomar la orden',
};
const SIN_CUENTAS = {
  titulo: 'Abre la primera cuenta',
  texto:
    'Una cuenta es un grupo que paga junto: «Mamá» por cinco, «Tía» por tres. Cada una lleva su documento.',
  boton: 'Abrir la primera cuenta',
};

interface Props {
  detalle: Detalle;
  alMover: (id: string) => void;
  alBorrar: (id: string) => void;
  alEmpezar: () => void;
}

/** The table's order: a touch moves a dish, a long one deletes it. */
export function Platos({ detalle: { lineas, cuentas }, alMover, alBorrar, alEmpezar }: Props) {
  if (lineas.length === 0) {
    // An empty table needs different words with and without accounts, but both buttons call the
    // same `alEmpezar`. The choice between the menu and the account form is therefore left to that
    // callback.
    const { titulo, texto, boton } = cuentas.length > 0 ? SIN_PLATOS : SIN_CUENTAS;
    return (
      <Vacio titulo={titulo} texto={texto} style={e.vacio}>
        <Boton ancho="auto" tamano="m" onPress={alEmpezar}>
          {boton}
        </Boton>
      </Vacio>
    );
  }
  return (
    <Grupo sangria={32}>
      {lineas.map((linea) => {
        const { id, cantidad, descripcion } = linea;
        const { color, texto } = quienPaga(linea, cuentas);
        // The texts are not selectable so that holding a finger or the mouse on them reaches the
        // row's long press instead of starting a text selection.
        return (
          <Pressable
            key={id}
            accessibilityRole="button"
            accessibilityHint="Toca para moverlo a la cuenta elegida. Mantén presionado para quitarlo."
            onPress={() => alMover(id)}
            onLongPress={() => alBorrar(id)}
            style={({ pressed }) => [e.plato, pressed && e.hundido]}
          >
            <View style={[e.marca, { backgroundColor: color }]} />
            <View style={e.textos}>
              <Text selectable={false} style={letra.filaTitulo}>
                {cantidad > 1 ? `${cantidad} × ${descripcion}` : descripcion}
              </Text>
              <Text selectable={false} style={[letra.filaDetalle, { color }]}>
                {texto}
              </Text>
            </View>
            <Text selectable={false} style={letra.monto}>
              {monto(linea.centavos)}
            </Text>
          </Pressable>
        );
      })}
    </Grupo>
  );
}

const e = StyleSheet.create({
  vacio: { flex: 1, justifyContent: 'center' },
  plato: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingHorizontal: 16,
    paddingVertical: 12,
  },
  hundido: { backgroundColor: app.s2 },
  marca: { width: 4, alignSelf: 'stretch', borderRadius: 2 },
  textos: { flex: 1, minWidth: 0 },
});
