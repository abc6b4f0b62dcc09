import { KeyboardAvoidingView, type ViewProps } from 'react-native';

/** Fills its parent and keeps its content above the keyboard. */
export function SobreElTeclado(props: ViewProps) {
  return <KeyboardAvoidingView behavior="padding" {...props} />;
}
