/*
 * Heads the payment sheet with the amount and the receiver of the document. Its layout depends on
 * whether the ticket already has money in it: before that the total is large and the taxpayer can
 * be changed, afterwards the total shrinks into the top line and that button goes.
 */
import { StyleSheet, View } from 'react-native';
import { aDolares, type Centavos } from '@/lib/utils/dinero/centavos';
import { Bajada, Boton, Cifra, Sobre } from '@/ui';
import { enDinero } from '../ticket/cuentasDelTicket';
import { type Ticket, tieneDinero } from '../ticket/ticket';

interface Props {
  ticket: Ticket;
  total: Centavos;
  alCambiarContribuyente: () => void;
}

/** What is charged, and to whom. */
export function CabezaDelCobro({ ticket, total, alCambiarContribuyente }: Props) {
  const empezado = tieneDinero(ticket);
  const esCredito = ticket.documento === '03';
  // A credit without a taxpayer name leaves an undefined entry, which the filter below removes, so
  // no loose separator is shown. An invoice without a buyer name falls back to the final consumer.
  const para = esCredito
    ? ['Crédito fiscal', ticket.contribuyente?.client_name]
    : ['Factura', ticket.comprador?.nombre ?? 'consumidor final'];
  return (
    <View style={e.cabeza}>
      <Sobre>{empezado ? `Cobrar pedido · ${enDinero(total)}` : 'Cobrar pedido'}</Sobre>
      {!empezado && <Cifra monto={aDolares(total)} />}
      <Bajada numberOfLines={2} style={e.para}>
        {para.filter(Boolean).join(' · ')}
      </Bajada>
      {/* Another taxpayer may withhold, and so change the total that the parts were taken of. */}
      {esCredito && !empezado && (
        <Boton variante="texto" tamano="p" onPress={alCambiarContribuyente} style={e.cambiar}>
          Cambiar contribuyente
        </Boton>
      )}
    </View>
  );
}

const e = StyleSheet.create({
  cabeza: { alignItems: 'center', gap: 4 },
  para: { textAlign: 'center' },
  cambiar: { alignSelf: 'center' },
});
