import type { ReactNode, Ref } from 'react';
import { Animated, type ScrollView, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { Cab, Cuerpo, Pantalla, Pie, useAltoDelTeclado } from '@/ui';
import { SobreElTeclado } from '@/ui/hojas/SobreElTeclado';
import { ListaLarga, type PropsDeListaLarga } from '@/ui/listas/ListaLarga';
import { arribaDelCuerpo } from '@/ui/marco/orillas';
import { useFadeIn } from '@/ui/movimiento/animaciones';
import { medidas } from '@/ui/tokens';
import { ProgressBar } from './ProgressBar';

interface Props<T> {
  paso: 2 | 3 | 4;
  titulo: string;
  detalle?: string;
  alVolver?: () => void;
  /** The step's button, always in sight. */
  pie?: ReactNode;
  /** What floats over the step: a toast, a sheet. */
  encima?: ReactNode;
  /** Rows by the thousand, between the step's content and what stands below them. */
  lista?: PropsDeListaLarga<T>;
  children: ReactNode;
  ref?: Ref<ScrollView>;
}

/** A step with a form: header and button stay in sight, above the keyboard too. */
export function MarcoDelPaso<T>({
  paso,
  titulo,
  detalle,
  alVolver,
  pie,
  encima,
  lista,
  children,
  ref,
}: Props<T>) {
  const orillas = useSafeAreaInsets();
  const escribiendo = useAltoDelTeclado() > 0;
  const { animatedStyle } = useFadeIn(600, 100);
  return (
    <Pantalla>
      <SobreElTeclado style={e.todo}>
        <View style={[e.cabeza, { paddingTop: arribaDelCuerpo(orillas) }]}>
          <Cab titulo={titulo} detalle={detalle} alVolver={alVolver} />
          <ProgressBar currentStep={paso} sinMargen />
        </View>
        {lista ? (
          <ListaLarga
            bajoCabeza
            {...lista}
            cabeza={
              <Animated.View style={[e.sobreLaLista, animatedStyle]}>{children}</Animated.View>
            }
          />
        ) : (
          <Cuerpo ref={ref} aSangre style={[e.cuerpo, { paddingBottom: escribiendo ? 8 : 24 }]}>
            <Animated.View style={animatedStyle}>{children}</Animated.View>
          </Cuerpo>
        )}
        {pie && <Pie enFlujo>{pie}</Pie>}
      </SobreElTeclado>
      {encima}
    </Pantalla>
  );
}

const e = StyleSheet.create({
  todo: { flex: 1 },
  cabeza: {
    width: '100%',
    maxWidth: medidas.columna,
    alignSelf: 'center',
    paddingHorizontal: medidas.margen,
    paddingBottom: 10,
  },
  sobreLaLista: { paddingTop: 14 },
  cuerpo: { paddingTop: 14, paddingHorizontal: medidas.margen },
});
