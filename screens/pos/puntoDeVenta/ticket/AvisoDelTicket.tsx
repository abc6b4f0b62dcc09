import { Aviso } from '@/ui';
import type { FaltaParaCobrar } from '../../venta/loQueFaltaParaCobrar';
import { loQueResta } from '../cobro/reparto';
import { type Cuentas, enDinero } from './cuentasDelTicket';
import { loRecibido, type Ticket, tieneDinero } from './ticket';

interface Props {
  ticket: Ticket;
  cuentas: Cuentas;
  falta: FaltaParaCobrar | null;
  alResolver: (falta: FaltaParaCobrar) => void;
  alCobrar: () => void;
  alEmpezarOtra: () => void;
}

/** What stands between a ticket and its document. */
export function AvisoDelTicket({
  ticket,
  cuentas: { total },
  falta,
  alResolver,
  alCobrar,
  alEmpezarOtra,
}: Props) {
  const { pago, reparto, sinConfirmar } = ticket;
  if (falta)
    return (
      <Aviso tono="warn" titulo={falta.titulo} onPress={() => alResolver(falta)}>
        {falta.texto}
      </Aviso>
    );
  if (!tieneDinero(ticket)) return null;
  return (
    <Aviso
      icono="candado"
      titulo={`Ya cobraste ${enDinero(loRecibido(ticket, total))} de esta venta`}
      onPress={alCobrar}
      accion={{ texto: 'Otra venta', onPress: alEmpezarOtra }}
    >
      {pago
        ? 'Sólo falta su factura. Toca aquí para emitirla: no se cobra otra vez.'
        : sinConfirmar > 0
          ? `Falta anotar ${enDinero(sinConfirmar)} en tu caja. Toca aquí y confirma esa parte otra vez.`
          : `Faltan ${enDinero(loQueResta(reparto, total))}. Toca aquí para terminarla.`}
    </Aviso>
  );
}
