/*
 * Picks which view of the business's signing certificate a person gets. The company id from the
 * profile store feeds useFirma, and the one firma object it returns goes to the view for the
 * current state, so the state lives here and not in the views. The choice is a chain of early
 * returns whose order matters, and the toast is drawn beside the result, whichever view was
 * chosen.
 */
import { StyleSheet } from 'react-native';
import type { PropsDe } from '@/lib/navegacion';
import { useProfileStore } from '@/stores/useProfileStore';
import { useRol } from '@/stores/useRol';
import { Bajada, Cargando, Cuerpo, Em, NoCargo, Pantalla, Titular } from '@/ui';
import { Activa } from './firma/Activa';
import { Cabeza } from './firma/Cabeza';
import { Esperando } from './firma/Esperando';
import { PorSubir } from './firma/PorSubir';
import { useFirma } from './firma/useFirma';

/** The signing certificate: whether there is one, how it gets here from a computer, when it ends. */
export function FirmaScreen({ navigation }: PropsDe<'Firma'>) {
  const empresa = useProfileStore((s) => s.company);
  const { esMiembro } = useRol();
  const firma = useFirma(empresa?.id);
  // Without a screen beneath there is nothing to go back to, so Home takes this one's place.
  const salir = () => (navigation.canGoBack() ? navigation.goBack() : navigation.replace('Home'));

  const vista = () => {
    // Comes first, so a member reads the explanation without waiting for the certificate's state.
    if (esMiembro)
      return (
        <Cuerpo>
          <Cabeza alCerrar={salir} />
          <Titular style={e.titular}>
            La firma es del <Em>negocio</Em>
          </Titular>
          <Bajada style={e.bajada}>
            La administra el dueño. Tú puedes facturar con ella en cuanto esté activa.
          </Bajada>
        </Cuerpo>
      );
    if (!firma.estado)
      return (
        <Cuerpo>
          <Cabeza alCerrar={salir} />
          {firma.sinLeer ? (
            <NoCargo
              titulo="No pudimos revisar tu firma"
              alReintentar={firma.revisar.hacer}
              style={e.titular}
            >
              Revisa tu conexión. Tu certificado no se pierde.
            </NoCargo>
          ) : (
            <Cargando alto={180} />
          )}
        </Cuerpo>
      );
    const { hasCertificate, isValid } = firma.estado;
    if (isValid)
      return <Activa firma={firma} nit={empresa!.nit} navigation={navigation} salir={salir} />;
    // The link counts only while there is no certificate: one that exists but isn't valid leads to
    // PorSubir, even with a link at hand.
    if (!hasCertificate && firma.enlace) return <Esperando firma={firma} salir={salir} />;
    return <PorSubir firma={firma} navigation={navigation} salir={salir} />;
  };
  return (
    <Pantalla>
      {vista()}
      {firma.toast}
    </Pantalla>
  );
}

const e = StyleSheet.create({
  titular: { marginTop: 28 },
  bajada: { marginTop: 8 },
});
