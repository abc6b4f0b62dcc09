import { useRef, useState } from 'react';
import { type ScrollView, StyleSheet, View } from 'react-native';
import { abrirFuera } from '@/lib/abrirFuera';
import { PAGINA_DEL_CERTIFICADO, PAGINA_DEL_CERTIFICADO_CORTA } from '@/lib/certificado';
import { track } from '@/lib/posthog';
import { showAlert } from '@/lib/showAlert';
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

interface Props extends PropsDeHacienda {
  /** Stored ones have been changed. */
  alCambiarlas: () => void;
}

export function Conectar({ empresa, navigation, alCambiarlas }: Props) {
  const [yaTenia] = useState(empresa.has_mh_credentials);
  const cuerpo = useRef<ScrollView>(null);
  const [omite, setOmite] = useState(false);
  const credenciales = useCredencialesMH(empresa, {
    alGuardar: async () => {
      const { updateOnboardingStep, completeOnboarding } = useProfileStore.getState();
      if (yaTenia) return;
      await updateOnboardingStep('api_password_saved');
      await completeOnboarding();
      track.onboardingCompleted();
    },
    alTerminar: () => {
      if (yaTenia) {
        showAlert('Credenciales guardadas', 'Quintavela ya usa tu contraseña nueva.');
        return navigation.canGoBack() ? navigation.goBack() : alCambiarlas();
      }
      navigation.reset({
        index: 1,
        routes: [{ name: 'Home' }, { name: 'TuNumeracion', params: { fromOnboarding: true } }],
      });
    },
  });
  const { guardar, listo, error } = credenciales;
  const volver = () => {
    if (yaTenia) alCambiarlas();
    else if (navigation.canGoBack()) navigation.goBack();
    else navigation.replace('Welcome');
  };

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
            {/* Beside the code, when there is one. */}
            {!!error && !credenciales.pideCodigo && (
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
              {!yaTenia && (
                <Boton variante="texto" apagado={guardar.ocupado} onPress={() => setOmite(true)}>
                  Lo hago después
                </Boton>
              )}
            </>
          )}
        </Pie>
      </SobreElTeclado>
    </Pantalla>
  );
}

const e = StyleSheet.create({ llena: { flex: 1 }, junta: { marginTop: 0 } });
