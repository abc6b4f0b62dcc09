/*
 * Shared pieces for saying how a payment was made, used for a whole sale and for one part alike.
 * `METODOS` lists the methods offered, and the picker, the labels and the type `Metodo` follow
 * from it. The form keeps the cash as typed text; `cambioDe` compares it with the amount due, and
 * the sign of the result decides whether the payment is blocked, exact or gives change. The
 * components hold no form state and report each edit as a new form.
 */
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { etiquetaDe } from '@/lib/fiscal/catalogos/formasDePago';
import { aDolares, type Centavos } from '@/lib/utils/dinero/centavos';
import { leerMonto } from '@/lib/utils/dinero/filtrarMonto';
import { formatNumber } from '@/lib/utils/dinero/formatCurrency';
import type { EfectivoRecibido } from '@/lib/ventas/efectivoRecibido';
import { Aviso, Disco, toque } from '@/ui';
import { CampoMonto } from '@/ui/controles/CampoMonto';
import { FAMILIA } from '@/ui/familia';
import { TextoQueCabe } from '@/ui/marco/TextoQueCabe';
import { useCederElPaso } from '@/ui/rebote/useCederElPaso';
import { app, letra } from '@/ui/tokens';
import { Billetes } from '../../venta/Billetes';
import { billetesSugeridos, cambioDe } from '../../venta/efectivo';
import { enDinero } from '../ticket/cuentasDelTicket';

/**
 * The keys are the codes that the sale carries as its payment method. Their order here is the
 * order on screen, as `Object.keys` keeps it for keys with a leading zero. `confirma` is for the
 * whole sale and `confirmaParte` for one part.
 */
export const METODOS = {
  '01': {
    icono: 'efectivo',
    color: 'verde',
    confirma: 'Cobrado en efectivo',
    confirmaParte: 'Cobrado en efectivo',
  },
  '02': {
    icono: 'tarjeta',
    color: 'azul',
    confirma: 'Cobrado con tarjeta',
    confirmaParte: 'Cobrada en terminal',
  },
  '05': {
    icono: 'transferencia',
    color: 'violeta',
    confirma: 'Transferencia recibida',
    confirmaParte: 'Transferencia recibida',
  },
} as const;

export type Metodo = keyof typeof METODOS;

/** What the cashier has said of one payment so far. */
export interface FormaDePagar {
  /**
   * Cash is the only method for which the two fields below count.
   */
  metodo: Metodo;
  /** The cash handed over, as typed; empty is exact money. */
  entregado: string;
  /** The field for any other amount is open. */
  otro: boolean;
}

/**
 * A code that is not offered here, as an older or foreign choice might bring, falls back to cash.
 * It also starts with nothing typed, which means exact money.
 */
export const formaNueva = (metodo: string): FormaDePagar => ({
  metodo: metodo in METODOS ? (metodo as Metodo) : '01',
  entregado: '',
  otro: false,
});

/**
 * Other methods are not held back, whatever cash text is left from before.
 */
export const noAlcanza = ({ metodo, entregado }: FormaDePagar, debe: Centavos): boolean =>
  metodo === '01' && cambioDe(debe, entregado) < 0;

/** The bill and its change; null when nothing goes back. `debe` has the tip inside. */
export function efectivoDe(
  { metodo, entregado }: FormaDePagar,
  debe: Centavos,
  propina: Centavos,
): EfectivoRecibido | null {
  // Positive is change to give back, negative is money missing. For methods other than cash it is
  // forced to 0, so leftover text yields no record.
  const cambio = metodo === '01' ? cambioDe(debe, entregado) : 0;
  // Money that falls short also gives null here; callers must stop it earlier with `noAlcanza`.
  if (cambio <= 0) return null;
  // The bill is rebuilt from the cents and not read from the text. With 1100 due, 100 of it tip,
  // and 20 handed over, the change is 900, so this gives 20, 9 and 1 in dollars.
  return {
    billete: aDolares(debe + cambio),
    vuelto: aDolares(cambio),
    propina: aDolares(propina),
  };
}

interface Props {
  forma: FormaDePagar;
  alCambiar: (forma: FormaDePagar) => void;
}

