import { useRef, useState } from 'react';
import type { TextInputProps } from 'react-native';
import { type MontoEnCurso, teclearMonto } from '@/lib/utils/dinero/teclearMonto';

type Entrada = Required<Pick<TextInputProps, 'value' | 'onChangeText' | 'onSelectionChange'>> &
  Pick<TextInputProps, 'selection'>;

/** What a text input needs to hold an amount, grouped while it is typed ("1,234.50"). */
export function useMonto(
  value: string,
  alCambiar?: (texto: string) => void,
  sinMiles?: boolean,
): Entrada {
  // Two quick keys may come before the form has drawn the first.
  const anterior = useRef<MontoEnCurso>({ texto: value });
  if (anterior.current.texto !== value) anterior.current = { texto: value };
  // A text that the field itself changed would send the cursor to its end: the next digit too.
  const [cursor, setCursor] = useState<number>();
  return {
    value,
    onChangeText: (texto) => {
      anterior.current = teclearMonto(anterior.current, texto, sinMiles);
      setCursor(anterior.current.cursor);
      alCambiar?.(anterior.current.texto);
    },
    selection: cursor === undefined ? undefined : { start: cursor, end: cursor },
    onSelectionChange: () => setCursor(undefined),
  };
}
