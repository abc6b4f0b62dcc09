import { useEffect, useState } from 'react';
import type { PropsDe } from '@/lib/navegacion';
import { useProfileStore } from '@/stores/useProfileStore';
import { useRol } from '@/stores/useRol';
import { Conectar } from './hacienda/Conectar';
import type { PropsDeHacienda } from './hacienda/PropsDeHacienda';
import { YaConectada } from './hacienda/YaConectada';
import { EnSuLugar, SinEmpresa } from './SinEmpresa';

export function MHCredentialsScreen({ navigation }: PropsDe<'MHCredentials'>) {
  const empresa = useProfileStore((s) => s.company);
  const { esMiembro } = useRol();
  if (!empresa) return <SinEmpresa seccion="Hacienda" navigation={navigation} />;
  if (esMiembro)
    return (
      <EnSuLugar
        seccion="Hacienda"
        titulo="Las conecta el dueño"
        texto="Las credenciales de Hacienda son del negocio: sólo el dueño puede guardarlas, desde su cuenta. En cuanto lo haga, tú también puedes facturar."
        navigation={navigation}
      />
    );
  return <Hacienda empresa={empresa} navigation={navigation} />;
}

/** Connects the business to the authority; who has done so already is led on to the certificate. */
function Hacienda(props: PropsDeHacienda) {
  // Decided at the first look: news from elsewhere must not take the form from under the hands.
  const [conectada] = useState(props.empresa.has_mh_credentials);
  useEffect(() => {
    useProfileStore.getState().loadCompany();
  }, []);
  return conectada ? <YaConectada {...props} /> : <Conectar {...props} />;
}
