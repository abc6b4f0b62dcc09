import type { ReactNode } from 'react';
import { View } from 'react-native';
import { Cab, Cuerpo, Pantalla, Sec } from '@/ui';

/** A page of the gallery. */
export function Hoja({ titulo, children }: { titulo: string; children: ReactNode }) {
  return (
    <Pantalla>
      <Cuerpo>
        <Cab titulo={titulo} alVolver={() => window.location.assign('?galeria=')} />
        {children}
      </Cuerpo>
    </Pantalla>
  );
}

interface Props {
  de: string;
  /** Side by side instead of one below the other. */
  enFila?: boolean;
  children: ReactNode;
}

/** One component in its states. */
export function Muestra({ de, enFila, children }: Props) {
  return (
    <>
      <Sec titulo={de} chica />
      <View
        style={
          enFila
            ? { flexDirection: 'row', flexWrap: 'wrap', gap: 12, alignItems: 'center' }
            : { gap: 10 }
        }
      >
        {children}
      </View>
    </>
  );
}
