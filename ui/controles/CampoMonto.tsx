import { useRef } from 'react';
import { filtrarMonto } from '@/lib/utils/filtrarMonto';
import { Campo, type PropsDeCampo } from './Campo';

/**
 * A field for an amount. It holds a text, grouped while it is typed ("1,234.50"); `leerMonto` reads
 * it when the form is saved.
 */
export function CampoMonto({
  value = '',
  onChangeText,
  prefijo = '$',
  ...resto
}: PropsDeCampo & { value?: string }) {
  // Two quick keys may come before the form has drawn the first.
  const anterior = useRef(value);
  anterior.current = value;
  return (
    <Campo
      keyboardType="decimal-pad"
      autoComplete="off"
      {...resto}
      prefijo={prefijo}
      value={value}
      onChangeText={(texto) => {
        anterior.current = filtrarMonto(texto, anterior.current);
        onChangeText?.(anterior.current);
      }}
    />
  );
}
