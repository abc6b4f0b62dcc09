/*
 * Draws a fixed "coming soon" notice for a route, with a button that goes back only when the
 * navigator has a screen to return to; on a first route `canGoBack()` is false and the notice
 * stands alone.
 */
import { useNavigation } from '@react-navigation/native';
import { StyleSheet } from 'react-native';
import { Boton } from './controles/Boton';
import { Vacio } from './listas/Vacio';
import { Cuerpo, Pantalla } from './marco/Pantalla';

/** What a route shows until its own screen is built. */
export function PorConstruir({ volver = 'Volver' }: { volver?: string }) {
  const navigation = useNavigation();
  return (
    <Pantalla>
      <Cuerpo fijo style={e.centro}>
        <Vacio
          titulo="Esta parte llega pronto"
          texto="Todavía la estamos preparando. Lo demás de tu negocio ya funciona."
        >
          {navigation.canGoBack() && <Boton onPress={() => navigation.goBack()}>{volver}</Boton>}
        </Vacio>
      </Cuerpo>
    </Pantalla>
  );
}

const e = StyleSheet.create({ centro: { justifyContent: 'center' } });
