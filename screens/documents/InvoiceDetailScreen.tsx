import { useEffect, useRef } from 'react';
import { Animated, StyleSheet } from 'react-native';
import { showAlert } from '@/lib/device/showAlert';
import { saldoDeRetornos } from '@/lib/fiscal/documentos/cifrasDelDocumento';
import { estaAnulado } from '@/lib/fiscal/documentos/estadosDelDocumento';
import { fichaDte } from '@/lib/fiscal/tiposDte';
import type { PropsDe } from '@/lib/navegacion';
import { useProfileStore } from '@/stores/useProfileStore';
import {
  Accion,
  Acciones,
  Aviso,
  Cab,
  Cargando,
  Cuerpo,
  Etapa,
  Etapas,
  NoCargo,
  Pantalla,
  Sec,
} from '@/ui';
import { useFadeIn } from '@/ui/movimiento/animaciones';
import { AnulacionModal } from './anulacion/AnulacionModal';
import { useAnulacion } from './anulacion/useAnulacion';
import { Cabeza } from './detalle/Cabeza';
import { Cierre } from './detalle/Cierre';
import { Contenido } from './detalle/Contenido';
import { recorrido } from './detalle/enPalabras';
import { Retornos } from './detalle/Retornos';
import type { Detalle } from './detalle/servidor';
import { type Releer, useDetalle } from './detalle/useDetalle';
import { useEntrega } from './entrega/useEntrega';
import { esperaSuFirma, SIN_FIRMA } from './exito/vistas';
import { PieDeEnvio } from './reenvio/PieDeEnvio';
import { useReenvio } from './reenvio/useReenvio';
import { EventoRetornoModal } from './retorno/EventoRetornoModal';
import { useRetorno } from './retorno/useRetorno';
import { enSuVenta } from './suVenta/enSuVenta';
import { SuVenta } from './suVenta/SuVenta';
import { usePreguntaPorSuDinero } from './suVenta/usePreguntaPorSuDinero';

/** One issued document in full, and what can still be done with it. */
export function InvoiceDetailScreen({ navigation, route }: PropsDe<'InvoiceDetail'>) {
  const { invoiceId, autoShare } = route.params ?? {};
  const { detalle, error, loadInvoiceDetails } = useDetalle(
    invoiceId,
    () => navigation.canGoBack() && navigation.goBack(),
  );
  if (detalle)
    return (
      <Leido
        key={invoiceId}
        detalle={detalle}
        error={error}
        releer={loadInvoiceDetails}
        porWhatsApp={autoShare === 'whatsapp'}
      />
    );
  return (
    <Pantalla>
      <Cuerpo>
        <Cab titulo="Documento" />
        {!error && <Cargando alto={320} etiqueta="Cargando el documento" />}
      </Cuerpo>
    </Pantalla>
  );
}

interface Props {
  detalle: Detalle;
  /** Of the last read: what shows may be out of date. */
  error: string | null;
  releer: Releer;
  porWhatsApp: boolean;
}

