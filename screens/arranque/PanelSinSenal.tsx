import { Linking, StyleSheet, View } from 'react-native';
import { CORREO_DE_SOPORTE } from '@/lib/config';
import { Boton } from '@/ui/onboarding/Boton';
import { Ayuda, Bajada, Enlace } from '@/ui/onboarding/textos';
import { tipo } from '@/ui/onboarding/tokens';

const escribir = () =>
  Linking.openURL(
    `mailto:${CORREO_DE_SOPORTE}?subject=${encodeURIComponent('No puedo entrar a Quintavela')}`,
  ).catch(() => undefined);

interface Props {
  /** After several attempts the person may write to us. */
  conAyuda: boolean;
  alReintentar: () => void;
  /** Opens the app as the phone remembers it; null when it doesn't. */
  alSeguir: (() => void) | null;
}

/** Over the splash while the account cannot be reached: the session stays. */
export function PanelSinSenal({ conAyuda, alReintentar, alSeguir }: Props) {
  return (
    <View accessibilityLiveRegion="polite" style={e.panel}>
      <Bajada style={[tipo.fuerte, e.centrado]}>No pudimos conectar</Bajada>
      <Bajada style={e.centrado}>
        Tu sesión sigue abierta. Revisa la señal o el wifi: apenas vuelva, seguimos solos.
      </Bajada>
      <Boton accessibilityLabel="Reintentar" onPress={alReintentar} style={e.boton}>
        Reintentar
      </Boton>
      {alSeguir && (
        <Boton variante="secundario" onPress={alSeguir} style={e.otro}>
          Vender sin conexión
        </Boton>
      )}
      {conAyuda && (
        <Ayuda style={e.centrado}>
          ¿Sigue igual? Escríbenos a <Enlace onPress={escribir}>{CORREO_DE_SOPORTE}</Enlace>
        </Ayuda>
      )}
    </View>
  );
}

const e = StyleSheet.create({
  panel: { position: 'absolute', bottom: 48, left: 24, right: 24 },
  centrado: { textAlign: 'center' },
  boton: { marginTop: 20 },
  otro: { marginTop: 10 },
});
