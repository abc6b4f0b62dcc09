import { Campo, type PropsDeCampo } from './Campo';
import { useMonto } from './useMonto';

/** A field for an amount. It holds a text, which `leerMonto` reads when the form is saved. */
export function CampoMonto({
  value = '',
  onChangeText,
  prefijo = '$',
  ...resto
}: PropsDeCampo & { value?: string }) {
  return (
    <Campo
      keyboardType="decimal-pad"
      autoComplete="off"
      {...resto}
      {...useMonto(value, onChangeText)}
      prefijo={prefijo}
    />
  );
}
