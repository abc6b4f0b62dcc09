/*
 * Draws the form for writing to support, or the thank-you notice once the message is sent. All
 * state lives in useConsulta: the fields write into it, and its flags enviando, enviada and
 * porCorreo decide what can be edited and which notice appears. The send button stays off while
 * the message is only blanks.
 */
import { StyleSheet, Text } from 'react-native';
import { CORREO_DE_SOPORTE } from '@/lib/config';
import { Aviso, Boton, Campo, Campos, Chico, Sec } from '@/ui';
import { app } from '@/ui/tokens';
import { useConsulta } from './useConsulta';

/** The backend keeps no more of a message. */
const LARGO_MAXIMO = 5000;

export function Escribenos() {
  // Called once, so both branches below share the same state and escribirOtra can lead from the
  // notice back to the form.
  const consulta = useConsulta();
  // The porCorreo notice belongs to the form's branch: the message then waits in the mail app, and
  // the form stays in view with its text.
  return (
    <>
      <Sec titulo="Escríbenos" />
      {consulta.enviada ? (
        <>
          <Aviso tono="ok" titulo="¡Mensaje recibido!">
            Te responderemos en las próximas 24 horas a tu correo.
          </Aviso>
          <Boton variante="suave" onPress={consulta.escribirOtra} style={e.boton}>
            Enviar otro mensaje
          </Boton>
        </>
      ) : (
        <>
          <Campos>
            <Campo
              etiqueta="Tu correo"
              value={consulta.correo}
              onChangeText={consulta.setCorreo}
              keyboardType="email-address"
              autoCapitalize="none"
              autoCorrect={false}
            />
            <Campo
              etiqueta="Cuéntanos qué pasó"
              value={consulta.mensaje}
              onChangeText={consulta.setMensaje}
              placeholder="Describe tu consulta o problema…"
              multiline
              numberOfLines={4}
              maxLength={LARGO_MAXIMO}
              editable={!consulta.enviando}
            />
          </Campos>
          {consulta.porCorreo && (
            <Aviso tono="warn" titulo={consulta.porCorreo} style={e.boton}>
              La dejamos escrita en tu app de correo: mándala desde ahí.
            </Aviso>
          )}
          <Boton
            apagado={!consulta.mensaje.trim()}
            cargando={consulta.enviando}
            onPress={consulta.handleSendHelp}
            style={e.boton}
          >
            Enviar solicitud
          </Boton>
          <Chico style={e.plazo}>
            Te respondemos en menos de 24 horas. O escribe a{' '}
            <Text selectable style={e.correo}>
              {CORREO_DE_SOPORTE}
            </Text>
          </Chico>
        </>
      )}
    </>
  );
}

/**
 * The boton margin also spaces the porCorreo notice, so changing it moves both.
 */
const e = StyleSheet.create({
  boton: { marginTop: 14 },
  plazo: { marginTop: 12, textAlign: 'center' },
  correo: { color: app.texto },
});
