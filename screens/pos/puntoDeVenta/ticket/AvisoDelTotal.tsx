import { Aviso } from '@/ui';
import { type Cuentas, porQueNoSonLasEtiquetas } from './cuentasDelTicket';
import type { Ticket } from './ticket';

/** Shows while a Crédito fiscal comes to something else than its price tags. */
export function AvisoDelTotal({ ticket, cuentas }: { ticket: Ticket; cuentas: Cuentas }) {
  const razon = porQueNoSonLasEtiquetas(ticket, cuentas);
  return razon !== null && <Aviso titulo="Se cobra el total del documento">{razon}</Aviso>;
}
