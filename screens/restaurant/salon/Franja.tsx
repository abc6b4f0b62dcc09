/*
 * Shows the selected table in a card: its title and consumption, warnings about its money, its
 * booking and the actions that fit its state. It keeps no state of its own: the figures arrive
 * worked out in a MesaDelPlano, and each press goes out through a callback. What is shown depends
 * mostly on the counts of accounts and not on the table's state, because a table whose accounts
 * all have documents can count as free while they are still open.
 */
import { StyleSheet, Text, View } from 'react-native';
import { contar } from '@/lib/utils/texto/contar';
import { Boton, Carta, Chico, H2 } from '@/ui';
import { app, letra, medidas } from '@/ui/tokens';
import { ESTADOS } from '../colores';
import { ChipResaltado } from '../piezas';
import type { MesaDelPlano } from '../reglas/plano';
import type { Reserva } from '../reglas/reservas';
import { monto, personas, tituloDeMesa } from '../reglas/textos';

/**
 * None of these marks is among the statuses in VIVAS, so a booking whose status becomes one of
 * them no longer shows on its table. The `as const` keeps the literals, from which Marcar takes
 * the only marks it accepts.
 */
const MARCAS = [
  ['seated', 'Ya llegó'],
  ['no_show', 'No llegó'],
  ['cancelled', 'Cancelar'],
] as const;

/**
 * The id is the booking's, not the table's.
 */
type Marcar = (id: string, marca: (typeof MARCAS)[number][0]) => void;

function comoVa({ vencida, retiene, minutosPara }: Reserva): string {
  if (vencida) return 'Pasó la hora y la gracia: la mesa volvió a estar disponible.';
  if (retiene) return 'La mesa está retenida para esta reserva.';
  // Reached only with more than 45 minutes left, since anything nearer either holds the table or
  // has expired, so the number is never negative here.
  return `Faltan ${minutosPara} min. La mesa se puede seguir usando.`;
}

function CajaDeReserva({ reserva, alMarcar }: { reserva: Reserva; alMarcar: Marcar }) {
  const { id, nombre, horaLegible, vencida, retiene } = reserva;
  return (
    <View style={[e.reserva, retiene && { borderColor: ESTADOS.reservada.color }]}>
      <Text style={letra.cuerpo}>
        {`${vencida ? 'No llegó · ' : ''}${nombre} · ${horaLegible} · ${personas(reserva.personas)}`}
      </Text>
      <Chico>{comoVa(reserva)}</Chico>
      <View style={e.marcas}>
        {MARCAS.map(([marca, texto]) => (
          <ChipResaltado key={marca} onPress={() => alMarcar(id, marca)} style={e.marca}>
            {texto}
          </ChipResaltado>
        ))}
      </View>
    </View>
  );
}

/**
 * The two states named first win even over open accounts. After them the count of accounts decides
 * and 'libre' is not tested, so a fully documented table still lists its accounts. With two
 * accounts, one documented and no tip, the text has the count of two and then the one with its
 * document.
 */
function detalleDe(mesa: MesaDelPlano): string {
  const { estado, cuentasAbiertas, cuentasConDocumento, propinaCentavos } = mesa;
  if (estado === 'reservada') return 'Reservada — lo decidió alguien, no se calcula';
  if (estado === 'limpieza') return 'En limpieza — lo decidió alguien, no se calcula';
  if (cuentasAbiertas === 0) return `Libre · ${mesa.capacidad} lugares`;
  return [
    contar(cuentasAbiertas, 'cuenta abierta', 'cuentas abiertas'),
    cuentasConDocumento > 0 ? ` · ${cuentasConDocumento} ya con documento` : ', ninguna cobrada',
    propinaCentavos > 0 ? ` · ${monto(propinaCentavos)} de propina` : '',
  ].join('');
}

interface Props {
  mesa: MesaDelPlano;
  /**
   * While true, the release button is dimmed and its label says that the release is under way.
   */
  liberando: boolean;
  alMarcar: Marcar;
  alReservar: () => void;
  alLiberar: () => void;
  alAbrir: () => void;
}

/** The selected table, under the plan. */
export function Franja({ mesa, liberando, alMarcar, alReservar, alLiberar, alAbrir }: Props) {
  const conCuentas = mesa.cuentasAbiertas > 0;
  // Without the first condition a table with no accounts would pass as paid, since 0 equals 0.
  // When true, the release button appears in green and the one that opens the accounts steps back
  // to the soft variant.
  const pagada = conCuentas && mesa.cuentasConDocumento === mesa.cuentasAbiertas;
  return (
    <Carta style={e.franja}>
      <View style={e.cabeza}>
        <View style={e.textos}>
          <H2 numberOfLines={1}>
            {tituloDeMesa(mesa.numero) + (mesa.personas > 0 ? ` · ${personas(mesa.personas)}` : '')}
          </H2>
          <Chico>{detalleDe(mesa)}</Chico>
        </View>
        <Text style={[letra.cifraM, !conCuentas && e.apagado]}>
          {conCuentas ? monto(mesa.consumoCentavos) : '—'}
        </Text>
      </View>
      {!mesa.cuadra && (
        <Chico style={e.descuadre}>
          El reparto de esta mesa no cuadra. No la cobres: avisa y vuelve a abrirla.
        </Chico>
      )}
      {mesa.huerfanosCentavos > 0 && (
        <Chico style={e.sinCuenta}>{monto(mesa.huerfanosCentavos)} sin cuenta asignada</Chico>
      )}
      {mesa.reserva && <CajaDeReserva reserva={mesa.reserva} alMarcar={alMarcar} />}
      {!conCuentas && !mesa.reserva && (
        <Boton variante="contorno" tamano="m" onPress={alReservar}>
          Reservar esta mesa
        </Boton>
      )}
      {pagada && (
        <Boton variante="verde" tamano="m" apagado={liberando} onPress={alLiberar}>
          {liberando ? 'Liberando…' : 'Liberar la mesa'}
        </Boton>
      )}
      <Boton variante={pagada ? 'suave' : 'primario'} tamano="m" onPress={alAbrir}>
        {conCuentas ? 'Ver las cuentas' : 'Abrir primera cuenta'}
      </Boton>
    </Carta>
  );
}

const e = StyleSheet.create({
  franja: { gap: 10 },
  cabeza: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  textos: { flex: 1, minWidth: 0, gap: 2 },
  apagado: { color: app.texto3 },
  descuadre: { color: app.rojo },
  sinCuenta: { color: app.ambar },
  reserva: {
    padding: 12,
    gap: 2,
    borderRadius: medidas.radioCampo,
    borderWidth: 1,
    borderColor: app.linea2,
  },
  marcas: { flexDirection: 'row', gap: 6, marginTop: 8 },
  marca: { flex: 1, justifyContent: 'center', paddingHorizontal: 0 },
});
