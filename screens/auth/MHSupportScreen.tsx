import { useLayoutEffect, useRef, useState } from 'react';
import type { ScrollView } from 'react-native';
import type { PropsDe } from '@/lib/navegacion';
import { useAuthStore } from '@/stores/useAuthStore';
import { useBotonAtras } from '@/ui/hojas/useBotonAtras';
import { Boton, Cuerpo, Pantalla, Pie } from '@/ui/onboarding';
import { useCederElPaso } from '@/ui/rebote/useCederElPaso';
import { PasoAbierto } from './guia/PasoAbierto';
import { VistaGeneral } from './guia/VistaGeneral';
import { PASOS_DE_LA_GUIA } from './reglas/guiaDeHacienda';

/** Walks somebody without credentials through the tax authority's portal. */
export function MHSupportScreen({ navigation }: PropsDe<'MHSupport'>) {
  /** Number of the open step, from 1; 0 shows the whole way. */
  const [paso, setPaso] = useState(0);
  useCederElPaso(paso);
  const columna = useRef<ScrollView>(null);
  const conCuenta = useAuthStore((s) => s.session !== null);
  // biome-ignore lint/correctness/useExhaustiveDependencies: each step is read from its top.
  useLayoutEffect(() => columna.current?.scrollTo({ y: 0, animated: false }), [paso]);

  const volver = () => {
    if (paso > 0) setPaso(paso - 1);
    else if (navigation.canGoBack()) navigation.goBack();
  };
  useBotonAtras(paso > 0, volver);
  /** To the account; who has one came from a screen that waits for the credentials. */
  const seguir = () =>
    conCuenta ? navigation.goBack() : navigation.navigate('CorreoInput', { modo: 'crear' });
  const esElUltimo = paso === PASOS_DE_LA_GUIA.length;
  return (
    <Pantalla luz="paso">
      <Cuerpo ref={columna}>
        {paso === 0 ? (
          <VistaGeneral alVolver={volver} alElegir={setPaso} />
        ) : (
          <PasoAbierto numero={paso} alVolver={volver} />
        )}
      </Cuerpo>
      <Pie>
        {!(esElUltimo && conCuenta) && (
          <Boton onPress={esElUltimo ? seguir : () => setPaso(paso + 1)}>
            {esElUltimo
              ? 'Crear mi cuenta'
              : paso === 0
                ? 'Empezar por el paso 1'
                : 'Siguiente paso'}
          </Boton>
        )}
        <Boton variante="texto" onPress={seguir}>
          Ya tengo mis credenciales
        </Boton>
      </Pie>
    </Pantalla>
  );
}
