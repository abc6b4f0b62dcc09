/*
 * Draws the head of a client's page: name and subtitle, buttons to invoice or get in touch, and a
 * summary of purchases. The client is there from the start, while its history arrives later or
 * fails, so the summary has four states: error with retry, loading, no documents, and figures. The
 * parent owns the reading and the retry. For a client marked as a large taxpayer, a closing notice
 * says whether invoices to it will carry the withholding.
 */
import { StyleSheet, View } from 'react-native';
import type { Cliente } from '@/lib/api/filas';
import { abrirFuera, enlaceDeWhatsApp } from '@/lib/device/abrirFuera';
import { isGrandesContribuyente } from '@/lib/fiscal/catalogos/grandesContribuyentes';
import { conMayuscula } from '@/lib/utils/fechas/fechaEnPalabras';
import type { HistorialDeCliente } from '@/lib/ventas/historialDelCliente';
import { Accion, Acciones, Av, Aviso, Bajada, Cargando, H1, NoCargo, Pastilla, Stats } from '@/ui';
import { cifraDeResumen, clienteDesde } from './reglas/enPalabras';

/** Cooperatives and associations have names of a hundred letters and more. */
const LARGO = 45;

interface Props {
  cliente: Cliente;
  /** Null while it is on its way. */
  historial: HistorialDeCliente | null;
  /**
   * Looked at before `historial`: when true, the error shows even if a history is present.
   */
  fallo: boolean;
  alFacturar: () => void;
  alReintentar: () => void;
}

/** Who the client is, how to reach it, and what it has bought. */
export function CabezaDelCliente({ cliente, historial, fallo, alFacturar, alReintentar }: Props) {
  const { name, phone, email } = cliente;
  // The trade name is trimmed before it is compared, so a blank one, or one equal to `name`, adds
  // nothing to the subtitle.
  const comercial = cliente.commercial_name?.trim();
  // The parts may be false, empty or undefined; filtering them keeps the separator only between
  // two real texts. If none is left, the line is not drawn at all.
  const subtitulo = [comercial !== name && comercial, clienteDesde(cliente, historial)]
    .filter(Boolean)
    .join(' · ');
  // A name of 45 characters keeps the normal title size and one of 46 drops to 22 points. The `!!`
  // before phone, email and subtitle matters in React Native: an empty string left as a child of a
  // View raises an error, while false draws nothing. The order of the summary's checks matters
  // too: `historial` must be known not to be null before `documentos` is read, and zero documents
  // gets a notice instead of three empty figures. The last notice relies on two sources, the mark
  // on the client and the list looked up by NIT, which may disagree.
  return (
    <View style={e.columna}>
      <View style={e.quien}>
        <Av nombre={name} tamano="xl" />
        <H1 style={[e.centrado, name.length > LARGO && e.nombreLargo]}>{name}</H1>
        {!!subtitulo && <Bajada style={e.centrado}>{conMayuscula(subtitulo)}</Bajada>}
        {cliente.is_grande_contribuyente && (
          <Pastilla tono="info" style={e.pastilla}>
            Gran contribuyente
          </Pastilla>
        )}
      </View>
      <Acciones>
        <Accion icono="documento" texto="Facturar" principal onPress={alFacturar} />
        {!!phone && (
          <Accion
            icono="whatsapp"
            texto="WhatsApp"
            onPress={() => abrirFuera(enlaceDeWhatsApp(phone))}
          />
        )}
        {!!email && (
          <Accion icono="correo" texto="Correo" onPress={() => abrirFuera(`mailto:${email}`)} />
        )}
        {!!phone && (
          <Accion icono="llamar" texto="Llamar" onPress={() => abrirFuera(`tel:${phone}`)} />
        )}
      </Acciones>
      {fallo ? (
        <NoCargo tono="error" titulo="No pudimos cargar sus documentos" alReintentar={alReintentar}>
          No es que no tenga facturas: no se pudieron leer. Revisa tu conexión y vuelve a
          intentarlo.
        </NoCargo>
      ) : !historial ? (
        <Cargando alto={48} />
      ) : historial.documentos === 0 ? (
        <Aviso tono="neutro" titulo="Aún no hay facturas a su nombre">
          Aparecen aquí las que llevan su NIT, DUI o NRC. Las ventas al consumidor final sin datos
          no se asocian a nadie.
        </Aviso>
      ) : (
        <Stats
          datos={[
            { valor: cifraDeResumen(historial.facturado), etiqueta: 'Facturado' },
            { valor: String(historial.documentos), etiqueta: 'Documentos' },
            { valor: cifraDeResumen(historial.porCompra), etiqueta: 'Por compra' },
          ]}
        />
      )}
      {cliente.is_grande_contribuyente && (
        <Aviso titulo="Gran Contribuyente">
          {isGrandesContribuyente(cliente.nit)
            ? 'Te retiene el 1 % de IVA en sus Créditos Fiscales con venta gravada. Ya va calculado cuando le facturas.'
            : 'Lo marcaste tú, pero su NIT no está en la lista de Grandes Contribuyentes del MH: la factura no le calcula la retención.'}
        </Aviso>
      )}
    </View>
  );
}

/**
 * `columna` spaces the blocks with a single gap, so a block that is not drawn leaves no hole.
 */
const e = StyleSheet.create({
  columna: { gap: 22 },
  quien: { alignItems: 'center', gap: 6, marginTop: 8 },
  centrado: { textAlign: 'center' },
  nombreLargo: { fontSize: 22, lineHeight: 28, letterSpacing: -0.4 },
  // As high as the figures that take its place.
  pastilla: { alignSelf: 'center', marginTop: 4 },
});
