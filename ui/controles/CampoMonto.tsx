import { reparoDelMonto } from '@/lib/utils/dinero/reparoDelMonto';
import { Campo, type PropsDeCampo } from './Campo';
import { useMonto } from './useMonto';

interface Props extends PropsDeCampo {
  value?: string;
  /** No amount here reaches a thousand: a comma is always the decimal mark. */
  sinMiles?: boolean;
}

/** A field for an amount. It holds a text, which `leerMonto` reads when the form is saved. */
export function CampoMonto({
  value = '',
  onChangeText,
  prefijo = '$',
  sinMiles,
  error,
  ...resto
}: Props) {
  return (
    <Campo
      keyboardType="decimal-pad"
      autoComplete="off"
      {...resto}
      {...useMonto(value, onChangeText, sinMiles)}
      prefijo={prefijo}
      error={error || reparoDelMonto(value)}
    />
  );
}
