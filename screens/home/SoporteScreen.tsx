import { useEffect, useState } from 'react';
import { Animated, StyleSheet } from 'react-native';
import type { PropsDe } from '@/lib/navegacion';
import { type Completitud, useProfileStore } from '@/stores/useProfileStore';
import { BorrarBusqueda, Busca, Cab, Cuerpo, Em, Pantalla, Titular } from '@/ui';
import { SobreElTeclado } from '@/ui/hojas/SobreElTeclado';
import { useSlideUp } from '@/ui/movimiento/animaciones';
import { ContactosDeHacienda } from './soporte/ContactosDeHacienda';
import { Escribenos } from './soporte/Escribenos';
import { ParaEmpezar } from './soporte/ParaEmpezar';
import { Preguntas } from './soporte/Preguntas';
import type { DestinoDeAtajo } from './soporte/reglas/atajos';
import { esBusqueda } from './soporte/reglas/preguntas';

/** What is still missing, the frequent questions, and whom to write to. */
export function SoporteScreen({ navigation }: PropsDe<'Soporte'>) {
  const hayEmpresa = useProfileStore((s) => !!s.company);
  const hayPerfil = useProfileStore((s) => !!s.profile);
  const [completitud, setCompletitud] = useState<Completitud | null>(null);
  const [busqueda, setBusqueda] = useState('');
  const entrada = useSlideUp(500, 0, 20);
  useEffect(() => {
    useProfileStore
      .getState()
      .checkProfileCompletion()
      // A certificate that could not be read is not a missing one.
      .then((leida) => setCompletitud(leida.sinLeer ? null : leida));
  }, []);

  // The code screen opens this too: without an account there is nowhere to save a set-up yet.
  const ir = (ruta: DestinoDeAtajo) =>
    navigation.navigate(hayPerfil || ruta === 'MigrationEmail' ? ruta : 'APICheck');

  return (
    <Pantalla>
      <SobreElTeclado style={e.llena}>
        <Cuerpo>
          <Cab titulo="Centro de soporte" />
          <Animated.View style={[e.titulo, entrada.animatedStyle]}>
            <Titular>
              ¿En qué te <Em>ayudamos?</Em>
            </Titular>
          </Animated.View>
          <Busca
            value={busqueda}
            onChangeText={setBusqueda}
            placeholder="Buscar ayuda…"
            accessibilityLabel="Buscar ayuda"
            fin={
              !!busqueda && (
                <BorrarBusqueda etiqueta="Borrar la búsqueda" onPress={() => setBusqueda('')} />
              )
            }
          />
          {!esBusqueda(busqueda) && (
            <ParaEmpezar hayEmpresa={hayEmpresa} completitud={completitud} ir={ir} />
          )}
          <Preguntas busqueda={busqueda} />
          <Escribenos />
          <ContactosDeHacienda />
        </Cuerpo>
      </SobreElTeclado>
    </Pantalla>
  );
}

const e = StyleSheet.create({ llena: { flex: 1 }, titulo: { marginTop: 22, marginBottom: 18 } });
