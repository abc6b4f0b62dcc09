/*
 * Draws the four named steps of the invoice flow with the current one, counted from 1, inside the
 * screen's margins unless the caller's column already has them.
 */
import { View } from 'react-native';
import { Pasos } from '@/ui';
import { medidas } from '@/ui/tokens';

const PASOS = ['Tipo', 'Cliente', 'Items', 'Revisar'];

interface Props {
  currentStep: 1 | 2 | 3 | 4;
  /** Stands in a column that has margins of its own. */
  sinMargen?: boolean;
}

export function ProgressBar({ currentStep, sinMargen = false }: Props) {
  const pasos = <Pasos pasos={PASOS} actual={currentStep} />;
  if (sinMargen) return pasos;
  return <View style={{ marginHorizontal: medidas.margen, marginBottom: 12 }}>{pasos}</View>;
}
