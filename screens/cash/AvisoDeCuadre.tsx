/*
 * Shows whether the counted cash matches, with a tone for each state and, where it helps, a
 * sentence about tips or advice.
 */
import type { ComponentProps } from 'react';
import { type CuadreDelDia, sonPropinas } from '@/lib/caja/cuadre';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import { Aviso } from '@/ui';

const TONOS = { cuadra: 'ok', sobra: 'warn', falta: 'error', sin_contar: 'neutro' } as const;

interface Props extends Pick<ComponentProps<typeof Aviso>, 'style'> {
  cuadre: Pick<CuadreDelDia, 'estado' | 'dice' | 'diferencia'>;
  /** What tables left in cash beside their documents. */
  propinas: number;
  /** What to do about a difference. */
  consejo?: string;
}

/** The verdict on a counted drawer. */
export function AvisoDeCuadre({ cuadre, propinas, consejo, style }: Props) {
  const { estado, dice } = cuadre;
  // The tip sentence needs a surplus and tips above zero; the advice is dropped when sonPropinas
  // holds for the difference. False or missing parts are filtered out, and with no text left the
  // notice turns compact.
  const texto = [
    estado === 'sobra' &&
      propinas > 0 &&
      `Tus mesas dejaron ${formatCurrency(propinas)} de propina en efectivo.`,
    !sonPropinas(cuadre, propinas) && consejo,
  ]
    .filter(Boolean)
    .join(' ');
  return (
    <Aviso
      tono={TONOS[estado]}
      titulo={dice}
      compacto={estado === 'cuadra' || !texto}
      style={style}
    >
      {texto}
    </Aviso>
  );
}
