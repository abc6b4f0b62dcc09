import { useNavigation } from '@react-navigation/native';
import { memo } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { showAlert } from '@/lib/device/showAlert';
import { precioConDescuento } from '@/lib/fiscal/precios/precioConDescuento';
import type { NavegacionApp } from '@/lib/navegacion';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import { contar } from '@/lib/utils/texto/contar';
import { AvisoDelTotal } from '@/screens/comunes/AvisoDelTotal';
import { Bajada, Boton, Contador, HojaEnPantalla, Raya, Renglon, Segmento } from '@/ui';
import { app, letra } from '@/ui/tokens';
import { esDelResto } from '../../encargos/ticketDelResto';
import type { Linea } from '../../venta/borradorDeLaVenta';
import type { TicketVivo } from './crearTicketVivo';
import { type Cuentas, enDinero, montoDeLaLinea } from './cuentasDelTicket';
import { DOCUMENTOS, loRecibido, type Ticket } from './ticket';

const OPCIONES = (['01', '03'] as const).map((valor) => ({
  valor,
  etiqueta: DOCUMENTOS[valor].nombre,
}));

const FilaDelTicket = memo(function FilaDelTicket({
  linea,
  ticketVivo,
}: {
  linea: Linea;
  ticketVivo: TicketVivo;
}) {
  const precio = precioConDescuento(linea);
  const rebaja = linea.discount_active && linea.discount_percent > 0;
  return (
    <View style={e.linea}>
      <Text numberOfLines={1} style={letra.filaTitulo}>
        {linea.name}
        {rebaja && <Text style={e.rebaja}>{` (−${linea.discount_percent}%)`}</Text>}
      </Text>
      <View style={e.fila}>
        <Text style={[letra.filaDetalle, e.llena]}>{`${formatCurrency(precio)} c/u`}</Text>
        <Contador
          valor={linea.qty}
          // What is left of an ordered piece is no price for another one.
          max={esDelResto(linea) ? linea.qty : undefined}
          etiqueta={linea.name}
          fondo={app.s1}
          alCambiar={(qty) => ticketVivo.ponerCantidad(linea.id, qty)}
        />
        <Text style={[letra.monto, e.monto]}>{enDinero(montoDeLaLinea(linea))}</Text>
      </View>
    </View>
  );
});

interface Props {
  ticketVivo: TicketVivo;
  ticket: Ticket;
  cuentas: Cuentas;
  alCobrar: () => void;
  cobrando: boolean;
  alCerrar: () => void;
}

export function HojaDelTicket({
  ticketVivo,
  ticket,
  cuentas,
  alCobrar,
  cobrando,
  alCerrar,
}: Props) {
  const { lineas, documento } = ticket;
  const vacio = lineas.length === 0;
  const navigation = useNavigation<NavegacionApp>();
  const preguntarSiVacia = () =>
    ticketVivo.preguntarPorElDinero('Vaciar', navigation, alCerrar) ||
    showAlert('Vaciar ticket', '¿Eliminar todos los productos?', [
      { text: 'Cancelar', style: 'cancel' },
      { text: 'Vaciar', style: 'destructive', onPress: ticketVivo.vaciar },
    ]);
  const recibido = loRecibido(ticket, cuentas.total);
  const resta = Math.max(0, cuentas.total - recibido);

  return (
    <HojaEnPantalla
      visible
      alCerrar={alCerrar}
      titulo="Ticket actual"
      detalle={
        vacio
          ? 'Todavía vacío'
          : `${contar(cuentas.articulos, 'artículo', 'artículos')} · ${contar(lineas.length, 'producto', 'productos')}`
      }
      pie={
        <View style={e.pie}>
          <Raya fuerte />
          <View>
            <Renglon concepto="Subtotal" monto={enDinero(cuentas.subtotal)} />
            <Renglon concepto="IVA 13%" monto={enDinero(cuentas.iva)} />
            {cuentas.extras.map(({ concepto, centavos }) => (
              <Renglon
                key={concepto}
                concepto={concepto}
                monto={`${centavos < 0 ? '−' : ''}${enDinero(Math.abs(centavos))}`}
              />
            ))}
            <Renglon total concepto="Total a pagar" monto={enDinero(cuentas.total)} />
            {recibido > 0 && <Renglon concepto="Ya cobrado" monto={enDinero(recibido)} />}
          </View>
          <AvisoDelTotal tipo={ticket.documento} cuentas={cuentas} />
          <Boton
            variante="verde"
            apagado={vacio}
            cargando={cobrando}
            cifra={vacio || resta === 0 ? undefined : enDinero(resta)}
            onPress={alCobrar}
          >
            {vacio
              ? 'Selecciona productos'
              : recibido === 0
                ? `Cobrar ${DOCUMENTOS[documento].label}`
                : resta > 0
                  ? 'Cobrar lo que falta'
                  : 'Emitir su factura'}
          </Boton>
        </View>
      }
    >
      <View style={[e.fila, e.cabeza]}>
        <Segmento
          etiqueta="Tipo de documento"
          opciones={OPCIONES}
          valor={documento}
          alCambiar={(otro) => ticketVivo.ponerDocumento(otro, navigation, alCerrar)}
          style={[e.llena, e.pista]}
        />
        {!vacio && (
          <Boton variante="texto" tamano="p" onPress={preguntarSiVacia} style={e.vaciar}>
            Vaciar
          </Boton>
        )}
      </View>
      {vacio && <Bajada style={e.vacio}>Toca un producto para agregarlo.</Bajada>}
      {lineas.map((linea) => (
        <FilaDelTicket key={linea.id} linea={linea} ticketVivo={ticketVivo} />
      ))}
    </HojaEnPantalla>
  );
}

const e = StyleSheet.create({
  fila: { flexDirection: 'row', alignItems: 'center', gap: 10 },
  cabeza: { marginTop: 10, marginBottom: 6, gap: 0 },
  llena: { flex: 1 },
  pista: { backgroundColor: app.s1 },
  vaciar: { alignSelf: 'center' },
  vacio: { textAlign: 'center', paddingVertical: 28 },
  linea: { paddingVertical: 8, gap: 2 },
  rebaja: { color: app.rojo },
  monto: { minWidth: 76, textAlign: 'right' },
  pie: { gap: 12 },
});
