import { useState } from 'react';
import type { PropsDe } from '@/lib/navegacion';
import { LoadingOverlay } from '@/ui/older/LoadingOverlay';
import { useCobrosConTarjeta } from '../cobros/useCobrosConTarjeta';
import type { Comprador } from '../venta/borradorDeLaVenta';
import { HojaDeCorreo } from '../venta/HojaDeCorreo';
import { HojaDelCliente } from '../venta/HojaDelCliente';
import { useAgenda } from '../venta/useAgenda';
import { HojaDeContribuyente } from './cliente/HojaDeContribuyente';
import { HojaDeCobro } from './cobro/HojaDeCobro';
import { HojaDePorCobrar } from './pasarela/hojas';
import type { useCobroEntero } from './pasarela/useCobroEntero';
import { VistaDelCobro } from './pasarela/VistaDelCobro';
import type { TicketVivo } from './ticket/crearTicketVivo';
import type { Cuentas } from './ticket/cuentasDelTicket';
import type { Paso, Ticket } from './ticket/ticket';

/** `soloCliente` takes the buyer and leads nowhere. */
export type PasoAbierto = Paso | 'soloCliente';

interface Props extends PropsDe<'PuntoDeVenta'> {
  ticketVivo: TicketVivo;
  ticket: Ticket;
  cuentas: Cuentas;
  paso: PasoAbierto | null;
  alPaso: (paso: PasoAbierto | null) => void;
  entero: ReturnType<typeof useCobroEntero>;
}

/** What lies over the point of sale from "Cobrar" until the money is in. */
export function HojasDelCobro({
  ticketVivo,
  ticket,
  cuentas,
  paso,
  alPaso,
  entero,
  navigation,
  route,
}: Props) {
  const { pasarela } = entero;
  const cobros = useCobrosConTarjeta();
  const clientes = useAgenda(paso === 'correo');
  const [marcado, setMarcado] = useState<{ venta: string; cliente: string } | null>(null);
  // Apart from the ticket until it is confirmed: half an address goes on no document.
  const [escrito, setEscrito] = useState({ venta: '', correo: '' });
  const cerrar = () => alPaso(null);

  const seguirCon = (datos: Partial<Ticket>) => {
    ticketVivo.poner(datos);
    alPaso(paso === 'soloCliente' ? null : 'cobro');
  };
  const conCorreo = (correo: string) => seguirCon({ correo, correoPreguntado: true });
  const conComprador = (comprador: Comprador) =>
    seguirCon({ comprador, correo: comprador.correo ?? ticket.correo, correoPreguntado: true });

  return (
    <>
      <HojaDelCliente
        visible={paso === 'cliente' || paso === 'soloCliente'}
        cliente={ticket.comprador}
        alListo={conComprador}
        alCerrar={cerrar}
      />
      <HojaDeCorreo
        visible={paso === 'correo'}
        valor={escrito.venta === ticket.dteId ? escrito.correo : ''}
        clientes={clientes}
        onCambiar={(correo) => setEscrito({ venta: ticket.dteId, correo })}
        onContinuar={conCorreo}
        onSaltar={() => conCorreo('')}
        alCerrar={cerrar}
      />
      {paso === 'contrib' && (
        <HojaDeContribuyente
          marcado={marcado?.venta === ticket.dteId ? marcado.cliente : null}
          alMarcar={(cliente) => setMarcado({ venta: ticket.dteId, cliente })}
          alElegir={(contribuyente) => seguirCon({ contribuyente })}
          alIrAClientes={() => {
            cerrar();
            navigation.navigate('Clientes');
          }}
          alCerrar={cerrar}
        />
      )}
      {paso === 'cobro' && (
        <HojaDeCobro
          ticketVivo={ticketVivo}
          ticket={ticket}
          cuentas={cuentas}
          metodoInicial={route.params?.cobrarCon === 'link' ? '02' : '01'}
          cobros={cobros}
          pasarela={pasarela}
          navigation={navigation}
          alPasarela={(rail, comoLink) => {
            cerrar();
            void entero.handleWompiCobro(cuentas.total, rail, comoLink);
          }}
          alEstarPagada={entero.alPagar}
          alCambiarContribuyente={() => alPaso('contrib')}
          alCerrar={cerrar}
        />
      )}
      {/* The charge of one part is drawn by the sheet that waits for it. */}
      {pasarela.enCurso && paso !== 'cobro' && (
        <VistaDelCobro
          cobro={pasarela.enCurso}
          pasarela={pasarela}
          ticket={ticket}
          comoLink={entero.comoLink}
        />
      )}
      {entero.porCobrar !== null && (
        <HojaDePorCobrar
          monto={entero.porCobrar}
          alCerrar={entero.cerrarPorCobrar}
          alVerLinks={() => {
            entero.cerrarPorCobrar();
            navigation.navigate('LinksDePago');
          }}
        />
      )}
      <LoadingOverlay visible={entero.pagado} message="Cobrado. Emitiendo tu factura…" />
    </>
  );
}
