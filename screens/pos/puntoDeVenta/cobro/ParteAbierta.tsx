/*
 * Holds and edits the one part of a split payment that is being collected. `abrirParte` turns a
 * stored part into an editable form with the amount as text, and `parteDe` reads it back into
 * cents, which is how the checks and the view see it. No state is kept here: each change goes up
 * as a whole new `Abierta`.
 */
import { StyleSheet, View } from 'react-native';
import { aCentavos, aDolares, type Centavos } from '@/lib/utils/dinero/centavos';
import { leerMonto } from '@/lib/utils/dinero/filtrarMonto';
import { formatNumber } from '@/lib/utils/dinero/formatCurrency';
import { Aviso, Bajada, Boton, Chico, Cifra, Fila, Grupo } from '@/ui';
import { CampoMonto } from '@/ui/controles/CampoMonto';
import { enDinero } from '../ticket/cuentasDelTicket';
import { Efectivo, type FormaDePagar, formaNueva, Metodos, noAlcanza } from './piezas';
import type { Parte } from './reparto';

/** The part that is being collected, as the cashier has it so far. */
export interface Abierta extends FormaDePagar {
  id: string;
  /**
   * Kept as typed, so half-written amounts survive between renders; cents are worked out with
   * `parteDe` when needed.
   */
  monto: string;
  /** The amount's field is open. */
  editando: boolean;
}

/**
 * A part without an amount proposes all that remains and opens its field. With 0 cents and 750
 * remaining, the text stands for 7.50 and `editando` is true; a part of 300 opens at 3.00 with the
 * field closed.
 */
export const abrirParte = ({ id, method, centavos }: Parte, resta: Centavos): Abierta => ({
  ...formaNueva(method),
  id,
  monto: formatNumber(aDolares(centavos || resta)),
  editando: centavos === 0,
});

/**
 * Text that cannot be read as an amount counts as 0 cents, which `sePuedeCobrar` refuses.
 */
export const parteDe = ({ id, metodo, monto }: Abierta): Parte => ({
  id,
  method: metodo,
  centavos: aCentavos(leerMonto(monto) ?? 0),
});

/**
 * With 750 cents remaining, 800 is refused and 750 is accepted, unless it is in cash and the bill
 * typed is for less, such as 5.00. The cash is compared with this part, not with the whole sale.
 */
export function sePuedeCobrar(abierta: Abierta, resta: Centavos): boolean {
  const { centavos } = parteDe(abierta);
  return centavos > 0 && centavos <= resta && !noAlcanza(abierta, centavos);
}

interface Props {
  abierta: Abierta;
  total: Centavos;
  /**
   * Still includes the open part, so a last part may be equal to it.
   */
  resta: Centavos;
  alCambiar: (abierta: Abierta) => void;
  alQr: () => void;
}

export function ParteAbierta({ abierta, total, resta, alCambiar, alQr }: Props) {
  const { centavos } = parteDe(abierta);
  // Merges over the current part. `Metodos` and `Efectivo` know only the payment fields, and the
  // merge is what guarantees that `id` and `monto` are kept when they report a change.
  const cambiar = (cambio: Partial<Abierta>) => alCambiar({ ...abierta, ...cambio });
  // The amount typed drives everything below it: the cash due, the transfer text and the error
  // when it exceeds what remains. An excess is shown but not cut down, so the cashier corrects it
  // and the footer button stays off meanwhile.
  return (
    <>
      <View style={e.cabeza}>
        <Cifra monto={aDolares(centavos)} tam="l" />
        <Chico>{`De ${enDinero(total)} · faltan ${enDinero(resta)}`}</Chico>
        {!abierta.editando && (
          <Boton
            variante="texto"
            tamano="m"
            icono="lapiz"
            onPress={() => cambiar({ editando: true })}
          >
            Cambiar el monto
          </Boton>
        )}
      </View>
      {abierta.editando && (
        <CampoMonto
          autoFocus
          selectTextOnFocus
          etiqueta="Monto de esta parte"
          placeholder={formatNumber(aDolares(resta))}
          value={abierta.monto}
          onChangeText={(monto) => cambiar({ monto })}
          error={centavos > resta}
        />
      )}
      {centavos > resta && (
        <Aviso tono="error" titulo={`Sólo faltan ${enDinero(resta)}`}>
          Una parte no puede pasar de lo que falta cobrar.
        </Aviso>
      )}
      <Metodos forma={abierta} alCambiar={cambiar} />
      {abierta.metodo === '01' && (
        <Efectivo
          forma={abierta}
          alCambiar={cambiar}
          debe={centavos}
          titulo="Con cuánto te pagó"
          etiqueta="Con cuánto te pagó"
        />
      )}
      {abierta.metodo === '02' && (
        <>
          <Grupo>
            <Fila
              icono="qr"
              color="azul"
              titulo="Cobrar con QR o link"
              detalle="La persona escanea y paga desde su teléfono"
              detalleLibre
              onPress={alQr}
            />
          </Grupo>
          <Bajada style={e.nota}>O cóbrala en tu terminal física y confirma abajo.</Bajada>
        </>
      )}
      {abierta.metodo === '05' && (
        <Bajada
          style={e.nota}
        >{`Cuando veas ${enDinero(centavos)} en tu banco, confirma abajo.`}</Bajada>
      )}
    </>
  );
}

const e = StyleSheet.create({
  cabeza: { alignItems: 'center', gap: 4, marginTop: 6 },
  nota: { textAlign: 'center', fontSize: 14 },
});
