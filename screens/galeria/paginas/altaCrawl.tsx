/*
 * Puts the welcome backdrop, the seal with its name, a large headline and the Crawl together in a
 * fixed body, with a button in the footer that has no handler.
 */
import { Text, View } from 'react-native';
import { Boton, Crawl, Cuerpo, Pantalla, Pie, Sello } from '@/ui/onboarding';
import { tipo } from '@/ui/onboarding/tokens';

export default function AltaCrawl() {
  return (
    <Pantalla luz="bienvenida">
      <Cuerpo fijo>
        <View style={{ flexDirection: 'row', alignItems: 'center', gap: 12 }}>
          <Sello />
          <Text style={tipo.fuerte}>Quintavela</Text>
        </View>
        <Text style={[tipo.titular, { marginTop: 150 }]}>Un titular grande en dos líneas</Text>
        <Crawl />
      </Cuerpo>
      <Pie>
        <Boton>Comenzar</Boton>
      </Pie>
    </Pantalla>
  );
}
