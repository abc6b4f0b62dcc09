/*
 * Draws two sheets that explain a charge to the seller: what the customer goes through after
 * scanning the QR, and what happens with a link left to be paid later. Both hand a fixed list of
 * steps to Pasos and keep no state. They are visible from the moment they mount, so whoever draws
 * them closes them by taking them away when alCerrar is called.
 */
import { StyleSheet, View } from 'react-native';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import { Bajada, Boton, Carta, Chico, HojaEnPantalla, PasoDeLinea } from '@/ui';

type Paso = readonly [titulo: string, detalle?: string];

/**
 * Titles serve as keys, so two steps of one list can't share one. Numbers start at 1, and with
 * five steps the one at index 4 is shown as 5 and marked as the last.
 */
const Pasos = ({ pasos }: { pasos: readonly Paso[] }) => (
  <Carta>
    {pasos.map(([titulo, detalle], i) => (
      <PasoDeLinea key={titulo} n={i + 1} titulo={titulo} ultimo={i === pasos.length - 1}>
        {detalle}
      </PasoDeLinea>
    ))}
  </Carta>
);

const AL_ESCANEAR: Paso[] = [
  ['Escanea tu QR'],
  ['Paga y deja su correo'],
  ['Wompi nos avisa del pago'],
  ['Emitimos y firmamos'],
  ['Llega a su correo'],
];

const NOTAS = [
  'El checkout no es nuestro: lo dibuja el proveedor del pago. Nosotros sólo leemos el correo que el cliente escribe ahí.',
  'El proveedor lo devuelve al instante. Nuestra confirmación va por otro camino: se consulta hasta que el pago aparezca.',
  'La factura sale en cuanto Hacienda la acepta. Si ya pediste un correo en el mostrador, se usa ése.',
];

export const HojaDeLoQueVe = ({ alCerrar }: { alCerrar: () => void }) => (
  <HojaEnPantalla visible titulo="Lo que ve tu cliente" alCerrar={alCerrar}>
    <View style={e.cuerpo}>
      <Bajada>
        Tú no tecleas nada. El cliente escanea el QR, paga en su teléfono y, en el checkout, escribe
        su nombre y su correo. De ahí lo tomamos: la factura se emite cuando entra el pago y le
        llega sola.
      </Bajada>
      <Pasos pasos={AL_ESCANEAR} />
      {NOTAS.map((nota) => (
        <Chico key={nota}>{nota}</Chico>
      ))}
    </View>
  </HojaEnPantalla>
);

const AL_PAGAR: Paso[] = [
  ['Tu cliente paga con el enlace'],
  ['Emitimos y firmamos la factura', 'Aunque la app esté cerrada'],
  ['Le llega a su correo', 'El que escribe al pagar'],
];

interface Props {
  /**
   * In dollars, not cents: it is formatted without being converted.
   */
  monto: number;
  alVerLinks: () => void;
  alCerrar: () => void;
}

/**
 * Closing the sheet and "Seguir vendiendo" both call alCerrar. The links button calls alVerLinks
 * alone, so that callback has to take the sheet away too if it should go.
 */
export const HojaDePorCobrar = ({ monto, alVerLinks, alCerrar }: Props) => (
  <HojaEnPantalla
    visible
    icono="check"
    titulo="Quedó como cuenta por cobrar."
    alCerrar={alCerrar}
    pie={
      <>
        <Boton onPress={alCerrar}>Seguir vendiendo</Boton>
        <Boton variante="texto" onPress={alVerLinks}>
          Verlo en tus links de pago
        </Boton>
      </>
    }
  >
    <View style={e.cuerpo}>
      <Bajada>{`El enlace de ${formatCurrency(monto)} vive 24 horas. Tú sigues vendiendo.`}</Bajada>
      <Pasos pasos={AL_PAGAR} />
    </View>
  </HojaEnPantalla>
);

const e = StyleSheet.create({ cuerpo: { gap: 14, paddingVertical: 8 } });
