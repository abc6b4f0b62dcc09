import { Pressable, StyleSheet, View } from 'react-native';
import { Aviso, Campo, Campos, Chico, Icono } from '@/ui';
import { alrededor } from '@/ui/controles/alrededor';
import { app } from '@/ui/tokens';
import type { Llaves } from './useConexion';

const PEGADO = {
  placeholder: 'Pégalo desde Wompi',
  autoCapitalize: 'none',
  autoCorrect: false,
  importantForAutofill: 'no',
} as const;

interface Props {
  llaves: Llaves;
  alCambiar: (llaves: Llaves) => void;
}

export function CamposDeLlaves({ llaves, alCambiar }: Props) {
  const { aLaVista } = llaves;
  return (
    <Campos>
      <Campo
        {...PEGADO}
        etiqueta="App ID"
        autoComplete="off"
        value={llaves.appId}
        onChangeText={(appId) => alCambiar({ ...llaves, appId })}
      />
      <Campo
        {...PEGADO}
        etiqueta="API Secret"
        // A browser would fill in the password of something else.
        autoComplete="new-password"
        secureTextEntry={!aLaVista}
        value={llaves.secreto}
        onChangeText={(secreto) => alCambiar({ ...llaves, secreto })}
        fin={
          <Pressable
            accessibilityRole="button"
            accessibilityLabel={aLaVista ? 'Ocultar el API Secret' : 'Ver el API Secret'}
            {...alrededor(12)}
            onPress={() => alCambiar({ ...llaves, aLaVista: !aLaVista })}
          >
            <Icono nombre={aLaVista ? 'ojoCerrado' : 'ojo'} tamano={20} color={app.texto2} />
          </Pressable>
        }
      />
      <Aviso tono="info" titulo="¿Dónde encuentro esto?">
        En Wompi: Mi Negocio → API Rest. Copia el App ID y el API Secret.
      </Aviso>
      <View style={e.seguro}>
        <Icono nombre="candado" tamano={16} color={app.texto3} />
        <Chico style={e.texto}>
          Guardamos tus credenciales cifradas en el servidor. Nunca las compartimos.
        </Chico>
      </View>
    </Campos>
  );
}

const e = StyleSheet.create({
  seguro: { flexDirection: 'row', alignItems: 'center', gap: 8, marginHorizontal: 4 },
  texto: { flex: 1 },
});
