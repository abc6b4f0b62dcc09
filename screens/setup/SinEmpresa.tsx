import { useEffect } from 'react';
import type { NavegacionApp } from '@/lib/navegacion';
import { useProfileStore } from '@/stores/useProfileStore';
import { Bajada, Cabecera, Cuerpo, Pantalla, Titulo } from '@/ui/onboarding';

interface Props {
  navigation: NavegacionApp;
  seccion: string;
}

/** In place of a screen that this person can't use now: why, and the way back. */
export function EnSuLugar({
  navigation,
  seccion,
  titulo,
  texto,
}: Props & { titulo: string; texto: string }) {
  const volver = () =>
    navigation.canGoBack() ? navigation.goBack() : navigation.replace('Welcome');
  return (
    <Pantalla>
      <Cuerpo>
        <Cabecera seccion={seccion} alVolver={volver} />
        <Titulo>{titulo}</Titulo>
        <Bajada>{texto}</Bajada>
      </Cuerpo>
    </Pantalla>
  );
}

/** In place of a screen that needs the business, until there is one. */
export function SinEmpresa(props: Props) {
  useEffect(() => {
    useProfileStore.getState().loadCompany();
  }, []);
  return (
    <EnSuLugar
      {...props}
      titulo="No encontramos tu negocio"
      texto="No se encontró información de la empresa. Vuelve un paso y revisa sus datos."
    />
  );
}
