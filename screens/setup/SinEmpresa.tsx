import { useEffect } from 'react';
import type { NavegacionApp } from '@/lib/navegacion';
import { useProfileStore } from '@/stores/useProfileStore';
import { Bajada, Cabecera, Cuerpo, Pantalla, Titulo } from '@/ui/onboarding';

interface Props {
  navigation: NavegacionApp;
  seccion: string;
}

/** In place of a screen that needs the business, until there is one. */
export function SinEmpresa({ navigation, seccion }: Props) {
  useEffect(() => {
    useProfileStore.getState().loadCompany();
  }, []);
  const volver = () =>
    navigation.canGoBack() ? navigation.goBack() : navigation.replace('Welcome');
  return (
    <Pantalla>
      <Cuerpo>
        <Cabecera seccion={seccion} alVolver={volver} />
        <Titulo>No encontramos tu negocio</Titulo>
        <Bajada>
          No se encontró información de la empresa. Vuelve un paso y revisa sus datos.
        </Bajada>
      </Cuerpo>
    </Pantalla>
  );
}
