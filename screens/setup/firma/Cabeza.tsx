/*
 * The signature screens' header; props passed by the caller override its title and closing cross.
 */
import type { ComponentProps } from 'react';
import { Cab } from '@/ui';

interface Props extends ComponentProps<typeof Cab> {
  alCerrar: () => void;
}

export const Cabeza = ({ alCerrar, ...cab }: Props) => (
  <Cab titulo="Tu firma" cierra alVolver={alCerrar} {...cab} />
);
