import { useEffect } from 'react';
import { Animated, StyleSheet, View } from 'react-native';
import { pulsoDe } from '@/lib/device/haptica';
import { showAlert } from '@/lib/device/showAlert';
import { estaAnulado } from '@/lib/fiscal/documentos/estadosDelDocumento';
import type { PropsDe } from '@/lib/navegacion';
import { VueltoPorEntregar } from '@/screens/comunes/VueltoPorEntregar';
import { useInvoiceStore } from '@/stores/factura/useInvoiceStore';
import { useProfileStore } from '@/stores/useProfileStore';
import { Accion, Acciones, Aviso, Boton, Cab, Cuerpo, Pantalla, Pie, Sec } from '@/ui';
import { useSlideUp } from '@/ui/movimiento/animaciones';
import { useEntrega } from './entrega/useEntrega';
import { AvisoDelCorreo } from './exito/AvisoDelCorreo';
import { relatoDelCobro } from './exito/relatoDelCobro';
import { useCorreoAutomatico } from './exito/useCorreoAutomatico';
import { useDocumentoEmitido, usePagosDelDocumento } from './exito/useDocumentoEmitido';
import { VistaDeEstado } from './exito/VistaDeEstado';
import { VistaSellada } from './exito/VistaSellada';
import { esperaSuFirma } from './exito/vistas';

/** Closes the issue of a document: how it went, and its way to the client. */
export function InvoiceSuccessScreen({ navigation, route }: PropsDe<'InvoiceSuccess'>) {
  const {
    invoiceId,
    needsCertificate = false,
    correoDestino = null,
    avisoDeNumeracion,
    deCaja,
  } = route.params ?? {};
  const empresa = useProfileStore((s) => s.company);
  const clearDraft = useInvoiceStore((s) => s.clearDraft);
  const { documento, recargar } = useDocumentoEmitido(invoiceId, empresa?.id);
  const relato = relatoDelCobro(usePagosDelDocumento(documento?.id));
  const correo = useCorreoAutomatico(documento, correoDestino, recargar);
  const entrega = useEntrega({
    documento,
    negocio: empresa?.legal_name,
    alEnviarCorreo: (direccion) =>
      showAlert('Email Enviado', `La factura ha sido enviada a ${direccion}`),
    alIntentarCorreo: recargar,
  });
  const { animatedStyle } = useSlideUp(600, 300);
  useEffect(() => void pulsoDe('exito'), []);

  /** Nothing leads back to a document that is done. */
  const salirA = (...rutas: ('Home' | 'InvoiceType')[]) => {
    clearDraft();
    navigation.reset({ index: rutas.length - 1, routes: rutas.map((name) => ({ name })) });
  };
  const alInicio = () => salirA('Home');
  const aLaCaja = () => {
    clearDraft();
    navigation.popTo('PuntoDeVenta');
  };
  const ver =
    documento && (() => navigation.navigate('InvoiceDetail', { invoiceId: documento.id }));
  const sellada = documento?.status === 'accepted';
  const anulada = estaAnulado(documento?.status);
  /** The backend mails a document once it has been issued. */
  const porCorreo = documento?.status !== 'draft';

  return (
    <Pantalla>
      <Cuerpo>
        <Cab
          cierra
          cierraALaDerecha
          alVolver={alInicio}
          sobre={
            sellada
              ? undefined
              : ['Documento', documento?.document_type].filter(Boolean).join(' · ')
          }
        />
        <Animated.View style={animatedStyle}>
          {deCaja?.efectivo && !anulada && (
            <View style={e.vuelto}>
              <VueltoPorEntregar {...deCaja.efectivo} />
            </View>
          )}
          {sellada ? (
            <VistaSellada
              documento={documento}
              relato={relato}
              correo={correo}
              negocio={empresa?.legal_name}
            />
          ) : (
            <VistaDeEstado documento={documento} faltaLaFirma={needsCertificate} />
          )}
          <View style={e.avisos}>
            {documento?.status === 'transitorio' && (
              <Aviso icono="reloj" titulo="Avísale a tu cliente">
                Hasta que tenga el sello de Hacienda no la puede usar para deducir. Se generó en
                contingencia y lo seguimos intentando solos cada 15 minutos.
              </Aviso>
            )}
            {documento?.status === 'draft' && needsCertificate && (
              <Aviso
                tono="warn"
                icono="candado"
                titulo="Falta tu firma"
                accion={{ texto: 'Activar', onPress: () => navigation.navigate('Firma') }}
              >
                Para enviar facturas a Hacienda sube tu certificado. Se hace una sola vez, desde una
                computadora.
              </Aviso>
            )}
            {avisoDeNumeracion && <Aviso titulo="Salió con otro número">{avisoDeNumeracion}</Aviso>}
          </View>
          {!anulada && !esperaSuFirma(documento) && (
            <>
              <Sec chica titulo="Compartir con tu cliente" />
              <View style={e.compartir}>
                {porCorreo && (
                  <AvisoDelCorreo
                    correo={correo}
                    conEtapas={sellada}
                    alElegir={() => entrega.abrir('correo')}
                  />
                )}
                <Acciones>
                  <Accion
                    icono="whatsapp"
                    texto="WhatsApp"
                    onPress={() => entrega.abrir('whatsapp')}
                  />
                  {porCorreo && (
                    <Accion icono="correo" texto="Correo" onPress={() => entrega.abrir('correo')} />
                  )}
                </Acciones>
              </View>
            </>
          )}
          <View style={e.botones}>
            {sellada && ver && (
              <Boton variante={deCaja ? 'suave' : 'primario'} onPress={ver}>
                Ver la factura
              </Boton>
            )}
            {!deCaja && (
              <Boton
                variante={sellada ? 'texto' : 'primario'}
                onPress={() => salirA('Home', 'InvoiceType')}
              >
                Crear otra factura
              </Boton>
            )}
            {!sellada && ver && (
              <Boton variante="suave" tamano="m" onPress={ver}>
                Ver la factura
              </Boton>
            )}
            <Boton variante="texto" onPress={alInicio}>
              Volver al inicio
            </Boton>
          </View>
        </Animated.View>
      </Cuerpo>
      {deCaja && (
        <Pie enFlujo>
          <Boton onPress={aLaCaja}>Nueva venta</Boton>
        </Pie>
      )}
      {entrega.hojas}
    </Pantalla>
  );
}

const e = StyleSheet.create({
  vuelto: { alignItems: 'center', gap: 8, marginBottom: 14 },
  avisos: { gap: 10, marginTop: 20 },
  compartir: { gap: 18 },
  botones: { gap: 8, marginTop: 30 },
});
