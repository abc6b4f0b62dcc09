/*
 * Opens the app with the brand, a headline and two ways on: starting anew goes to APICheck,
 * signing in goes to the address form in its 'entrar' mode. The window's width sets the headline
 * size and its height decides whether the crawl fits, both followed live as the phone turns.
 */
import { StyleSheet, Text, useWindowDimensions, View } from 'react-native';
import type { PropsDe } from '@/lib/navegacion';
import { FAMILIA } from '@/ui/familia';
import { Boton, Crawl, Cuerpo, Pantalla, Pie, Sello } from '@/ui/onboarding';
import { tipo } from '@/ui/onboarding/tokens';
import { anchoDeColumna } from './reglas/anchoDeColumna';

/** A phone on its side has room for the headline only. */
const ALTO_PARA_EL_CRAWL = 540;

/**
 * Holds n between the two limits, both included.
 */
const entre = (minimo: number, n: number, maximo: number) => Math.max(minimo, Math.min(maximo, n));

export function WelcomeScreen({ navigation }: PropsDe<'Welcome'>) {
  const { width, height } = useWindowDimensions();
  // The size grows with the column: 320 wide gives 42, while 400 would give 52 and is held at 45,
  // and 260 would give 34 and is raised to 36. The line height follows from the result.
  const fontSize = entre(36, Math.floor(anchoDeColumna(width) / 7.6), 45);
  return (
    <Pantalla luz="bienvenida">
      <Cuerpo fijo>
        <View accessible accessibilityRole="header" accessibilityLabel="Quintavela" style={e.marca}>
          <Sello tamano={34} />
          <Text style={e.nombre}>Quintavela</Text>
        </View>
        <View style={e.abajo}>
          <Text
            accessibilityRole="header"
            style={[tipo.titular, { fontSize, lineHeight: Math.round(fontSize * 1.04) }]}
          >
            Una herramienta para los que <Text style={e.creen}>sí creen.</Text>
          </Text>
          {height >= ALTO_PARA_EL_CRAWL && <Crawl />}
        </View>
      </Cuerpo>
      <Pie>
        <Boton onPress={() => navigation.navigate('APICheck')}>Comenzar</Boton>
        <Boton
          variante="secundario"
          onPress={() => navigation.navigate('CorreoInput', { modo: 'entrar' })}
        >
          Iniciar sesión
        </Boton>
      </Pie>
    </Pantalla>
  );
}

const e = StyleSheet.create({
  marca: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  nombre: { ...tipo.fuerte, fontSize: 18, letterSpacing: -0.36 },
  abajo: { flex: 1, justifyContent: 'flex-end' },
  creen: { fontFamily: FAMILIA.serifItalica },
});
