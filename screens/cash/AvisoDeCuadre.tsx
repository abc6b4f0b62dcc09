import type { ComponentProps } from 'react';
import type { CuadreDelDia } from '@/lib/caja/cuadre';
import { Aviso } from '@/ui';

const TONOS = { cuadra: 'ok', sobra: 'warn', falta: 'error', sin_contar: 'neutro' } as const;

interface Props extends Pick<ComponentProps<typeof Aviso>, 'style'> {
  cuadre: Pick<CuadreDelDia, 'estado' | 'dice'>;
  /** What to do about a difference. */
  consejo?: string;
}

/** The verdict on a counted drawer. */
export function AvisoDeCuadre({ cuadre: { estado, dice }, consejo, style }: Props) {
  return (
    <Aviso
      tono={TONOS[estado]}
      titulo={dice}
      compacto={estado === 'cuadra' || !consejo}
      style={style}
    >
      {consejo}
    </Aviso>
  );
}
