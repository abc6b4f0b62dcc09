/*
 * Shows what the cashier needs for a sale paid in one form: the method picker, then the cash
 * entry, the card options or the transfer note. The choice is controlled from above through
 * `forma` and `alCambiar`, and confirming it happens in the sheet's footer. The card rows are
 * different: they leave this path and start a gateway charge at once through `alPasarela`.
 */
import { StyleSheet } from 'react-native';
import type { Rail } from '@/lib/cobros/pedidoDeCobro';
import { puedeMandarLink } from '@/lib/cobros/puedeMandarLink';
import type { Centavos } from '@/lib/utils/dinero/centavos';
import { Bajada, Fila, Grupo, Sobre } from '@/ui';
import { enDinero } from '../ticket/cuentasDelTicket';
import type { Ticket } from '../ticket/ticket';
import { Efectivo, type FormaDePagar, Metodos } from './piezas';

interface Props {
  ticket: Ticket;
  total: Centavos;
  /** Beside the total: in hand, by terminal or transfer it comes with it; the gateway charges the document. */
  propina: Centavos;
  forma: FormaDePagar;
  alCambiar: (forma: FormaDePagar) => void;
  /**
   * `comoLink` asks for a link to send instead of a code on the screen; both go by the 'enlace'
   * rail.
   */
  alPasarela: (rail: Rail, comoLink?: boolean) => void;
}

/** The whole sale in one form of payment. */
export function MetodoUnico({ ticket, total, propina, forma, alCambiar, alPasarela }: Props) {
  // What the cashier must receive by hand. With a total of $10.00 and a tip of $1.00 this is
  // $11.00, while the QR charges $10.00 and the tip is collected apart.
  const debe = total + propina;
  // When a link cannot be sent the row stays visible in gray, without an action, and shows the
  // reason in place of its usual detail.
  const link = puedeMandarLink({ documento: ticket.documento, mesa: !!ticket.mesa });
  // The tip note changes with the method: for cards it warns that the gateway leaves the tip out,
  // for the others it spells out the sum. The terminal and transfer texts use the sum too, since
  // those amounts are keyed in or checked by hand.
  return (
    <>
      <Sobre>Método de cobro</Sobre>
      <Metodos forma={forma} alCambiar={alCambiar} />
      {propina > 0 && (
        <Bajada style={e.nota}>
          {forma.metodo === '02'
            ? `El QR y QuickPay cobran ${enDinero(total)}: la propina de ${enDinero(propina)} va aparte.`
            : `${enDinero(total)} + ${enDinero(propina)} de propina = ${enDinero(debe)}`}
        </Bajada>
      )}
      {forma.metodo === '01' && (
        <Efectivo
          forma={forma}
          alCambiar={alCambiar}
          debe={debe}
          titulo="Con cuánto te pagaron"
          etiqueta="Otro monto"
        />
      )}
      {forma.metodo === '02' && (
        <>
          <Grupo>
            <Fila
              icono="qr"
              color="azul"
              titulo="QR en pantalla"
              detalle="Lo escanea aquí y paga desde su teléfono"
              detalleLibre
              onPress={() => alPasarela('enlace')}
            />
            <Fila
              icono="enlace"
              color={link.si ? 'violeta' : 'gris'}
              titulo="Mandar link"
              detalle={link.si ? 'Por WhatsApp: te paga desde donde esté' : link.porque}
              detalleLibre
              onPress={link.si ? () => alPasarela('enlace', true) : undefined}
            />
            <Fila
              icono="quickpay"
              color="turquesa"
              titulo="Banco o QuickPay"
              detalle="Lo escanea con la app de su banco"
              detalleLibre
              onPress={() => alPasarela('quickpay')}
            />
          </Grupo>
          <Bajada style={e.nota}>
            {`O cobra ${enDinero(debe)} en tu terminal física y confirma abajo.`}
          </Bajada>
        </>
      )}
      {forma.metodo === '05' && (
        <Bajada
          style={e.nota}
        >{`Registra la transferencia de ${enDinero(debe)} y confirma.`}</Bajada>
      )}
    </>
  );
}

const e = StyleSheet.create({ nota: { textAlign: 'center', fontSize: 14 } });
