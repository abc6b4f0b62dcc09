/*
 * Draws a labelled field that takes text or, with `alTocar`, shows a chosen value and works as a
 * button. `useEntrada` gives the input's reference and focus state, `CajaDeCampo` handles touches
 * on the box, and `Campo` derives the accent colour, the required mark and the message from what
 * it receives. The text stays with the caller, who passes `value` and hears of changes through the
 * props handed on to the `TextInput`.
 */
import { StyleSheet, Text, TextInput, View } from 'react-native';
import { reparoDelTexto } from '@/lib/utils/texto/reparoDelTexto';
import { FAMILIA } from '../familia';
import { Icono } from '../iconos/Icono';
import { TextoQueCabe } from '../marco/TextoQueCabe';
import { app, letra, medidas, tabular } from '../tokens';
import { CajaDeCampo, type PropsDeEntrada, useEntrada } from './CajaDeCampo';
import { COLORES_DE_ENTRADA, ENTRADA_EN_LA_WEB } from './entrada';

export interface PropsDeCampo extends PropsDeEntrada {
  /** Marks the field until it is filled. */
  obligatorio?: boolean;
  /** `true` gives the error look, a text also prints it under the box. */
  error?: boolean | string | null;
  /**
   * Enlarges the box, the value and the prefix; the label keeps its size.
   */
  grande?: boolean;
}

/**
 * As a picker the field shows `valorDeSelector` and draws no `TextInput`, so the input props in
 * `resto` have no effect apart from `testID`. That id is handed to both the box and the input, but
 * the box uses it only as a picker, so it lands on one element.
 */
export function Campo({
  etiqueta,
  value,
  obligatorio,
  error: suError,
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
  // The focus handlers are taken out of `resto` and wrapped, so the field can track its focus and
  // the caller's handlers still run.
  const { enfocado, entrada, alCambiarElFoco } = useEntrada({ ref, onFocus, onBlur });
  // The caller's error comes first. When it is `true`, the field turns red without a message, even
  // if `reparoDelTexto` would have given one.
  const error = suError || reparoDelTexto(value);
  // An error outranks the focus, so a wrong field stays red while it is being edited. Undefined
  // leaves the border and the label in their ordinary colours.
  const acento = error ? app.rojo : enfocado ? app.menta : undefined;
  // A picker counts as filled by its chosen text, not by `value`. A `value` of "0" is a non-empty
  // string and counts as filled.
  const lleno = !!(alTocar ? valorDeSelector : value);
  // The picker's text and the input share these styles, so both kinds of field look alike side by
  // side.
  const letras = [e.valor, grande && e.valorGrande];
  return (
    <View style={style}>
      <CajaDeCampo
        etiqueta={etiqueta}
        alTocar={alTocar}
        valorDeSelector={valorDeSelector}
        testID={resto.testID}
        entrada={entrada}
        hundida={e.cajaHundida}
        style={[
          e.caja,
          grande && e.cajaGrande,
          !!acento && [e.cajaMarcada, { borderColor: acento }],
        ]}
      >
        <View style={e.columna}>
          {!!etiqueta && (
            // Two fields side by side leave little room for the label and its mark.
            <TextoQueCabe minimo={0.85} style={[letra.etiqueta, !!acento && { color: acento }]}>
              {etiqueta}
              {obligatorio && !lleno && <Text style={e.obligatorio}> · obligatorio</Text>}
            </TextoQueCabe>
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
                {...alCambiarElFoco}
                style={[letras, ENTRADA_EN_LA_WEB, multiline && e.valorLargo]}
              />
            )}
          </View>
        </View>
        {!!fin && <View style={e.fin}>{fin}</View>}
        {alTocar && !fin && <Icono nombre="abajo" tamano={18} color={app.texto3} />}
      </CajaDeCampo>
      {typeof error === 'string' && !!error && (
        <Text accessibilityLiveRegion="polite" style={[letra.ayuda, e.error]}>
          {error}
        </Text>
      )}
    </View>
  );
}

/**
 * The paddings of `caja` and `cajaMarcada` must change together: on top 9 + 1 equals 8.5 + 1.5,
 * below 10 + 1 equals 9.5 + 1.5, and at the sides 16 + 1 equals 15.5 + 1.5. The prefix and the
 * value also share line heights, 24 or 32, to stay level.
 */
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
