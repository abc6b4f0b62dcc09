/*
 * Draws the finished path of a sealed document: a summary line, the title, the stages from payment
 * to mail, and the codes. It does not check for the seal, so the signing, sending and seal stages
 * are fixed as done and the caller must use it only for a sealed document. Just the mail stage
 * varies, following `correo.estado`.
 */
import { StyleSheet, View } from 'react-native';
import { nombreDte } from '@/lib/fiscal/tiposDte';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import { Em, Etapa, Etapas, Ilustracion, Sobre, Titular } from '@/ui';
import type { DocumentoEmitido } from '../servidor';
import { CodigosDelDocumento } from './CodigosDelDocumento';
import type { CorreoDelDocumento } from './correoDelDocumento';
import type { RelatoDelCobro } from './relatoDelCobro';
import { aceptadaALas } from './vistas';

interface Props {
  documento: DocumentoEmitido;
  /**
   * Null when there is no payment to tell; its stage and its part of the summary are then left
   * out.
   */
  relato: RelatoDelCobro | null;
  correo: CorreoDelDocumento;
  negocio?: string;
}

/**
 * The title stays the same in every state, and the stage's mark and detail tell how far the mail
 * has got.
 */
function EtapaDelCorreo({ correo }: Pick<Props, 'correo'>) {
  const titulo = 'Entregada a su correo';
  switch (correo.estado) {
    case 'enviado':
      return <Etapa estado="hecha" titulo={titulo} detalle={correo.a || 'Enviada'} />;
    case 'enviando':
      return <Etapa estado="ahora" titulo={titulo} detalle={`Enviándosela a ${correo.a}…`} />;
    case 'fallo':
      return <Etapa estado="falta" titulo={titulo} detalle="No se pudo enviar" />;
    // Without an address there is no delivery to report, so the list ends at the seal.
    default:
      return null;
  }
}

/** The way of a document that the authority has sealed, from its payment to its client. */
export function VistaSellada({ documento, relato, correo, negocio }: Props) {
  const { document_type, total, control_number, mh_responded_at } = documento;
  // Empty parts are filtered out before joining, so without a `relato` the line has two parts and
  // no trailing separator.
  const resumen = [nombreDte(document_type, 'exito'), formatCurrency(total), relato?.como];
  return (
    <>
      <View style={e.centro}>
        <Sobre style={e.sobre}>{resumen.filter(Boolean).join(' · ')}</Sobre>
        <Ilustracion nombre="dte01" ancho={176} descripcion="Documento sellado por Hacienda" />
        <Titular style={e.titular}>
          Sellada por <Em>Hacienda.</Em>
        </Titular>
      </View>
      <Etapas style={e.etapas}>
        {relato && <Etapa estado="hecha" titulo={relato.titulo} detalle={relato.detalle} />}
        <Etapa estado="hecha" titulo="Firmada con tu certificado" detalle={negocio?.trim()} />
        <Etapa
          estado="hecha"
          titulo="Enviada a Hacienda"
          detalle={control_number ? `Número de control ${control_number}` : undefined}
        />
        <Etapa estado="hecha" titulo="Sello de recepción" detalle={aceptadaALas(mh_responded_at)} />
        <EtapaDelCorreo correo={correo} />
      </Etapas>
      <CodigosDelDocumento documento={documento} />
    </>
  );
}

const e = StyleSheet.create({
  centro: { alignItems: 'center', gap: 18, marginTop: 8 },
  sobre: { textAlign: 'center' },
  titular: { textAlign: 'center' },
  etapas: { marginTop: 28 },
});
