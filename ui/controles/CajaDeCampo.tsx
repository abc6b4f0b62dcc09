import {
  type ReactNode,
  type Ref,
  type RefObject,
  useImperativeHandle,
  useRef,
  useState,
} from 'react';
import {
  Pressable,
  type StyleProp,
  type TextInput,
  type TextInputProps,
  type ViewStyle,
} from 'react-native';

/** What a field of either kit takes; the rest goes to its text input. */
export interface PropsDeEntrada extends Omit<TextInputProps, 'style'> {
  etiqueta?: string;
  prefijo?: string;
  /** Node at the right end of the box. */
  fin?: ReactNode;
  /** Turns the field into a button that opens a picker; `valorDeSelector` is the chosen text. */
  alTocar?: () => void;
  valorDeSelector?: string | null;
  style?: StyleProp<ViewStyle>;
  ref?: Ref<TextInput>;
}

/** The text input of a field, whether it has the focus, and what it has to be given for that. */
export function useEntrada({
  ref,
  onFocus,
  onBlur,
}: Pick<PropsDeEntrada, 'ref' | 'onFocus' | 'onBlur'>) {
  const [enfocado, setEnfocado] = useState(false);
  const entrada = useRef<TextInput>(null);
  useImperativeHandle(ref, () => entrada.current!);
  const alCambiarElFoco: Pick<TextInputProps, 'onFocus' | 'onBlur'> = {
    onFocus: (evento) => {
      setEnfocado(true);
      onFocus?.(evento);
    },
    onBlur: (evento) => {
      setEnfocado(false);
      onBlur?.(evento);
    },
  };
  return { enfocado, entrada, alCambiarElFoco };
}

interface Props
  extends Pick<PropsDeEntrada, 'etiqueta' | 'alTocar' | 'valorDeSelector' | 'testID' | 'style'> {
  entrada: RefObject<TextInput | null>;
  /** Its look under the finger, as a picker. */
  hundida?: ViewStyle;
  children: ReactNode;
}

/** The box of a field: a button with `alTocar`, else a touch anywhere in it writes. */
export function CajaDeCampo({
  etiqueta = '',
  alTocar,
  valorDeSelector,
  testID,
  style,
  entrada,
  hundida,
  children,
}: Props) {
  return alTocar ? (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={`${etiqueta}: ${valorDeSelector || 'sin elegir'}`}
      testID={testID}
      onPress={alTocar}
      style={({ pressed }) => [style, pressed && hundida]}
    >
      {children}
    </Pressable>
  ) : (
    <Pressable
      accessible={false}
      focusable={false}
      onPress={() => entrada.current?.focus()}
      style={[{ cursor: 'auto' }, style]}
    >
      {children}
    </Pressable>
  );
}
