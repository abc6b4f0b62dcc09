/*
 * Asks whether the person already holds the credentials and sends each answer down its own route.
 * It keeps no state of its own: the company in the profile store is read only as a yes or no,
 * which changes both the wording and the target of the first option. The other two options lead to
 * the same place with or without a business.
 */
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import type { PropsDe } from '@/lib/navegacion';
import { useProfileStore } from '@/stores/useProfileStore';
import {
  Ayuda,
  Bajada,
  Cabecera,
  Cuerpo,
  Ilustracion,
  Lista,
  Opcion,
  Pantalla,
  Titulo,
} from '@/ui/onboarding';
import { anchoDeColumna } from './reglas/anchoDeColumna';

/** First step of the sign-up journey: who has the authority's credentials goes on, who has none is guided. */
export function APICheckScreen({ navigation }: PropsDe<'APICheck'>) {
  // Follows the window, so the illustration is measured again when the phone turns or the browser
  // is resized.
  const ancho = anchoDeColumna(useWindowDimensions().width);
  // The explorer opens this too, for somebody who has a business and needs no second account.
  const hayEmpresa = useProfileStore((s) => !!s.company);
  // As the first screen of the stack it has nothing to go back to; Welcome then takes its place
  // instead of being pushed on top.
  const volver = () =>
    navigation.canGoBack() ? navigation.goBack() : navigation.replace('Welcome');
  // With a company the first answer goes straight to MHCredentials. Without one it goes to
  // CorreoInput in mode 'crear', whose header stays in step 1 and moves the progress from 0.18 to
  // 0.45.
  return (
    <Pantalla luz="acceso">
      <Cuerpo>
        <Cabecera seccion="Tu acceso" alVolver={volver} progreso={{ paso: 1, avance: 0.18 }} />
        <Ilustracion
          nombre="credenciales"
          ancho={ancho}
          descripcion="Tu certificado, la llave de la API y tu tarjeta de NIT"
          style={e.dibujo}
        />
        <Titulo style={e.titulo}>¿Ya tienes tus credenciales de Hacienda?</Titulo>
        <Bajada>
          Para facturar necesitas tres: tu NIT, la contraseña de la API y tu certificado.
        </Bajada>
        <Lista>
          <Opcion
            primera
            resaltada
            icono="checkCirculo"
            titulo="Sí, ya las tengo"
            detalle={hayEmpresa ? 'Las conectamos con tu negocio.' : 'Empezamos creando tu cuenta.'}
            onPress={() =>
              hayEmpresa
                ? navigation.navigate('MHCredentials')
                : navigation.navigate('CorreoInput', { modo: 'crear' })
            }
          />
          <Opcion
            icono="brujula"
            titulo="Todavía no"
            detalle="Te guiamos paso a paso en el portal del MH."
            onPress={() => navigation.navigate('MHSupport')}
          />
          <Opcion
            icono="intercambio"
            titulo="Ya facturo en el sistema del MH"
            detalle="Te ayudamos a pasar tu usuario a transmisión."
            onPress={() => navigation.navigate('MigrationEmail')}
          />
        </Lista>
        <View style={e.abajo}>
          <Ayuda style={e.ayuda}>Quintavela te acompaña en todo el trámite.</Ayuda>
        </View>
      </Cuerpo>
    </Pantalla>
  );
}

/**
 * abajo takes the height left over and puts its text at the end of it, so the closing line sits
 * low on a tall screen and still keeps 20 from the list on a short one.
 */
const e = StyleSheet.create({
  dibujo: { marginTop: 20 },
  titulo: { marginTop: 18 },
  abajo: { flex: 1, justifyContent: 'flex-end', paddingTop: 20 },
  ayuda: { textAlign: 'center' },
});
