import { Aviso } from '@/ui';
import { encargoDelQueEsParte, useVentasEnEspera } from '../../enEspera/ventasEnEspera';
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
  const { pago, reparto, sinConfirmar, dteId } = ticket;
  const encargo = useVentasEnEspera((estado) => encargoDelQueEsParte(estado, dteId));
  if (falta)
    return (
      <Aviso tono="warn" titulo={falta.titulo} onPress={() => alResolver(falta)}>
        {falta.texto}
      </Aviso>
    );
  if (!tieneDinero(ticket)) {
    if (!ticket.encargo) return null;
    const { total: deTodo, documentado } = ticket.encargo;
    return (
      <Aviso
        titulo={`${documentado > 0 ? 'Resto de un pedido' : 'Pedido'} de ${enDinero(deTodo)}`}
        accion={{ texto: 'Otra venta', onPress: alEmpezarOtra }}
      >
        {documentado > 0
          ? `Ya pagaron ${enDinero(documentado)} aparte. Esta factura sale por lo que falta.`
          : 'Su factura se anuló, y ésta sale por todo. Si no le devolviste lo que había pagado, réstaselo.'}
      </Aviso>
    );
  }
  const faltan = enDinero(loQueResta(reparto, total));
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
          : encargo
            ? `Su factura salió por ${enDinero(encargo.documentado)}. Faltan ${faltan}: toca aquí para cobrarlos aparte.`
            : `Faltan ${faltan}. Toca aquí para terminarla.`}
    </Aviso>
  );
}
