/*
 * Renders the inputs for the taxpayer number, the environment and the API password over a
 * credentials object that the parent owns. An edit leaves as a partial change through `cambiar`,
 * and the new value comes back in `datos` on the next render, so the inputs hold no copy of it.
 * The one piece of local state is whether the password can be read on screen. Saving is the
 * parent's task.
 */
import { useState } from 'react';
import { Pressable, StyleSheet, View } from 'react-native';
import { LARGO_CLAVE_API_MH } from '@/lib/fiscal/emisor/revisarClaveApiMh';
import { formatoDeNit } from '@/lib/utils/texto/mascaras';
import { ayudaDeLaClave } from '@/screens/comunes/credenciales/ayudaDeLaClave';
import type { useCredencialesMH } from '@/screens/comunes/credenciales/useCredencialesMH';
import { alrededor } from '@/ui/controles/alrededor';
import { Ayuda, Campo, Etiqueta, Icono, Segmento } from '@/ui/onboarding';
import { noche } from '@/ui/onboarding/tokens';

/**
 * `as const` keeps '00' and '01' as literal types instead of plain `string`. They are the same two
 * keys that `QUE_ES` has, so an option added here needs its sentence there too.
 */
const AMBIENTES = [
  { valor: '00', etiqueta: 'Pruebas' },
  { valor: '01', etiqueta: 'Producción' },
] as const;

/**
 * Read with `datos.ambiente` as the key and no fallback: a value without an entry would leave the
 * help line empty.
 */
const QUE_ES = {
  '00': 'Empieza en Pruebas; pasa a Producción cuando Hacienda te autorice.',
  '01': 'Cada factura tiene validez fiscal desde la primera.',
};

interface Props {
  credenciales: ReturnType<typeof useCredencialesMH>;
}

export function CamposDeCredenciales({ credenciales }: Props) {
  const { datos, cambiar, usuarioBien } = credenciales;
  // Starts hidden, and goes back to hidden whenever this component is mounted again.
  const [aLaVista, setALaVista] = useState(false);
  // An empty user is not an error, so the form opens without red. With a half-typed number
  // `usuarioBien` is still false, so the field shows the error until the format is complete.
  const usuarioMal = !!datos.usuario && !usuarioBien;
  // Worked out again on each render, so tone and text follow the password as it is typed.
  const ayuda = ayudaDeLaClave(datos.clave);
  return (
    <View style={e.campos}>
      <View>
        <Campo
          etiqueta="NIT (usuario del MH)"
          value={datos.usuario}
          onChangeText={(texto) => cambiar({ usuario: formatoDeNit(texto) })}
          error={usuarioMal}
          keyboardType="numbers-and-punctuation"
          autoCapitalize="none"
          autoCorrect={false}
          fin={usuarioBien && <Icono nombre="check" tamano={20} color={noche.verde} />}
        />
        <Ayuda tono={usuarioMal ? 'mal' : null}>
          {usuarioMal
            ? 'Formato incorrecto. Usa XXXX-XXXXXX-XXX-X o los 14 dígitos sin guiones.'
            : 'Es el mismo NIT con el que tu negocio está registrado en el MH.'}
        </Ayuda>
      </View>
      <View>
        <Etiqueta>Ambiente</Etiqueta>
        <Segmento
          etiqueta="Ambiente del MH"
          opciones={AMBIENTES}
          valor={datos.ambiente}
          alCambiar={(ambiente) => cambiar({ ambiente })}
        />
        <Ayuda>{QUE_ES[datos.ambiente]}</Ayuda>
      </View>
      <View>
        <Campo
          etiqueta="Contraseña de la API"
          value={datos.clave}
          onChangeText={(clave) => cambiar({ clave })}
          secureTextEntry={!aLaVista}
          autoCapitalize="none"
          autoCorrect={false}
          autoComplete="password"
          textContentType="password"
          maxLength={LARGO_CLAVE_API_MH.maximo}
          fin={
            <Pressable
              accessibilityRole="button"
              accessibilityLabel={aLaVista ? 'Ocultar contraseña' : 'Mostrar contraseña'}
              {...alrededor(12)}
              onPress={() => setALaVista(!aLaVista)}
            >
              <Icono nombre={aLaVista ? 'ojoCerrado' : 'ojo'} color={noche.texto2} />
            </Pressable>
          }
        />
        <Ayuda tono={ayuda.tono}>{ayuda.texto}</Ayuda>
      </View>
    </View>
  );
}

const e = StyleSheet.create({ campos: { marginTop: 28, gap: 20 } });
