/*
 * Lists the parts of a split payment and lets the cashier divide, add or open them. The figures
 * come from the `reparto` and the total on each render, and changes go up as a new `reparto`
 * instead of being kept here. Once a part has been collected, a progress card appears and the
 * texts speak of what is left.
 */
import { StyleSheet, Text, View } from 'react-native';
import { etiquetaDe } from '@/lib/fiscal/catalogos/formasDePago';
import type { Centavos } from '@/lib/utils/dinero/centavos';
import { Av, Boton, Carta, Chico, Chip, Disco, Fila, Grupo, Medidor } from '@/ui';
import { app, letra } from '@/ui/tokens';
import { enDinero } from '../ticket/cuentasDelTicket';
import {
  conOtraParte,
  dividir,
  estaCobrada,
  loCobrado,
  loQueResta,
  type Parte,
  porCobrar,
  type Reparto,
} from './reparto';

/**
 * How many equal parts the chips offer.
 */
const IGUALES = [2, 3, 4, 5];

interface Props {
  reparto: Reparto;
  total: Centavos;
  /** Beside the total, and in none of the parts. */
  propina: Centavos;
  alCambiar: (reparto: Reparto) => void;
  alAbrir: (parte: Parte) => void;
}

/** The parts of a split payment, and how far it has come. */
export function Partes({ reparto, total, propina, alCambiar, alAbrir }: Props) {
  const cobrado = loCobrado(reparto);
  const resta = loQueResta(reparto, total);
  // Goes by the list of collected parts, not by the amount, and it switches the whole view from
  // planning to progress.
  const empezado = reparto.cobradas.length > 0;

  // Paid and unpaid parts share one list, so each keeps its number when it is collected: after
  // part 1 is paid, the next is still 'Parte 2'.
  const fila = (parte: Parte, i: number) => {
    const nombre = `Parte ${i + 1}`;
    // A part that has no amount yet shows a dash; it can still be opened, and then takes what
    // remains as its proposal.
    const monto = parte.centavos > 0 ? enDinero(parte.centavos) : '—';
    // A collected part has no press action, so it cannot be opened again from here. The wrapping
    // view makes the row a single element for screen readers, announced as collected.
    return estaCobrada(reparto, parte) ? (
      <View key={parte.id} accessible accessibilityLabel={`${nombre}, cobrada`}>
        <Fila
          izquierda={<Disco icono="check" grosor="grueso" />}
          titulo={nombre}
          detalle={`${etiquetaDe(parte.method)}${parte.method === '01' ? ' · ya está en tu caja' : ''}`}
          detalleLibre
          monto={monto}
          estado={{ tono: 'ok', texto: 'Cobrada' }}
        />
      </View>
    ) : (
      <Fila
        key={parte.id}
        izquierda={<Av texto={String(i + 1)} tinte="neutro" />}
        titulo={nombre}
        detalle="Toca para cobrarla"
        monto={monto}
        accessibilityLabel={`Cobrar la parte ${i + 1}, ${monto}`}
        onPress={() => alAbrir(parte)}
      />
    );
  };

  // The meter divides what was collected by the total, so 500 of 2000 cents fills a quarter. A
  // chip lights up when its number matches the count of unpaid parts, whether or not they are
  // equal: with one of four collected, the 3 is lit. The button to add a part goes away when
  // nothing remains to be charged.
  return (
    <>
      {empezado && (
        <Carta style={e.avance}>
          <View style={e.fila}>
            <View style={e.llena}>
              <Text style={letra.etiqueta}>Cobrado</Text>
              <Text style={[letra.cifraM, e.cobrado]}>{enDinero(cobrado)}</Text>
            </View>
            <View style={e.derecha}>
              <Text style={letra.etiqueta}>Falta</Text>
              <Text style={letra.cifraM}>{enDinero(resta)}</Text>
            </View>
          </View>
          <Medidor avance={cobrado / total} />
        </Carta>
      )}
      <View style={e.fila}>
        <Text style={[letra.valor, e.llena]}>
          {empezado ? 'Lo que falta, en' : 'Partes iguales'}
        </Text>
        {IGUALES.map((cuantas) => (
          <Chip
            key={cuantas}
            activo={porCobrar(reparto).length === cuantas}
            accessibilityLabel={`Dividir en ${cuantas} partes iguales`}
            onPress={() => alCambiar(dividir(reparto, total, cuantas))}
            style={e.cuantas}
          >
            {cuantas}
          </Chip>
        ))}
      </View>
      <Grupo>{reparto.partes.map(fila)}</Grupo>
      {resta > 0 && (
        <Boton
          variante="contorno"
          punteado
          tamano="m"
          icono="mas"
          onPress={() => alCambiar(conOtraParte(reparto))}
        >
          Agregar una parte
        </Boton>
      )}
      {propina > 0 && (
        <Chico
          style={e.nota}
        >{`La propina de ${enDinero(propina)} no va en las partes: recíbela aparte.`}</Chico>
      )}
      {!empezado && (
        <Chico style={e.nota}>
          Cada parte se guarda en tu caja en cuanto entra. La factura sale por el total al cobrar la
          última.
        </Chico>
      )}
    </>
  );
}

/**
 * `cuantas` is a circle: the radius is half of its 42 point sides, and the side padding is removed
 * so that the digit fits.
 */
const e = StyleSheet.create({
  avance: { gap: 12 },
  fila: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  llena: { flex: 1 },
  derecha: { alignItems: 'flex-end' },
  cobrado: { color: app.menta },
  cuantas: {
    width: 42,
    height: 42,
    borderRadius: 21,
    justifyContent: 'center',
    paddingHorizontal: 0,
  },
  nota: { textAlign: 'center' },
});
