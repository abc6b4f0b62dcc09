import { useRef, useState } from 'react';
import type { TextInputProps } from 'react-native';
import { cursorDelMonto } from '@/lib/utils/dinero/cursorDelMonto';
import { filtrarMonto } from '@/lib/utils/dinero/filtrarMonto';

type Entrada = Required<Pick<TextInputProps, 'value' | 'onChangeText' | 'onSelectionChange'>> &
  Pick<TextInputProps, 'selection'>;

/** What a text input needs to hold an amount, grouped while it is typed ("1,234.50"). */
export function useMonto(value: string, alCambiar?: (texto: string) => void): Entrada {
  // Two quick keys may come before the form has drawn the first.
  const anterior = useRef(value);
  anterior.current = value;
  // A text that the field itself changed would send the cursor to its end: the next digit too.
  const [cursor, setCursor] = useState<number>();
  return {
    value,
    onChangeText: (texto) => {
      const nuevo = filtrarMonto(texto, anterior.current);
      setCursor(nuevo === texto ? undefined : cursorDelMonto(anterior.current, texto, nuevo));
      anterior.current = nuevo;
      alCambiar?.(nuevo);
    },
    selection: cursor === undefined ? undefined : { start: cursor, end: cursor },
    onSelectionChange: () => setCursor(undefined),
  };
}
