import type { ReactNode } from 'react';
import { Animated, StyleSheet } from 'react-native';
import { Cab } from '../marco/Cab';
import { Cuerpo, Pantalla, Pie } from '../marco/Pantalla';
import { useCederElPaso } from '../rebote/useCederElPaso';
import { useAparicion } from './piezas';
import { SobreElTeclado } from './SobreElTeclado';
import { useBotonAtras } from './useBotonAtras';

interface Props {
  visible: boolean;
  alCerrar: () => void;
  titulo: string;
  /** At the right end of the header. */
  derecha?: ReactNode;
  /** Its buttons, always in sight under the form. */
  pie?: ReactNode;
  /** Sheets of its own, which lie over it. */
  encima?: ReactNode;
  children?: ReactNode;
}

/**
 * A form that takes the whole screen without being one: it comes and goes like a sheet. It lies
 * inside the screen, so place it as the last child of `Pantalla`.
 */
export function HojaCompleta({ visible, ...resto }: Props) {
  return visible ? <Abierta {...resto} /> : null;
}

function Abierta({ alCerrar, titulo, derecha, pie, encima, children }: Omit<Props, 'visible'>) {
  const aparicion = useAparicion(true, 80);
  useCederElPaso();
  useBotonAtras(true, alCerrar);
  return (
    <Animated.View aria-modal style={[e.capa, aparicion]}>
      <Pantalla>
        <SobreElTeclado style={e.llena}>
          <Cuerpo>
            <Cab cierra titulo={titulo} alVolver={alCerrar} derecha={derecha} />
            {children}
          </Cuerpo>
          {!!pie && <Pie enFlujo>{pie}</Pie>}
        </SobreElTeclado>
        {encima}
      </Pantalla>
    </Animated.View>
  );
}

const e = StyleSheet.create({
  capa: { ...StyleSheet.absoluteFill, zIndex: 45 },
  llena: { flex: 1 },
});