function Leido({ detalle, error, releer, porWhatsApp }: Props) {
  const { documento, retornos, venta } = detalle;
  const { status, document_type: tipo, is_contingency, invalidation_reason } = documento;
  const empresa = useProfileStore((s) => s.company);
  const { animatedStyle } = useFadeIn(600, 100);
  const entrega = useEntrega({
    documento,
    negocio: empresa?.legal_name,
    alEnviarCorreo: (direccion) =>
      showAlert('Correo enviado', `La factura se envió a ${direccion}`),
    alIntentarCorreo: releer,
  });
  const suVenta = enSuVenta(detalle);
  const reenvio = useReenvio(documento, suVenta, releer);
  const suDinero = usePreguntaPorSuDinero(releer);
  const anulacion = useAnulacion(detalle, releer, suDinero.preguntar);
  const retorno = useRetorno(detalle, releer);
  const aceptado = status === 'accepted';
  const sinFirma = esperaSuFirma(documento);
  const ofrecido = useRef(false);
  useEffect(() => {
    if (!porWhatsApp || !aceptado || ofrecido.current) return;
    ofrecido.current = true;
    entrega.abrir('whatsapp');
  }, [porWhatsApp, aceptado, entrega.abrir]);

  const { pdf, whatsapp, correo } = entrega.ocupada;
  const { enviando } = reenvio;
  const saldo = saldoDeRetornos(documento, retornos?.map(({ monto }) => monto) ?? []);
  const negocio = empresa?.commercial_name || empresa?.legal_name || 'tu negocio';
  return (
    <Pantalla>
      <Cuerpo>
        <Cab titulo={`${fichaDte(tipo)?.nombres.corto ?? 'Documento'} · ${tipo}`} />
        <Animated.View style={animatedStyle}>
          <Cabeza documento={documento} estado={suVenta.estado} />
          {!!error && (
            <NoCargo titulo="Puede que haya cambiado" alReintentar={releer} style={e.aviso}>
              {error}
            </NoCargo>
          )}
          {estaAnulado(status) && (
            <Aviso tono="neutro" icono="documentoAnular" titulo="Documento anulado" style={e.aviso}>
              {`Quedó invalidado ante Hacienda.${invalidation_reason ? ` Motivo: ${invalidation_reason}` : ''}`}
            </Aviso>
          )}
          {venta && (
            <SuVenta
              {...suVenta}
              documento={documento}
              venta={venta}
              preguntar={suDinero.preguntar}
              releer={releer}
            />
          )}
          {sinFirma && (
            <Aviso tono="warn" icono="reloj" titulo={SIN_FIRMA.estado} style={e.aviso}>
              {SIN_FIRMA.bajada}
            </Aviso>
          )}
          {status === 'transitorio' && (
            <Aviso icono="reloj" titulo="Avísale a tu cliente" style={e.aviso}>
              {`Hasta que tenga el sello de Hacienda no la puede usar para deducir. ${is_contingency ? 'Se generó en contingencia y lo' : 'Lo'} seguimos intentando solos cada 15 minutos.`}
            </Aviso>
          )}
          {reenvio.caso === 'sinConectar' && (
            <Aviso tono="warn" icono="candado" titulo="Falta un paso para enviarla" style={e.aviso}>
              Conecta tu negocio con Hacienda —tu certificado y tus credenciales del MH— y la envías
              desde aquí.
            </Aviso>
          )}
          {/* What nobody has to send is nothing for the client either. */}
          {!sinFirma && !suVenta.sobra && (
            <Acciones style={e.acciones}>
              <Accion
                icono="whatsapp"
                texto="WhatsApp"
                accessibilityLabel="Enviar por WhatsApp"
                cargando={whatsapp}
                apagada={pdf || enviando}
                onPress={() => entrega.abrir('whatsapp')}
              />
              <Accion
                icono="correo"
                texto="Correo"
                accessibilityLabel="Enviar por correo"
                cargando={correo}
                apagada={pdf || whatsapp || enviando}
                onPress={() => entrega.abrir('correo')}
              />
              <Accion
                icono="pdf"
                texto="PDF"
                accessibilityLabel="Descargar o compartir el PDF"
                cargando={pdf}
                apagada={whatsapp || enviando}
                onPress={entrega.compartirPdf}
              />
            </Acciones>
          )}
          {status !== 'rejected' && (
            <>
              <Sec chica titulo="Su recorrido" />
              <Etapas>
                {recorrido(detalle, negocio, Date.now()).map((paso, i) => (
                  <Etapa key={i} {...paso} />
                ))}
              </Etapas>
            </>
          )}
          <Contenido documento={documento} />
          {!!retornos?.length && <Retornos retornos={retornos} saldo={saldo} />}
          {aceptado && !retornos && (
            <NoCargo titulo="No pudimos leer sus retornos" alReintentar={releer} style={e.aviso}>
              Hasta saber si tiene alguno no se puede registrar un retorno ni anularla.
            </NoCargo>
          )}
          {aceptado && retornos && !error && (
            <Cierre
              tipo={tipo}
              conRetornos={retornos.length > 0}
              retornadoEntero={saldo.completo}
              retorno={retorno}
              anulacion={anulacion}
              enEspera={pdf || whatsapp || enviando}
            />
          )}
        </Animated.View>
      </Cuerpo>
      {!suVenta.otro && (
        <PieDeEnvio
          documento={documento}
          venta={venta}
          sobra={suVenta.sobra}
          reenvio={reenvio}
          apagado={pdf || whatsapp}
        />
      )}
      {entrega.hojas}
      {suDinero.hoja}
      {anulacion.visible && (
        <AnulacionModal
          documento={documento}
          loading={anulacion.ocupado}
          onConfirm={anulacion.confirmar}
          onCancel={anulacion.cerrar}
        />
      )}
      {retorno.visible && (
        <EventoRetornoModal
          documento={documento}
          remaining={saldo.queda}
          anteriores={retornos?.map(({ resumen }) => resumen) ?? []}
          loading={retorno.ocupado}
          onConfirm={retorno.confirmar}
          onCancel={retorno.cerrar}
        />
      )}
    </Pantalla>
  );
}

const e = StyleSheet.create({
  aviso: { marginTop: 20 },
  acciones: { justifyContent: 'center', marginTop: 24 },
});
