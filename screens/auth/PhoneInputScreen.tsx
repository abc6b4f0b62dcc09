/*
 * Signs in with a Salvadoran telephone number. The typed number is reduced to digits,
 * useReconocimiento looks up whose it is, and its answer decides whether an address must be typed
 * as well. Sending first stores that address for the number when there is one, then asks for the
 * code, then hands number and address to the code screen. Button and keyboard both go through the
 * same checks.
 */
import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { showAlert } from '@/lib/device/showAlert';
import { useAccion } from '@/lib/hooks/useAccion';
import type { PropsDe } from '@/lib/navegacion';
import { estadoDelCorreo } from '@/lib/otp/correo';
import { esTelefono } from '@/lib/utils/texto/esTelefono';
import { soloDigitos } from '@/lib/utils/texto/soloDigitos';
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
  Titulo,
} from '@/ui/onboarding';
import { noche } from '@/ui/onboarding/tokens';
import { LineaLegal } from './LineaLegal';
import { QuienEs } from './QuienEs';
import { formatoDeNumero } from './reglas/numeroDeTelefono';
import { pideCorreo } from './reglas/reconocer';
import { prepararCorreoDelNumero } from './servidor';
import { useErrorDeAcceso } from './useErrorDeAcceso';
import { useReconocimiento } from './useReconocimiento';

/** Signing in by telephone number: it finds the account, and the code still goes by mail. */
export function PhoneInputScreen({ navigation }: PropsDe<'PhoneInput'>) {
  // Holds the text as formatted for display; checks and lookups use the digits taken from it.
  const [numero, setNumero] = useState('');
  const [correo, setCorreo] = useState('');
  const ocupada = useAuthStore((s) => s.loading);
  const { error, columna } = useErrorDeAcceso();
  const { sendOTP, clearError } = useAuthStore.getState();
  // An error of the sign-in by address stays on that screen.
  useEffect(clearError, [clearError]);
  const digitos = soloDigitos(numero);
  const valido = esTelefono(digitos);
  // True once the first digit is not 2, 6 or 7: "5" is refused at the first key, while an empty
  // field does not match and shows no error.
  const otroPais = /^[^267]/.test(digitos);
  const { reconocimiento, preguntarOtraVez } = useReconocimiento(digitos);
  const buscando = reconocimiento.estado === 'checking';
  // Whether the lookup's answer calls for an address; it governs both the checks before sending
  // and what is sent.
  const conCorreo = pideCorreo(reconocimiento);

  const mandar = useAccion(
    async () => {
      // Stays undefined when no address was asked for, which makes the code screen speak of the
      // one saved in the account.
      const prefillEmail = conCorreo ? correo.trim() : undefined;
      if (prefillEmail) {
        // The request for the code tells what is missing, should this have failed.
        await prepararCorreoDelNumero(`+503${digitos}`, prefillEmail).catch(() => undefined);
      }
      // Removes the error of an earlier attempt so that it is not shown beside this one.
      clearError();
      await sendOTP(numero);
      // These become the route parameters of the code screen. Without a modo, it draws the header
      // with the progress bar.
      return { phoneNumber: digitos, prefillEmail };
    },
    {
      alTerminar: (parametros) => navigation.navigate('OTPVerify', parametros),
      alFallar: (_, fallo) => console.warn('[acceso] no salió el código:', fallo),
    },
  );
  // The keyboard's submit key in QuienEs also calls this, and the button's disabled state does not
  // hold that key back, so the number is checked here again.
  const continuar = () => {
    if (!valido) return;
    // Emptiness is tested before form so that each case gets its own message; an address of three
    // spaces trims to nothing and counts as missing.
    if (conCorreo && !correo.trim())
      return showAlert(
        'Email requerido',
        'Por favor ingresa tu correo electrónico para recibir el código de verificación.',
      );
    if (conCorreo && estadoDelCorreo(correo) !== 'listo')
      return showAlert('Revisa tu correo', 'Eso no parece un correo.');
    mandar.hacer();
  };
  const volver = () =>
    navigation.canGoBack() ? navigation.goBack() : navigation.replace('APICheck');
  // Sending is off while the number is invalid or the lookup got no answer, and the button shows
  // progress through the lookup as well as the sending.
  return (
    <Pantalla luz="acceso">
      <SobreElTeclado style={e.llena}>
        <Cuerpo ref={columna}>
          <Cabecera seccion="Tu acceso" alVolver={volver} progreso={{ paso: 1, avance: 0.45 }} />
          <Titulo>Entra con tu número</Titulo>
          <Bajada>
            Mientras resolvemos lo del correo. Te reconocemos por tu número y el código te llega
            igual.
          </Bajada>
          <Campo
            etiqueta="Tu número"
            prefijo="+503"
            value={numero}
            onChangeText={(texto) => {
              const nuevo = formatoDeNumero(texto);
              setNumero(nuevo);
              // The address belongs to the number it was typed for. Deleting a digit makes the
              // number incomplete and empties the address, so it is not carried over to the next
              // number entered.
              if (!esTelefono(soloDigitos(nuevo))) setCorreo('');
            }}
            error={otroPais || !!error}
            keyboardType="number-pad"
            inputMode="tel"
            autoComplete="tel"
            textContentType="telephoneNumber"
            autoFocus
            fin={valido && <Icono nombre="check" tamano={20} color={noche.verde} />}
            style={e.campo}
          />
          <QuienEs
            reconocimiento={reconocimiento}
            correo={correo}
            alEscribirCorreo={setCorreo}
            error={!!error}
            alTerminar={continuar}
            alPreguntarOtraVez={preguntarOtraVez}
          />
          <View accessibilityLiveRegion="polite">
            {error ? (
              <Ayuda tono="mal">{error}</Ayuda>
            ) : otroPais ? (
              <Ayuda tono="mal">Los números de El Salvador empiezan con 2, 6 o 7.</Ayuda>
            ) : (
              !valido && <Ayuda>8 dígitos, sin el +503.</Ayuda>
            )}
          </View>
          <LineaLegal />
        </Cuerpo>
        <Pie>
          <Boton
            apagado={!valido || reconocimiento.estado === 'sin_respuesta'}
            cargando={ocupada || buscando || mandar.ocupado}
            onPress={continuar}
          >
            Mandar el código
          </Boton>
        </Pie>
      </SobreElTeclado>
    </Pantalla>
  );
}

const e = StyleSheet.create({
  llena: { flex: 1 },
  campo: { marginTop: 28 },
});
