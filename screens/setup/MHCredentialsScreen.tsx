import { useEffect, useState } from 'react';
import type { PropsDe } from '@/lib/navegacion';
import { useProfileStore } from '@/stores/useProfileStore';
import { Conectar } from './hacienda/Conectar';
import type { PropsDeHacienda } from './hacienda/PropsDeHacienda';
import { YaConectada } from './hacienda/YaConectada';
import { SinEmpresa } from './SinEmpresa';

export function MHCredentialsScreen({ navigation }: PropsDe<'MHCredentials'>) {
  const empresa = useProfileStore((s) => s.company);
  if (!empresa) return <SinEmpresa seccion="Hacienda" navigation={navigation} />;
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
