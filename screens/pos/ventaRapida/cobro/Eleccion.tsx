/*
 * Lays out the payment choices of a quick sale: cash with its change, the gateway options, and
 * money already received elsewhere. It holds no state: a chosen bill or method goes up through
 * alCambiar and comes back in `venta`, while cash and gateway presses go to alEfectivo and
 * alTarjeta. `ocupado` and `creando` together decide which control spins and which are disabled.
 */
import { StyleSheet, Text, useWindowDimensions, View } from 'react-native';
import type { Rail } from '@/lib/cobros/pedidoDeCobro';
import { aDolares } from '@/lib/utils/dinero/centavos';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import {
  Aviso,
  Boton,
  Carta,
  Chico,
  Cifra,
  Disco,
  DosBotones,
  Mitad,
  Opcion,
  Opciones,
  Pastilla,
  Sobre,
} from '@/ui';
import { app, letra } from '@/ui/tokens';
import { Billetes } from '../../venta/Billetes';
import { billetesMayores } from '../../venta/efectivo';
import { vueltoDe } from '../useVenta';
import type { VentaRapida } from '../VentaRapida';

/**
 * The key order is the order of the tiles on screen. 'qr' and 'link' ask for the same rail, so
 * what sets them apart is how the finished charge is presented, and the caller has to remember
 * which was pressed. `satisfies` checks each rail while `as const` keeps the exact keys.
 */
export const TARJETAS = {
  qr: {
    icono: 'qr',
    color: 'azul',
    titulo: 'QR en pantalla',
    detalle: 'Lo escanea aquí',
    rail: 'enlace',
  },
  link: {
    icono: 'enlace',
    color: 'violeta',
    titulo: 'Mandar link',
    detalle: 'Por WhatsApp · 24 h',
    rail: 'enlace',
  },
  quickpay: {
    icono: 'quickpay',
    color: 'turquesa',
    titulo: 'Banco o QuickPay',
    detalle: 'Con la app de su banco',
    rail: 'quickpay',
  },
} as const satisfies Record<string, { rail: Rail; [dato: string]: string }>;

/**
 * Derived from the table, so a new entry there becomes a valid choice and gets its tile without
 * another list to update.
 */
export type Tarjeta = keyof typeof TARJETAS;

interface Props {
  venta: VentaRapida;
  documento: string;
  /**
   * True while any registration or charge is under way. With `creando` null the wait is put down
   * to the cash button, which then spins; with 'link' set, that tile spins and cash is disabled.
   */
  ocupado: boolean;
  /** The option whose charge is being made. */
  creando: Tarjeta | null;
  /**
   * Shows the notice that card charges were just activated; it does not enable or disable the
   * tiles.
   */
  recienActivado: boolean;
  /**
   * Takes partial changes. 'Mi terminal' and 'Transferencia' merely set `metodo` to '02' or '05'
   * here: nothing is registered until the parent's panel for that method is confirmed.
   */
  alCambiar: (cambios: Partial<VentaRapida>) => void;
  /**
   * Can be pressed with no bill chosen, since a null `billete` means exact money.
   */
  alEfectivo: () => void;
  /**
   * Receives the key of the tile and not its rail, because two tiles share one.
   */
  alTarjeta: (cual: Tarjeta) => void;
}

/** Every way that a customer can pay. */
export function Eleccion({
  venta,
  documento,
  ocupado,
  creando,
  recienActivado,
  alCambiar,
  alEfectivo,
  alTarjeta,
}: Props) {
  // Below 360 points just two bills fit beside each other: 359 shows two, 360 shows three.
  const cuantos = useWindowDimensions().width < 360 ? 2 : 3;
  // Recomputed on every render from the sale, so picking a bill updates it at once. It is
  // highlighted only above zero; with exact money it stays grey.
  const vuelto = vueltoDe(venta);
  return (
    <View style={e.cuerpo}>
      <View style={e.cabeza}>
        <Sobre>¿Cómo te paga?</Sobre>
        <Cifra monto={aDolares(venta.centavos)} tam="l" />
        <Pastilla style={e.centrada}>{documento}</Pastilla>
      </View>

      <Carta style={e.efectivo}>
        <View style={e.fila}>
          <Disco icono="efectivo" />
          <View style={e.llena}>
            <Text style={letra.filaTitulo}>Efectivo</Text>
            <Text style={letra.filaDetalle}>¿Con cuánto te pagó?</Text>
          </View>
          <View
            accessible
            accessibilityLabel={`Vuelto: ${formatCurrency(vuelto)}`}
            style={e.vuelto}
          >
            <Text style={letra.etiqueta}>Vuelto</Text>
            <Text style={[letra.cifraM, { color: vuelto > 0 ? app.menta : app.texto3 }]}>
              {formatCurrency(vuelto)}
            </Text>
          </View>
        </View>
        <Billetes
          billetes={billetesMayores(venta.centavos).slice(0, cuantos)}
          elegido={venta.billete}
          alElegir={(billete) => alCambiar({ billete })}
        />
        <Boton
          variante="verde"
          apagado={!!creando}
          cargando={ocupado && !creando}
          onPress={alEfectivo}
        >
          Cobrar en efectivo
        </Boton>
      </Carta>

      {recienActivado && (
        <Aviso tono="ok" titulo="Cobros con tarjeta activados">
          Ya puedes cobrar con QR o con un link.
        </Aviso>
      )}
      <Sobre style={e.seccion}>Con tarjeta o banco</Sobre>
      <Opciones>
        {(Object.keys(TARJETAS) as Tarjeta[]).map((cual) => (
          <Opcion
            key={cual}
            {...TARJETAS[cual]}
            tenida={cual === 'link'}
            cargando={creando === cual}
            apagada={ocupado && creando !== cual}
            onPress={() => alTarjeta(cual)}
          />
        ))}
      </Opciones>

      <Sobre style={e.seccion}>¿Ya te pagó por fuera?</Sobre>
      <DosBotones>
        <Mitad>
          <Boton
            variante="suave"
            tamano="m"
            icono="terminal"
            apagado={ocupado}
            accessibilityLabel="Tarjeta en mi terminal: ya la pasaste en el datáfono de tu banco"
            onPress={() => alCambiar({ metodo: '02' })}
          >
            Mi terminal
          </Boton>
        </Mitad>
        <Mitad>
          <Boton
            variante="suave"
            tamano="m"
            icono="transferencia"
            apagado={ocupado}
            accessibilityLabel="Transferencia: ya la viste llegar a tu cuenta"
            onPress={() => alCambiar({ metodo: '05' })}
          >
            Transferencia
          </Boton>
        </Mitad>
      </DosBotones>
      <Chico style={e.nota}>Al confirmarse el pago, la factura y el cierre se generan solos.</Chico>
    </View>
  );
}

/**
 * `minWidth: 0` lets the text column shrink, so that a long change amount keeps its room in the
 * row.
 */
const e = StyleSheet.create({
  cuerpo: { gap: 10 },
  cabeza: { alignItems: 'center', gap: 6, marginBottom: 4 },
  centrada: { alignSelf: 'center' },
  efectivo: { gap: 12, padding: 14 },
  fila: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  llena: { flex: 1, minWidth: 0 },
  vuelto: { alignItems: 'flex-end' },
  seccion: { marginTop: 6 },
  nota: { textAlign: 'center' },
});
