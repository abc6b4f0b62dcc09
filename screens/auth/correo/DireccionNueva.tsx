/*
 * Draws the first step of the address change: what the address is for, the present one, the field
 * for the new one and what follows from changing it. It holds no state: the text, the verdict on
 * it and the error arrive as props, and typing and the keyboard's done key go back through the two
 * callbacks. The wording comes from `elCorreo` and depends on whether the person is the owner.
 */
import type { Ref } from 'react';
import { StyleSheet, Text, type TextInput, View } from 'react-native';
import { Bajada, Campo, Disco, Grupo, Icono, Sec } from '@/ui';
import { app, letra } from '@/ui/tokens';
import { elCorreo } from './elCorreo';

interface Props {
  /**
   * Passed on to the input, so that the parent can focus it when its modal is ready.
   */
  campo: Ref<TextInput>;
  esDueno: boolean;
  /**
   * Null, undefined and empty all show as "sin definir", without the check mark.
   */
  actual?: string | null;
  texto: string;
  /** The address may be sent as it stands. */
  vale: boolean;
  error: string | null;
  alEscribir: (texto: string) => void;
  /**
   * Called from the done key even when `vale` is false, so the receiver has to check. The field
   * keeps its focus on submit: the keyboard stays until the receiver dismisses it.
   */
  alTerminar: () => void;
}

export function DireccionNueva({
  campo,
  esDueno,
  actual,
  texto,
  vale,
  error,
  alEscribir,
  alTerminar,
}: Props) {
  // The rows below use the icon as their key, so two consequences in one list must not share an
  // icon.
  const { queEs, queCambia } = elCorreo(esDueno);
  return (
    <>
      <Disco icono="correo" color="azul" tamano="g" style={e.disco} />
      <Bajada style={e.queEs}>{queEs}</Bajada>
      <Sec chica titulo="Ahora" />
      <View style={e.ahora}>
        <Text numberOfLines={1} style={[letra.filaTitulo, e.direccion]}>
          {actual || 'sin definir'}
        </Text>
        {!!actual && <Icono nombre="check" tamano={18} color={app.texto3} />}
      </View>
      <Sec chica titulo="Nuevo correo" />
      <Campo
        ref={campo}
        accessibilityLabel="Nuevo correo"
        placeholder="nombre@ejemplo.com"
        value={texto}
        onChangeText={alEscribir}
        keyboardType="email-address"
        autoCapitalize="none"
        autoCorrect={false}
        autoComplete="email"
        textContentType="emailAddress"
        returnKeyType="done"
        submitBehavior="submit"
        onSubmitEditing={alTerminar}
        error={error}
        fin={vale && <Icono nombre="check" tamano={20} color={app.menta} />}
      />
      <Sec chica titulo="Qué cambia" />
      <Grupo sinRayas style={e.cambios}>
        {queCambia.map(({ icono, texto: consecuencia }) => (
          <View key={icono} style={e.cambio}>
            <Icono nombre={icono} tamano={20} color={app.texto2} />
            <Text style={[letra.bajada, e.consecuencia]}>{consecuencia}</Text>
          </View>
        ))}
      </Grupo>
    </>
  );
}

const e = StyleSheet.create({
  disco: { marginTop: 22 },
  queEs: { marginTop: 14 },
  ahora: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    minHeight: 54,
    paddingHorizontal: 16,
    borderRadius: 18,
    backgroundColor: app.s1,
  },
  direccion: { flex: 1, minWidth: 0, color: app.texto2 },
  cambios: { paddingVertical: 6 },
  cambio: { flexDirection: 'row', gap: 14, paddingVertical: 10, paddingHorizontal: 16 },
  consecuencia: { flex: 1, minWidth: 0 },
});
