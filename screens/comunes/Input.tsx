/*
 * Draws the app's one-line text field with its label, fixed texts at the sides, and a verdict or
 * hint below. The caller owns the value; only focus and whether a password is visible are kept
 * here. Without an `error` from the caller, the text itself is checked, and an error becomes a red
 * verdict unless the caller brings a verdict of its own.
 */
import { type ReactNode, type Ref, useState } from 'react';
import { Pressable, StyleSheet, Text, TextInput, type TextInputProps, View } from 'react-native';
import { reparoDelTexto } from '@/lib/utils/texto/reparoDelTexto';
import { Icono, toque } from '@/ui';
import { alrededor } from '@/ui/controles/alrededor';
import { COLORES_DE_ENTRADA, ENTRADA_EN_LA_WEB } from '@/ui/controles/entrada';
import { FAMILIA } from '@/ui/familia';
import { caja } from '@/ui/older/caja';
import { app, letra, tabular } from '@/ui/tokens';

/**
 * Only the keyboard is chosen here; hiding a password is done by `secureTextEntry`. A
 * `keyboardType` from the caller wins, as its props are spread later: that is how `InputMonto`
 * gets its decimal pad.
 */
const TECLADOS = {
  text: 'default',
  email: 'email-address',
  phone: 'phone-pad',
  number: 'numeric',
  password: 'default',
} as const satisfies Record<string, TextInputProps['keyboardType']>;

/** A verdict on what is typed: colours the box, and its words stand below. */
export interface Veredicto {
  color: string;
  texto?: string;
}

/**
 * `onChange` is taken out of the native props because here it receives the text and not an event.
 */
export interface PropsDeInput extends Omit<TextInputProps, 'style' | 'onChange' | 'onChangeText'> {
  label?: string;
  error?: string;
  hint?: string;
  /** Node at the left. */
  icon?: ReactNode;
  prefix?: string;
  suffix?: string;
  required?: boolean;
  type?: keyof typeof TECLADOS;
  onChange?: (texto: string) => void;
  /**
   * Null is not the same as leaving it out: it switches off the red box and words that an error
   * would bring.
   */
  veredicto?: Veredicto | null;
  ref?: Ref<TextInput>;
}

/** A labelled field of one line, beside the older `Select`. */
export function Input({
  label,
  value,
  error = reparoDelTexto(value),
  hint,
  icon,
  prefix,
  suffix,
  required = false,
  type = 'text',
  onChange,
  onFocus,
  onBlur,
  veredicto = error ? { color: app.rojo, texto: error } : null,
  ...resto
}: PropsDeInput) {
  const [enfocado, setEnfocado] = useState(false);
  const [visible, setVisible] = useState(false);
  // The verdict's colour goes before that of focus, so a warning stays in sight while the person
  // types.
  const acento = veredicto?.color ?? (enfocado ? app.menta : undefined);
  // The label follows the error and not the verdict: under an amber verdict with no error it still
  // turns green on focus.
  const tinta = error ? app.rojo : enfocado ? app.menta : undefined;
  // A verdict without words only colours the box and leaves the hint in place.
  const debajo = veredicto?.texto ?? hint;
  return (
    <View style={caja.fuera}>
      <View style={[caja.campo, !!acento && { borderWidth: 1.5, borderColor: acento }]}>
        {icon}
        <View style={caja.columna}>
          {!!label && (
            <Text numberOfLines={2} style={[letra.etiqueta, !!tinta && { color: tinta }]}>
              {label}
              {required && <Text style={caja.obligatorio}> · obligatorio</Text>}
            </Text>
          )}
          <View style={e.linea}>
            {!!prefix && <Text style={e.fijo}>{prefix}</Text>}
            <TextInput
              keyboardType={TECLADOS[type]}
              secureTextEntry={type === 'password' && !visible}
              accessibilityLabel={label}
              {...resto}
              value={value}
              {...COLORES_DE_ENTRADA}
              onChangeText={onChange}
              onFocus={(evento) => {
                // Focus is noted here first and then passed on; the caller's handler was taken out
                // of `resto`, so it would be lost without this call.
                setEnfocado(true);
                onFocus?.(evento);
              }}
              onBlur={(evento) => {
                setEnfocado(false);
                onBlur?.(evento);
              }}
              style={[e.valor, ENTRADA_EN_LA_WEB]}
            />
            {!!suffix && <Text style={e.fijo}>{suffix}</Text>}
          </View>
        </View>
        {type === 'password' && (
          <Pressable
            accessibilityRole="button"
            accessibilityLabel={visible ? 'Ocultar' : 'Mostrar'}
            {...alrededor(10)}
            onPress={() => {
              toque();
              setVisible(!visible);
            }}
          >
            <Icono nombre={visible ? 'ojoCerrado' : 'ojo'} tamano={20} color={app.texto3} />
          </Pressable>
        )}
      </View>
      {!!debajo && (
        <Text style={[letra.ayuda, e.debajo, !!veredicto?.texto && { color: veredicto.color }]}>
          {debajo}
        </Text>
      )}
    </View>
  );
}

const e = StyleSheet.create({
  linea: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  fijo: { fontFamily: FAMILIA.sans, fontSize: 17, lineHeight: 24, color: app.texto2 },
  valor: {
    flex: 1,
    minWidth: 0,
    minHeight: 24,
    padding: 0,
    fontFamily: FAMILIA.sans,
    fontSize: 17,
    lineHeight: 24,
    color: app.texto,
    ...tabular,
  },
  debajo: { marginTop: 6, marginLeft: 4 },
});
