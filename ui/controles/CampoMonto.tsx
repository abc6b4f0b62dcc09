import { useRef, useState } from 'react';
import { cursorDelMonto } from '@/lib/utils/cursorDelMonto';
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
  // A text that the field itself changed would send the cursor to its end: the next digit too.
  const [cursor, setCursor] = useState<number>();
  const alEscribir = (texto: string) => {
    const nuevo = filtrarMonto(texto, anterior.current);
    setCursor(nuevo === texto ? undefined : cursorDelMonto(anterior.current, texto, nuevo));
    anterior.current = nuevo;
    onChangeText?.(nuevo);
  };
  return (
    <Campo
      keyboardType="decimal-pad"
      autoComplete="off"
      {...resto}
      prefijo={prefijo}
      value={value}
      onChangeText={alEscribir}
      selection={cursor === undefined ? undefined : { start: cursor, end: cursor }}
      onSelectionChange={() => setCursor(undefined)}
    />
  );
}
