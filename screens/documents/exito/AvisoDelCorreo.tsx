/*
 * Shows a notice for the state of a document's mail, or nothing. A failure or a missing address
 * always gets a notice whose action calls `alElegir`, because the person has to act on it. Sent
 * and sending are only informative.
 */
import { StyleSheet, View } from 'react-native';
import { Aviso, Chico, Giro } from '@/ui';
import type { CorreoDelDocumento } from './correoDelDocumento';

interface Props {
  correo: CorreoDelDocumento;
  /** The stages above already tell how the mail goes. */
  conEtapas: boolean;
  alElegir: () => void;
}

export function AvisoDelCorreo({ correo, conEtapas, alElegir }: Props) {
  // Has no default: a new `estado` needs its own case here, or no notice is drawn for it.
  switch (correo.estado) {
    case 'fallo':
      return (
        <Aviso
          tono="error"
          titulo="No se pudo enviar"
          accion={{ texto: 'Reintentar', onPress: alElegir }}
        >
          Vuelve a intentarlo, o mándasela por WhatsApp.
        </Aviso>
      );
    case 'sinDestino':
      return (
        <Aviso
          tono="warn"
          icono="enviar"
          titulo="¿A dónde se la mando?"
          accion={{ texto: 'Elegir', onPress: alElegir }}
        >
          Todavía no tiene un correo de entrega.
        </Aviso>
      );
    // With the stages on screen this would say the same thing twice, so it is left out; the
    // sending state follows the same rule.
    case 'enviado':
      return conEtapas ? null : (
        <Aviso tono="ok" compacto titulo={`Ya se la enviamos a ${correo.a}`} />
      );
    case 'enviando':
      return conEtapas ? null : (
        <View style={e.enviando}>
          <Giro />
          <Chico>{`Enviándosela a ${correo.a}…`}</Chico>
        </View>
      );
  }
}

const e = StyleSheet.create({ enviando: { flexDirection: 'row', alignItems: 'center', gap: 10 } });
