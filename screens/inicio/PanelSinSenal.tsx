import { Linking, Pressable, StyleSheet, Text, View } from 'react-native';
import { CORREO_DE_SOPORTE } from '@/lib/config';
import { noche, tipo } from '@/ui/onboarding/tokens';

const escribir = () =>
  Linking.openURL(
    `mailto:${CORREO_DE_SOPORTE}?subject=${encodeURIComponent('No puedo entrar a Quintavela')}`,
  ).catch(() => undefined);

interface Props {
  /** After several attempts the person may write to us. */
  conAyuda: boolean;
  alReintentar: () => void;
}

/** Over the splash while the account cannot be reached: the session stays. */
export function PanelSinSenal({ conAyuda, alReintentar }: Props) {
  return (
    <View accessibilityLiveRegion="polite" style={e.panel}>
      <Text style={[tipo.fuerte, e.centrado]}>No pudimos conectar</Text>
      <Text style={[e.centrado, { color: noche.texto2 }]}>
        Tu sesión sigue abierta. Revisa la señal o el wifi: apenas vuelva, seguimos solos.
      </Text>
      <Pressable accessibilityRole="button" accessibilityLabel="Reintentar" onPress={alReintentar}>
        <Text style={{ color: noche.verde }}>Reintentar</Text>
      </Pressable>
      {conAyuda && (
        <Text style={{ color: noche.texto2 }}>
          ¿Sigue igual? Escríbenos a <Text onPress={escribir}>{CORREO_DE_SOPORTE}</Text>
        </Text>
      )}
    </View>
  );
}

const e = StyleSheet.create({
  panel: { position: 'absolute', bottom: 48, left: 24, right: 24 },
  centrado: { textAlign: 'center' },
});
