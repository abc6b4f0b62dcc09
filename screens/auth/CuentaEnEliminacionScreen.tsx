/*
 * Offers two ways out of a pending deletion: keep the account or leave. Keeping it tells the
 * server first, then reloads the profile, and only then resets the navigation to Home. The date
 * comes with the route and feeds both the heading and the count of days. An owner with a company
 * also sees what is pending with the tax authority and can download the documents. While one of
 * the two buttons works, the other is off.
 */
import { StyleSheet, View } from 'react-native';
import { showAlert } from '@/lib/device/showAlert';
import { useAccion } from '@/lib/hooks/useAccion';
import type { PropsDe } from '@/lib/navegacion';
import { useAuthStore } from '@/stores/useAuthStore';
import { useProfileStore } from '@/stores/useProfileStore';
import { Bajada, Boton, Cuerpo, Disco, Pantalla, Pie } from '@/ui';
import { Descargar } from './eliminacion/Descargar';
import {
  PendientesConHacienda,
  usePendientesConHacienda,
} from './eliminacion/PendientesConHacienda';
import { SeEliminaEl } from './eliminacion/SeEliminaEl';
import { conservarMiCuenta } from './eliminacion/servidor';
import { cuantoFalta, diasQueFaltan } from './eliminacion/textos';
import { useCuenta } from './eliminacion/useCuenta';
import { useSalir } from './eliminacion/useSalir';

/** Stands before the app while the account waits to be deleted. */
export function CuentaEnEliminacionScreen({ navigation, route }: PropsDe<'CuentaEnEliminacion'>) {
  // May be undefined, when the route came without parameters; it is handed on like that to the
  // heading and to diasQueFaltan.
  const seBorraEl = route.params?.seBorraEl;
  const { company, modo } = useCuenta();
  const pendientes = usePendientesConHacienda();
  const salir = useSalir(navigation);
  const conservar = useAccion(
    async () => {
      // Comes first and is the only step whose failure reaches alFallar: if it rejects, nothing is
      // reloaded and the person stays here.
      await conservarMiCuenta();
      // Read from the store after the wait, so it is the user of this moment and not of the last
      // render. A failed reload is swallowed, because by then the account has been kept and an
      // error would say the opposite.
      const { user } = useAuthStore.getState();
      if (user)
        await useProfileStore
          .getState()
          .loadProfile(user.id)
          .catch(() => undefined);
    },
    {
      // The reset leaves Home as the only route, so going back can't return to this screen.
      alTerminar: () => {
        // First the way home, then the news: a dialog of a screen that leaves would leave with it.
        navigation.reset({ index: 0, routes: [{ name: 'Home' }] });
        showAlert(
          'Tu cuenta sigue',
          modo === 'dueno'
            ? 'Tu negocio vuelve a emitir.'
            : 'Puedes seguir usando Quintavela como siempre.',
        );
      },
      alFallar: (mensaje) => showAlert('No se pudo conservar tu cuenta', mensaje),
    },
  );
  return (
    <Pantalla>
      <Cuerpo conPie={190} style={e.centro}>
        <Disco icono="reloj" color="rojo" tamano="g" />
        <SeEliminaEl instante={seBorraEl} />
        <Bajada style={e.texto}>{cuantoFalta(diasQueFaltan(seBorraEl, Date.now()), modo)}</Bajada>
        {modo === 'dueno' && company && (
          <View style={e.descarga}>
            <PendientesConHacienda pendientes={pendientes} navigation={navigation} />
            <Descargar
              titulo="Si la vas a eliminar, descarga tus documentos"
              companyId={company.id}
            />
          </View>
        )}
      </Cuerpo>
      <Pie>
        <Boton cargando={conservar.ocupado} apagado={salir.ocupado} onPress={conservar.hacer}>
          Conservar mi cuenta
        </Boton>
        <Boton
          variante="texto"
          apagado={conservar.ocupado}
          cargando={salir.ocupado}
          onPress={salir.hacer}
        >
          Salir
        </Boton>
      </Pie>
    </Pantalla>
  );
}

/**
 * The column centres its children, which would shrink the download block to its content; alignSelf
 * stretches it to the full width again.
 */
const e = StyleSheet.create({
  centro: { justifyContent: 'center', alignItems: 'center' },
  texto: { marginTop: 12, textAlign: 'center' },
  descarga: { alignSelf: 'stretch' },
});
