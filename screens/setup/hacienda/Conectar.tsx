/*
 * Lets a company store its Hacienda credentials during onboarding, or put that off. One
 * `useCredencialesMH` object feeds the fields, the button and the error line, so they work on the
 * same values. A successful save records the step, completes onboarding and rebuilds the
 * navigation stack. Choosing to skip replaces the footer buttons with a confirmation, which leads
 * out by a route of its own.
 */
import { useRef, useState } from 'react';
import { type ScrollView, StyleSheet, View } from 'react-native';
import { PAGINA_DEL_CERTIFICADO, PAGINA_DEL_CERTIFICADO_CORTA } from '@/lib/api/certificado';
import { abrirFuera } from '@/lib/device/abrirFuera';
import { revisarClaveApiMh } from '@/lib/fiscal/emisor/revisarClaveApiMh';
import { track } from '@/lib/posthog';
import { useCredencialesMH } from '@/screens/comunes/credenciales/useCredencialesMH';
import { useProfileStore } from '@/stores/useProfileStore';
import { SobreElTeclado } from '@/ui/hojas/SobreElTeclado';
import {
  Ayuda,
  Bajada,
  Boton,
  Cabecera,
  Cuerpo,
  Enlace,
  Fuerte,
  Nota,
  Pantalla,
  Pie,
  Tarjeta,
  Titulo,
} from '@/ui/onboarding';
import { CamposDeCredenciales } from './CamposDeCredenciales';
import { DondeSeObtienen } from './DondeSeObtienen';
import type { PropsDeHacienda } from './PropsDeHacienda';
import { SeguirSinCredenciales } from './SeguirSinCredenciales';

const YA_TIENE =
  'Esta empresa ya tiene credenciales de Hacienda. Para cambiarlas entra a Ajustes → Credenciales del MH: ahí te pedimos un código al correo.';

export function Conectar({ empresa, navigation }: PropsDeHacienda) {
  // Lets the help at the bottom scroll this body to its end when its steps unfold.
  const cuerpo = useRef<ScrollView>(null);
  // While true, the confirmation stands in place of both footer buttons. The credentials live in
  // the hook of this component, so what was typed is still there after going back.
  const [omite, setOmite] = useState(false);
  const credenciales = useCredencialesMH(empresa, {
    alGuardar: async () => {
      // Taken from the store at the moment of saving, without a subscription: a change in the
      // profile does not render this screen again.
      const { updateOnboardingStep, completeOnboarding } = useProfileStore.getState();
      // The order matters: the step is recorded first, then onboarding is completed, then the
      // event is sent. If one of the awaited calls rejects, the lines after it do not run, so a
      // failed completion is not tracked as a finished one.
      await updateOnboardingStep('api_password_saved');
      await completeOnboarding();
      track.onboardingCompleted();
    },
    // Index 1 makes `TuNumeracion` the visible screen with `Home` beneath it. Going back from
    // there lands on `Home`, because the reset has removed this form from the stack.
    alTerminar: () =>
      navigation.reset({
        index: 1,
        routes: [{ name: 'Home' }, { name: 'TuNumeracion', params: { fromOnboarding: true } }],
      }),
    siYaHabia: YA_TIENE,
  });
  const { datos, usuarioBien, guardar, error } = credenciales;
  // Both halves must hold: a well-formed user with a password that `revisarClaveApiMh` does not
  // accept keeps the button off.
  const listo = usuarioBien && revisarClaveApiMh(datos.clave).puedeGuardar;
  // When this is the first screen of the stack there is nothing to go back to, so `Welcome` takes
  // its place.
  const volver = () =>
    navigation.canGoBack() ? navigation.goBack() : navigation.replace('Welcome');

  // The live region stays mounted while there is no error, so that a screen reader can announce
  // the text when it appears inside. `!!error` matters as well: a bare empty string in a `View`
  // would be text outside a `Text`, which React Native rejects.
  return (
    <Pantalla>
      <SobreElTeclado style={e.llena}>
        <Cuerpo ref={cuerpo}>
          <Cabecera seccion="Hacienda" alVolver={volver} progreso={{ paso: 3, avance: 0.45 }} />
          <Titulo>Conecta con Hacienda</Titulo>
          <Bajada>
            Con tu usuario y la contraseña de la API, Quintavela envía cada factura por ti.
          </Bajada>
          <CamposDeCredenciales credenciales={credenciales} />
          <Nota>
            Hacienda bloquea tu usuario al tercer intento fallido. Quintavela se detiene en el
            segundo para cuidarte.
          </Nota>
          <Tarjeta>
            <Nota icono="documento" style={e.junta}>
              <Fuerte>Después: sube tu certificado</Fuerte>
              {'\n'}Con la contraseña guardada, el certificado digital (.crt) se sube desde{' '}
              <Enlace onPress={() => abrirFuera(PAGINA_DEL_CERTIFICADO)}>
                {PAGINA_DEL_CERTIFICADO_CORTA}
              </Enlace>
              .
            </Nota>
          </Tarjeta>
          <DondeSeObtienen alAbrir={() => cuerpo.current?.scrollToEnd()} />
        </Cuerpo>
        <Pie>
          <View accessibilityLiveRegion="polite">
            {!!error && (
              <Ayuda tono="mal" style={e.junta}>
                {error}
              </Ayuda>
            )}
          </View>
          {omite ? (
            <SeguirSinCredenciales navigation={navigation} alVolver={() => setOmite(false)} />
          ) : (
            <>
              <Boton apagado={!listo} cargando={guardar.ocupado} onPress={guardar.hacer}>
                Conectar
              </Boton>
              <Boton variante="texto" apagado={guardar.ocupado} onPress={() => setOmite(true)}>
                Lo hago después
              </Boton>
            </>
          )}
        </Pie>
      </SobreElTeclado>
    </Pantalla>
  );
}

const e = StyleSheet.create({ llena: { flex: 1 }, junta: { marginTop: 0 } });
