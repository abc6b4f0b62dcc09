/*
 * Takes the code sent by mail and finishes the sign-in begun on an earlier screen. The route
 * parameters tell which way the person came, and they drive the header, the text about where the
 * code went and the call that sends another. The typed code lives in useIngreso, the count of
 * sends and the wait in useReenvio, and the busy flag and errors come from the auth store. The
 * advice at the bottom changes with the number of sends.
 */
import { useEffect } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import type { PropsDe } from '@/lib/navegacion';
import { useAuthStore } from '@/stores/useAuthStore';
import { OTPInput } from '@/ui/codigo/OTPInput';
import { alrededor } from '@/ui/controles/alrededor';
import { SobreElTeclado } from '@/ui/hojas/SobreElTeclado';
import { Bajada, Cabecera, Cuerpo, Enlace, Fuerte, Icono, Pantalla, Titulo } from '@/ui/onboarding';
import { noche, tipo } from '@/ui/onboarding/tokens';
import { numeroTapado } from './reglas/numeroDeTelefono';
import { comoSeLee, consejoTrasIntentos, textoDelConsejo } from './reglas/reenvio';
import { useErrorDeAcceso } from './useErrorDeAcceso';
import { useIngreso } from './useIngreso';
import { useReenvio } from './useReenvio';

/** Last step of every sign-in: the code from the mail. */
export function OTPVerifyScreen({ navigation, route }: PropsDe<'OTPVerify'>) {
  // A sign-in by address brings correo; one by telephone brings phoneNumber, plus prefillEmail
  // when the address was typed there.
  const { correo, phoneNumber = '', prefillEmail, modo } = route.params;
  const ocupada = useAuthStore((s) => s.loading);
  const { error } = useErrorDeAcceso();
  // Read once without subscribing: these are actions, and a change in the store need not redraw
  // the screen on their account.
  const { clearError, sendOTPCorreo, sendOTP } = useAuthStore.getState();
  const { codigo, setCodigo, entrando } = useIngreso(navigation, route.params);
  // A new code makes the old digits and their error meaningless, so both go before the request.
  // The address wins over the number when the route has one.
  const { envios, faltan, reenviar } = useReenvio(async () => {
    clearError();
    setCodigo('');
    await (correo ? sendOTPCorreo(correo) : sendOTP(phoneNumber));
  });
  // A refused code says nothing to the screen behind this one.
  useEffect(() => clearError, [clearError]);

  // With nothing behind it, the screen is replaced rather than covered, so it does not stay in the
  // stack under the address form.
  const volver = () =>
    navigation.canGoBack() ? navigation.goBack() : navigation.replace('CorreoInput');
  // Empty when the number belongs to an account whose address was not typed on the way here; the
  // text then names no address and shows the masked number instead.
  const direccion = correo || prefillEmail;
  return (
    <Pantalla luz="acceso">
      <SobreElTeclado style={e.llena}>
        <Cuerpo>
          {modo === 'entrar' ? (
            <Cabecera alVolver={volver} />
          ) : (
            <Cabecera seccion="Tu acceso" alVolver={volver} progreso={{ paso: 1, avance: 0.78 }} />
          )}
          <Titulo>Revisa tu correo</Titulo>
          {direccion ? (
            <Bajada>
              Te mandamos un código de 6 dígitos a <Fuerte>{direccion}</Fuerte>
            </Bajada>
          ) : (
            <>
              <Bajada>Te mandamos un código de 6 dígitos al correo guardado en tu cuenta.</Bajada>
              <Text style={[tipo.ayuda, e.entraste]}>
                Entraste con {numeroTapado(phoneNumber)}. No te pedimos el correo porque ya lo
                tenemos guardado.
              </Text>
            </>
          )}
          <View style={e.codigo}>
            <OTPInput value={codigo} onChange={setCodigo} error={error} />
          </View>
          <View style={e.reenvio}>
            {ocupada || entrando ? (
              <Text style={e.linea}>Revisando el código…</Text>
            ) : faltan === 0 ? (
              <Pressable accessibilityRole="button" {...alrededor(12)} onPress={() => reenviar()}>
                <Text style={[e.linea, e.enlace]}>Reenviar código</Text>
              </Pressable>
            ) : (
              <Text style={e.linea}>Reenviar código en {comoSeLee(faltan)}</Text>
            )}
          </View>
          <Consejo
            envios={envios}
            alCambiarCorreo={volver}
            alPedirAyuda={() => navigation.navigate('Soporte')}
          />
        </Cuerpo>
      </SobreElTeclado>
    </Pantalla>
  );
}

interface PropsDeConsejo {
  /**
   * Number of sends as counted by useReenvio; it alone picks the advice.
   */
  envios: number;
  /**
   * Gets the same function as the back arrow, since the address is corrected on the screen before.
   */
  alCambiarCorreo: () => void;
  alPedirAyuda: () => void;
}

function Consejo({ envios, alCambiarCorreo, alPedirAyuda }: PropsDeConsejo) {
  // The count is first turned into a kind of advice and then into its texts. Advice without an
  // accion shows no link; 'soporte' leads to help, and any other value leads back to change the
  // address.
  const { titulo, cuerpo, accion } = textoDelConsejo(consejoTrasIntentos(envios));
  return (
    <View style={e.consejo}>
      <View style={e.icono}>
        <Icono nombre="correo" tamano={20} color={noche.texto3} />
      </View>
      <View style={e.textos}>
        <Text style={e.tituloDelConsejo}>{titulo}</Text>
        <Text style={e.cuerpoDelConsejo}>{cuerpo}</Text>
        {accion && (
          <Text style={e.cuerpoDelConsejo}>
            {accion === 'soporte' ? (
              <Enlace onPress={alPedirAyuda}>Escríbenos y te ayudamos</Enlace>
            ) : (
              <Enlace onPress={alCambiarCorreo}>Escribir otra dirección</Enlace>
            )}
          </Text>
        )}
      </View>
    </View>
  );
}

/**
 * The resend row keeps a height of 24, the same as its line, so swapping its text does not move
 * what lies below. Digits of equal width keep the countdown from shaking each second.
 */
const e = StyleSheet.create({
  llena: { flex: 1 },
  entraste: { marginTop: 10 },
  codigo: { marginTop: 30 },
  reenvio: { marginTop: 20, minHeight: 24, alignItems: 'center' },
  linea: { ...tipo.cuerpo, lineHeight: 24, color: noche.texto2, fontVariant: ['tabular-nums'] },
  enlace: { color: noche.verde },
  consejo: {
    flexDirection: 'row',
    gap: 12,
    marginTop: 26,
    paddingTop: 20,
    borderTopWidth: 1,
    borderTopColor: noche.linea,
  },
  icono: { marginTop: 1 },
  textos: { flex: 1, minWidth: 0, gap: 4 },
  tituloDelConsejo: { ...tipo.fuerte, fontSize: 15, lineHeight: 21 },
  cuerpoDelConsejo: { ...tipo.cuerpo, fontSize: 14, color: noche.texto2 },
});
