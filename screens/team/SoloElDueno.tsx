import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import type { Empresa } from '@/lib/api/filas';
import { useProfileStore } from '@/stores/useProfileStore';
import { useRol } from '@/stores/useRol';
import { Cab, Cuerpo, Pantalla, Vacio } from '@/ui';

interface Props {
  titulo: string;
  children: (empresa: Empresa) => ReactNode;
}

/** A screen with people's pay: whoever else reaches it, by whatever road, is told so and reads nothing. */
export function SoloElDueno({ titulo, children }: Props) {
  const { esDueno } = useRol();
  const empresa = useProfileStore((s) => s.company);
  if (esDueno && empresa) return children(empresa);
  return (
    <Pantalla>
      <Cuerpo>
        <Cab titulo={titulo} />
        <Vacio style={e.vacio} titulo="Sólo el dueño del negocio puede ver esto." />
      </Cuerpo>
    </Pantalla>
  );
}

const e = StyleSheet.create({ vacio: { marginTop: 96 } });