export function Metodos({ forma, alCambiar }: Props) {
  // What each asks for is of another height, and all above it moves.
  useCederElPaso(forma.metodo);
  return (
    <View accessibilityRole="radiogroup" accessibilityLabel="Método de cobro" style={e.metodos}>
      {(Object.keys(METODOS) as Metodo[]).map((metodo) => (
        <Pressable
          key={metodo}
          accessibilityRole="radio"
          aria-checked={metodo === forma.metodo}
          onPress={() => {
            toque();
            // The typed cash stays in the form, so going to another method and back does not lose
            // it.
            alCambiar({ ...forma, metodo });
          }}
          style={[e.metodo, metodo === forma.metodo && e.elegido]}
        >
          <Disco tamano="p" icono={METODOS[metodo].icono} color={METODOS[metodo].color} />
          <TextoQueCabe minimo={0.8} style={e.nombre}>
            {etiquetaDe(metodo)}
          </TextoQueCabe>
        </Pressable>
      ))}
    </View>
  );
}

/**
 * `debe` is the sum that the cash must cover: total plus tip for a whole sale, or the amount of
 * the one part.
 */
interface PropsDeEfectivo extends Props {
  debe: Centavos;
  titulo: string;
  /** Of the field for any other amount. */
  etiqueta: string;
}

/** What was handed over, and the change. */
export function Efectivo({ forma, alCambiar, debe, titulo, etiqueta }: PropsDeEfectivo) {
  // Worked out on each render, so it follows both the typing and a change in the amount due.
  const cambio = cambioDe(debe, forma.entregado);
  // With 1100 cents due, 10 gives -100 and reads 'Faltan', 20 gives 900 and reads 'Cambio', and an
  // empty field reads 'Justo'. The sign is shown through word and color, which is why the figure
  // uses the absolute value.
  const [estado, color] =
    cambio < 0 ? ['Faltan', app.rojo] : cambio > 0 ? ['Cambio', app.menta] : ['Justo', app.texto2];
  // Picking a bill closes the free field and replaces the text; a null bill clears it, which is
  // exact money again. Opening the free field also clears it, so the earlier bill does not linger
  // as if it had been typed.
  return (
    <View style={e.efectivo}>
      <View style={e.cabeza}>
        <Text style={[letra.valor, e.llena]}>{titulo}</Text>
        <Text accessibilityLiveRegion="polite" style={[letra.chico, { color }]}>
          {`${estado} `}
          <Text style={[letra.cifraM, { color }]}>{enDinero(Math.abs(cambio))}</Text>
        </Text>
      </View>
      <Billetes
        billetes={billetesSugeridos(debe)}
        elegido={forma.otro ? 'otro' : leerMonto(forma.entregado)}
        alElegir={(billete) => alCambiar({ ...forma, otro: false, entregado: `${billete ?? ''}` })}
        alOtro={() => alCambiar({ ...forma, otro: true, entregado: '' })}
      />
      {forma.otro && (
        <CampoMonto
          autoFocus
          etiqueta={etiqueta}
          placeholder={`${formatNumber(aDolares(debe))} exactos`}
          value={forma.entregado}
          onChangeText={(entregado) => alCambiar({ ...forma, entregado })}
        />
      )}
      {cambio < 0 && (
        <Aviso tono="error" titulo={`Faltan ${enDinero(-cambio)}`}>
          El efectivo no cubre el total.
        </Aviso>
      )}
    </View>
  );
}

/**
 * The border of `metodo` is there but transparent, so choosing one recolors it without shifting
 * the layout. `minWidth: 0` lets the three share the row evenly whatever the length of their
 * names.
 */
const e = StyleSheet.create({
  metodos: { flexDirection: 'row', gap: 8 },
  metodo: {
    flex: 1,
    minWidth: 0,
    alignItems: 'center',
    gap: 6,
    paddingVertical: 10,
    paddingHorizontal: 4,
    borderRadius: 22,
    borderWidth: 1.5,
    borderColor: 'transparent',
    backgroundColor: app.s3,
  },
  elegido: { borderColor: app.menta, backgroundColor: app.s4 },
  nombre: { fontFamily: FAMILIA.sansMedia, fontSize: 14, lineHeight: 18, color: app.texto },
  efectivo: { gap: 12, padding: 14, borderRadius: 22, backgroundColor: app.s1 },
  cabeza: { flexDirection: 'row', alignItems: 'baseline', gap: 8 },
  llena: { flex: 1 },
});
