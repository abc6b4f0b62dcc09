/*
 * Shows a company whose API password is stored how far it has come, and loads the state of its
 * certificate to know what is left. That state decides the title, the progress, the highlighted
 * row and which footer button is the main one. Leaving through the footer completes onboarding if
 * needed and resets the stack; the certificate row does the same only when there is no screen to
 * go back to.
 */
import { getCertificateStatus } from '@/lib/api/certificado';
import { nombreDeAmbiente } from '@/lib/fiscal/ambientes';
import { useAccion } from '@/lib/hooks/useAccion';
import { useCarga } from '@/lib/hooks/useCarga';
import { useProfileStore } from '@/stores/useProfileStore';
import {
  Bajada,
  Boton,
  Cabecera,
  Cuerpo,
  Lista,
  Opcion,
  Pantalla,
  Pie,
  Titulo,
} from '@/ui/onboarding';
import type { PropsDeHacienda } from './PropsDeHacienda';

/** The password is stored: what else an invoice needs, and the way there. */
export function YaConectada({ empresa, navigation }: PropsDeHacienda) {
  // `firma` is empty until the load answers, which the certificate row shows as "Revisando…". A
  // change of company loads it again.
  const { datos: firma } = useCarga(() => getCertificateStatus(empresa.id), [empresa.id]);
  // True only when the state was read and is not valid. While loading, or when it could not be
  // read, nothing is claimed to be missing. An expired certificate does count: `isValid` false
  // with `hasCertificate` true gives the missing title and the "Venció" detail.
  const falta = !!firma && !firma.sinLeer && !firma.isValid;
  /** To Home; with another screen on top when the journey goes on there. */
  const terminar = useAccion(
    async (encima?: 'Firma') => {
      // Read when the button is pressed, so the check below uses the profile as it is then and not
      // as it was at render.
      const { profile, completeOnboarding } = useProfileStore.getState();
      // A profile that is already completed is left alone. A profile that is not loaded counts as
      // not completed.
      if (!profile?.onboarding_completed) await completeOnboarding();
      // The returned list is what `alTerminar` receives as `routes`. With 'Firma' it is `Home` and
      // `Firma`, so the index is 1 and `Firma` shows; without an argument it is `Home` alone, with
      // index 0.
      return [{ name: 'Home' as const }, ...(encima ? [{ name: encima }] : [])];
    },
    { alTerminar: (routes) => navigation.reset({ index: routes.length - 1, routes }) },
  );
  // With history, `Firma` opens on top and going back returns here. Without it, the stack is built
  // anew through `terminar`, which also completes onboarding.
  const irALaFirma = () =>
    navigation.canGoBack() ? navigation.navigate('Firma') : terminar.hacer('Firma');
  // The last button calls `terminar.hacer()` inside an arrow function: passed directly, the press
  // event would arrive as `encima` and end up as a route name.
  return (
    <Pantalla>
      <Cuerpo>
        <Cabecera
          seccion="Hacienda"
          alVolver={navigation.canGoBack() ? navigation.goBack : undefined}
          progreso={{ paso: 3, avance: falta ? 0.7 : 1 }}
        />
        <Titulo>{falta ? 'Ya casi: falta tu firma' : 'Hacienda está conectada'}</Titulo>
        <Bajada>
          {falta
            ? 'Cada factura se firma con el certificado digital de tu negocio.'
            : 'Quintavela envía cada factura por ti.'}
        </Bajada>
        <Lista>
          <Opcion
            primera
            icono="llave"
            titulo="Contraseña de la API"
            detalle={`Guardada · ${nombreDeAmbiente(empresa.mh_environment)}. La cambias en Ajustes.`}
            onPress={() => navigation.navigate('Ajustes')}
          />
          <Opcion
            resaltada={falta}
            icono="documento"
            titulo="Certificado digital"
            detalle={
              !firma
                ? 'Revisando…'
                : firma.sinLeer
                  ? 'No pudimos revisarlo. Toca para intentar de nuevo.'
                  : firma.isValid
                    ? 'Activo.'
                    : firma.hasCertificate
                      ? 'Venció. Sube el nuevo desde una computadora.'
                      : 'Falta subirlo, desde una computadora.'
            }
            onPress={irALaFirma}
          />
        </Lista>
      </Cuerpo>
      <Pie>
        {falta && <Boton onPress={irALaFirma}>Subir mi certificado</Boton>}
        <Boton
          variante={falta ? 'texto' : 'primario'}
          cargando={terminar.ocupado}
          onPress={() => terminar.hacer()}
        >
          {falta ? 'Lo hago después' : 'Ir al inicio'}
        </Boton>
      </Pie>
    </Pantalla>
  );
}
