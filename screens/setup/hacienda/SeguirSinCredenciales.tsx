/*
 * Asks for confirmation before onboarding goes on without credentials. Accepting records the
 * skipped step in the profile and then resets the navigation, while going back hands control to
 * the parent, which hides this card.
 */
import { StyleSheet, Text, View } from 'react-native';
import { useAccion } from '@/lib/hooks/useAccion';
import type { NavegacionApp } from '@/lib/navegacion';
import { useProfileStore } from '@/stores/useProfileStore';
import { Ayuda, Boton, Tarjeta } from '@/ui/onboarding';
import { tipo } from '@/ui/onboarding/tokens';

interface Props {
  navigation: NavegacionApp;
  alVolver: () => void;
}

export function SeguirSinCredenciales({ navigation, alVolver }: Props) {
  // The reset hangs on `alTerminar`, apart from the update itself. `ocupado` drives the spinner of
  // the accepting button.
  const omitir = useAccion(
    () => useProfileStore.getState().updateOnboardingStep('api_password_skipped'),
    {
      // Onboarding is not marked as completed here: `ModoNegocio` opens over `Home` with
      // `fromOnboarding`, where the saving path of `Conectar` completes it and goes to
      // `TuNumeracion`.
      alTerminar: () =>
        navigation.reset({
          index: 1,
          routes: [{ name: 'Home' }, { name: 'ModoNegocio', params: { fromOnboarding: true } }],
        }),
    },
  );
  return (
    <Tarjeta style={e.tarjeta}>
      <Text style={tipo.fuerte}>¿Seguir sin credenciales?</Text>
      <Ayuda style={e.texto}>
        Sin tus credenciales del MH no puedes emitir DTEs. Las configuras más tarde desde Ajustes.
      </Ayuda>
      <View style={e.botones}>
        <Boton chico variante="secundario" onPress={alVolver}>
          Volver
        </Boton>
        <Boton chico cargando={omitir.ocupado} onPress={omitir.hacer}>
          Sí, después
        </Boton>
      </View>
    </Tarjeta>
  );
}

const e = StyleSheet.create({
  tarjeta: { marginTop: 0 },
  texto: { marginTop: 4, marginHorizontal: 0 },
  botones: { flexDirection: 'row', gap: 10, marginTop: 14 },
});
