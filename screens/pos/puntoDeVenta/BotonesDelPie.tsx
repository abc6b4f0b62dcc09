import type { ReactNode } from 'react';
import { Boton, DosBotones, Mitad } from '@/ui';

interface Props {
  salida: string;
  alSalir: () => void;
  ocupado?: boolean;
  /** The main button, which takes the rest of the row. */
  children: ReactNode;
}

export const BotonesDelPie = ({ salida, alSalir, ocupado, children }: Props) => (
  <DosBotones>
    <Boton variante="suave" ancho="auto" apagado={ocupado} onPress={alSalir}>
      {salida}
    </Boton>
    <Mitad>{children}</Mitad>
  </DosBotones>
);
