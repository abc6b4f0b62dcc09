import { type ReactNode, type Ref, useImperativeHandle, useRef, useState } from 'react';
import {
  Pressable,
  type StyleProp,
  StyleSheet,
  Text,
  TextInput,
  type TextInputProps,
  View,
  type ViewStyle,
} from 'react-native';
import { FAMILIA } from '../familia';
import { Icono } from '../iconos/Icono';
import { app, letra, medidas, tabular } from '../tokens';
import { COLORES_DE_ENTRADA, ENTRADA_EN_LA_WEB } from './entrada';

export interface PropsDeCampo extends Omit<TextInputProps, 'style'> {
  etiqueta?: string;
  /** Marks the field until it is filled. */
  obligatorio?: boolean;
  /** `true` gives the error look, a text also prints it under the box. */
  error?: boolean | string | null;
  grande?: boolean;
  prefijo?: string;
  /** Node at the right end of the box. */
  fin?: ReactNode;
  /** Turns the field into a button that opens a picker; `valorDeSelector` is the chosen text. */
  alTocar?: () => void;
  valorDeSelector?: string | null;
  style?: StyleProp<ViewStyle>;
  ref?: Ref<TextInput>;
}

export function Campo({
  etiqueta,
  value,
  obligatorio,
  error,
  grande,
  prefijo,
  fin,
  alTocar,
  valorDeSelector,
  multiline,
  onFocus,
  onBlur,
  placeholder,
  accessibilityLabel = etiqueta,
  style,
  ref,
  ...resto
}: PropsDeCampo) {
  const [enfocado, setEnfocado] = useState(false);
  const entrada = useRef<TextInput>(null);
  useImperativeHandle(ref, () => entrada.current!);

  const acento = error ? app.rojo : enfocado ? app.menta : undefined;
  const lleno = !!(alTocar ? valorDeSelector : value);
  const letras = [e.valor, grande && e.valorGrande];
  const caja = [
    e.caja,
    grande && e.cajaGrande,
    !!acento && [e.cajaMarcada, { borderColor: acento }],
  ];
  const contenido = (
    <>
      <View style={e.columna}>
        {!!etiqueta && (
          <Text numberOfLines={1} style={[letra.etiqueta, !!acento && { color: acento }]}>
            {etiqueta}
            {obligatorio && !lleno && <Text style={e.obligatorio}> · obligatorio</Text>}
          </Text>
        )}
        <View style={e.linea}>
          {!!prefijo && <Text style={[e.prefijo, grande && e.prefijoGrande]}>{prefijo}</Text>}
          {alTocar ? (
            <Text numberOfLines={1} style={[letras, !lleno && e.sinElegir]}>
              {valorDeSelector || placeholder || 'Elegir'}
            </Text>
          ) : (
            <TextInput
              {...resto}
              {...COLORES_DE_ENTRADA}
              ref={entrada}
              value={value}
              placeholder={placeholder}
              accessibilityLabel={accessibilityLabel}
              multiline={multiline}
              onFocus={(evento) => {
                setEnfocado(true);
                onFocus?.(evento);
              }}
              onBlur={(evento) => {
                setEnfocado(false);
                onBlur?.(evento);
              }}
              style={[letras, ENTRADA_EN_LA_WEB, multiline && e.valorLargo]}
            />
          )}
        </View>
      </View>
      {!!fin && <View style={e.fin}>{fin}</View>}
      {alTocar && !fin && <Icono nombre="abajo" tamano={18} color={app.texto3} />}
    </>
  );
  return (
    <View style={style}>
      {alTocar ? (
        <Pressable
          accessibilityRole="button"
          accessibilityLabel={`${etiqueta ?? ''}: ${valorDeSelector || 'sin elegir'}`}
          testID={resto.testID}
          onPress={alTocar}
          style={({ pressed }) => [caja, pressed && e.cajaHundida]}
        >
          {contenido}
        </Pressable>
      ) : (
        // A touch on the label or the box's edge writes in the field too.
        <Pressable
          accessible={false}
          focusable={false}
          onPress={() => entrada.current?.focus()}
          style={[caja, e.cajaDeTexto]}
        >
          {contenido}
        </Pressable>
      )}
      {typeof error === 'string' && !!error && (
        <Text accessibilityLiveRegion="polite" style={[letra.ayuda, e.error]}>
          {error}
        </Text>
      )}
    </View>
  );
}

const e = StyleSheet.create({
  caja: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    minHeight: 62,
    paddingTop: 9,
    paddingBottom: 10,
    paddingHorizontal: 16,
    borderRadius: medidas.radioCampo,
    borderWidth: 1,
    borderColor: app.linea,
    backgroundColor: app.s2,
  },
  cajaGrande: { minHeight: 78 },
  // The border grows by half a pixel and the padding gives it back, so the text stays still.
  cajaMarcada: { borderWidth: 1.5, paddingTop: 8.5, paddingBottom: 9.5, paddingHorizontal: 15.5 },
  cajaHundida: { backgroundColor: app.s3 },
  cajaDeTexto: { cursor: 'auto' },
  columna: { flex: 1, minWidth: 0, gap: 1 },
  linea: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  obligatorio: { fontFamily: FAMILIA.sansFuerte, color: app.ambar },
  prefijo: {
    flexShrink: 0,
    fontFamily: FAMILIA.sans,
    fontSize: 17,
    lineHeight: 24,
    color: app.texto2,
    ...tabular,
  },
  prefijoGrande: { fontSize: 24, lineHeight: 32 },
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
  valorGrande: { minHeight: 32, fontSize: 24, lineHeight: 32, letterSpacing: -0.24 },
  valorLargo: { minHeight: 64, textAlignVertical: 'top' },
  sinElegir: { color: app.texto3 },
  fin: { flexShrink: 0, alignItems: 'center', justifyContent: 'center' },
  error: { color: app.rojo, marginTop: 8, marginHorizontal: 4 },
});
