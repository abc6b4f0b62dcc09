/*
 * Takes an email address, has a code sent to it and moves on to OTPVerify. The typed text is
 * local, while progress, the error and the offer of another way in come from the auth store. Both
 * the button and the keyboard's key go through continuar, which lets only a complete address pass
 * to mandar. The route's mode picks the texts and the header, and travels on to the next screen.
 */
import { useState } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { useAccion } from '@/lib/hooks/useAccion';
import type { PropsDe } from '@/lib/navegacion';
import { estadoDelCorreo, normalizarCorreo } from '@/lib/otp/correo';
import { useAuthStore } from '@/stores/useAuthStore';
import { SobreElTeclado } from '@/ui/hojas/SobreElTeclado';
import {
  Ayuda,
  Bajada,
  Boton,
  Cabecera,
  Campo,
  Cuerpo,
  Icono,
  Pantalla,
  Pie,
  Sello,
  Titulo,
} from '@/ui/onboarding';
import { noche, tipo } from '@/ui/onboarding/tokens';
import { LineaLegal } from './LineaLegal';
import { modoValido, textoDelAcceso } from './reglas/acceso';
import { useErrorDeAcceso } from './useErrorDeAcceso';

/** The main door: a code goes to the typed address. */
export function CorreoInputScreen({ navigation, route }: PropsDe<'CorreoInput'>) {
  // The route may come without parameters, so the mode is settled here once; the texts, the header
  // and the next screen all use this result and not the raw parameter.
  const modo = modoValido(route.params?.modo);
  const { titulo, subtitulo, ayuda } = textoDelAcceso(modo);
  // Holds the text exactly as typed. It is normalized only on sending, so the field doesn't change
  // under the person's fingers.
  const [texto, setTexto] = useState('');
  const ocupada = useAuthStore((s) => s.loading);
  // columna goes on the scrolling body as its ref, so the hook that supplies the error also has
  // hold of the column.
  const { error, columna } = useErrorDeAcceso();
  const ofrecerOtraPuerta = useAuthStore((s) => s.ofrecerOtraPuerta);
  // Actions are taken without subscribing: they are only called, and the values that must redraw
  // the screen are selected one by one above.
  const { sendOTPCorreo, clearError } = useAuthStore.getState();
  const listo = estadoDelCorreo(texto) === 'listo';

  // The address that was sent is also the result, so OTPVerify gets the normalized one even if the
  // field has changed in the meantime.
  const mandar = useAccion(
    async () => {
      // Takes away the message of the previous attempt, which would otherwise stand under the
      // field while the new one runs.
      clearError();
      const correo = normalizarCorreo(texto);
      // If this rejects, the return is never reached and the screen stays, with the text still in
      // the field.
      await sendOTPCorreo(correo);
      return correo;
    },
    {
      alTerminar: (correo) => navigation.navigate('OTPVerify', { correo, modo }),
      // The store's own sentence stands under the field.
      alFallar: () => {},
    },
  );
  // The keyboard's key works even while the button is off, so the address is checked here too.
  const continuar = () => {
    if (listo) mandar.hacer();
  };
  return (
    <Pantalla luz="acceso">
      <SobreElTeclado style={e.llena}>
        <Cuerpo ref={columna}>
          {modo === 'crear' ? (
            <Cabecera
              seccion="Tu acceso"
              alVolver={navigation.goBack}
              progreso={{ paso: 1, avance: 0.45 }}
            />
          ) : (
            <>
              <Cabecera alVolver={navigation.goBack} />
              <View style={e.sello}>
                <Sello tamano={44} />
              </View>
            </>
          )}
          <Titulo style={modo === 'entrar' && e.trasElSello}>{titulo}</Titulo>
          <Bajada>{subtitulo}</Bajada>
          <Campo
            etiqueta="Correo electrónico"
            value={texto}
            onChangeText={(nuevo) => {
              setTexto(nuevo);
              // An error belongs to the text that caused it, so the first change removes it. The
              // check spares the store a write on every other keystroke.
              if (error) clearError();
            }}
            error={!!error}
            keyboardType="email-address"
            autoCapitalize="none"
            autoCorrect={false}
            autoComplete="email"
            textContentType="emailAddress"
            returnKeyType="go"
            autoFocus
            submitBehavior="submit"
            onSubmitEditing={continuar}
            fin={listo && <Icono nombre="check" tamano={20} color={noche.verde} />}
            style={e.campo}
          />
          <View accessibilityLiveRegion="polite">
            <Ayuda tono={error ? 'mal' : null}>{error ?? ayuda}</Ayuda>
          </View>
          {ofrecerOtraPuerta && (
            <Pressable
              accessibilityRole="link"
              onPress={() => navigation.navigate('PhoneInput')}
              style={e.otraPuerta}
            >
              <Text style={e.textoDeOtraPuerta}>Mientras lo resolvemos, entra con tu número</Text>
              <Icono nombre="adelante" tamano={18} color={noche.verde} />
            </Pressable>
          )}
          <LineaLegal />
        </Cuerpo>
        <Pie>
          <Boton apagado={!listo} cargando={ocupada} onPress={continuar}>
            Continuar
          </Boton>
        </Pie>
      </SobreElTeclado>
    </Pantalla>
  );
}

const e = StyleSheet.create({
  llena: { flex: 1 },
  sello: { marginTop: 22 },
  trasElSello: { marginTop: 18 },
  campo: { marginTop: 28 },
  otraPuerta: { flexDirection: 'row', alignItems: 'center', gap: 6, marginTop: 16, minHeight: 44 },
  textoDeOtraPuerta: { ...tipo.cuerpo, flexShrink: 1, color: noche.verde },
});
