/*
 * Shows a one-time code in single-digit boxes over one string that the parent owns. Text or a
 * delete in box `i` goes to a rule in `casillas`, which answers the new string and the box to
 * focus; `aplicar` reports the string through `onChange` and moves the focus, and the boxes show
 * it once it returns as `value`. Only the focused index and the input references are kept here.
 * Effects watch `value` and `error` to give haptic pulses, return to the first box and shake the
 * row.
 */
import { useEffect, useRef, useState } from 'react';
import { Animated, StyleSheet, Text, TextInput, View } from 'react-native';
import { pulsoDe } from '@/lib/device/haptica';
import { ENTRADA_EN_LA_WEB } from '../controles/entrada';
import { toque } from '../controles/toque';
import { FAMILIA } from '../familia';
import { useAnimatedValue } from '../movimiento/animaciones';
import { nativo } from '../movimiento/nativo';
import { useMovimientoReducido } from '../movimiento/useMovimientoReducido';
import { medida, noche, tipo } from '../onboarding/tokens';
import { tabular } from '../tokens';
import { borrarAntesDeCasilla, escribirEnCasilla } from './casillas';
import { ENTRADA_DE_CODIGO, LARGO_DEL_CODIGO } from './entradaDeCodigo';

interface Props {
  length?: number;
  value: string;
  onChange: (codigo: string) => void;
  autoFocus?: boolean;
  error?: string | null;
}

/** The sign-in code, a box for each digit. The whole code may be pasted or autofilled in any box. */
export function OTPInput({
  length = LARGO_DEL_CODIGO,
  value,
  onChange,
  autoFocus = true,
  error,
}: Props) {
  const casillas = useRef<(TextInput | null)[]>([]);
  // If the new box reports its focus before the old one reports its blur, the old box must not
  // wipe the new index. So `alSoltar` clears this only while it still names its own box.
  const [enfocada, setEnfocada] = useState<number | null>(null);
  const sacudida = useSacudida(error);
  // An error makes a full code count as incomplete. When the error goes away with the code still
  // full, this turns true again and the pulse repeats.
  const completo = value.length === length && !error;
  useEffect(() => {
    if (completo) pulsoDe('exito');
  }, [completo]);

  // A refused code is taken away: the next one begins in the first box.
  const vacia = value === '';
  // The focus moves only when one of these boxes already has it, so an empty code does not take it
  // from another field. Deleting the last digit left also ends here.
  useEffect(() => {
    if (vacia && casillas.current.some((entrada) => entrada?.isFocused()))
      casillas.current[0]?.focus();
  }, [vacia]);

  // The focus moves even when the code stays the same. Typing 3 over the 3 of "123456" calls no
  // `onChange`, yet goes on to box 3.
  const aplicar = ({ codigo, foco }: { codigo: string; foco: number }) => {
    if (codigo !== value) onChange(codigo);
    casillas.current[foco]?.focus();
  };

  const casilla = (i: number) => (
    <Casilla
      key={i}
      ref={(entrada) => {
        // React passes null when the box is removed, which is why the readers of this array use
        // `?.`.
        casillas.current[i] = entrada;
      }}
      digito={value[i] ?? ''}
      etiqueta={`Dígito ${i + 1} de ${length}`}
      autoFocus={autoFocus && i === 0}
      enfocada={enfocada === i}
      mal={!!error}
      alEnfocar={() => setEnfocada(i)}
      alSoltar={() => setEnfocada((antes) => (antes === i ? null : antes))}
      alEscribir={(texto) => {
        // An emptied box reports '' and gets no `toque`.
        if (texto) toque();
        aplicar(escribirEnCasilla(value, i, texto, length));
      }}
      alBorrarVacia={() => aplicar(borrarAntesDeCasilla(value, i))}
    />
  );
  // An odd length puts the extra box before the dash: 5 gives 3 and 2.
  const mitad = Math.ceil(length / 2);
  // The slices are taken from ready-made indices, so the second half keeps its true positions, 3
  // to 5 in a code of 6.
  const indices = Array.from({ length }, (_, i) => i);
  return (
    <View>
      <Animated.View
        role="group"
        aria-label={`Código de ${length} dígitos, van ${value.length}`}
        style={[e.fila, { transform: [{ translateX: sacudida }] }]}
      >
        {indices.slice(0, mitad).map(casilla)}
        <View style={e.guion} />
        {indices.slice(mitad).map(casilla)}
      </Animated.View>
      <View accessibilityLiveRegion="polite">
        {!!error && <Text style={[tipo.ayuda, e.error]}>{error}</Text>}
      </View>
    </View>
  );
}

interface PropsDeCasilla {
  ref: (entrada: TextInput | null) => void;
  digito: string;
  etiqueta: string;
  autoFocus: boolean;
  enfocada: boolean;
  mal: boolean;
  alEnfocar: () => void;
  alSoltar: () => void;
  alEscribir: (texto: string) => void;
  alBorrarVacia: () => void;
}

function Casilla({
  ref,
  digito,
  etiqueta,
  autoFocus,
  enfocada,
  mal,
  alEnfocar,
  alSoltar,
  alEscribir,
  alBorrarVacia,
}: PropsDeCasilla) {
  const scale = useLatido(digito !== '');
  // The error look wins over the focus look, so a refused code stays marked in the focused box
  // too.
  const marca = mal
    ? e.mal
    : enfocada
      ? e.enfocada
      : { borderColor: digito ? noche.linea3 : noche.linea };
  return (
    <Animated.View style={[e.casilla, { transform: [{ scale }] }, marca]}>
      <TextInput
        {...ENTRADA_DE_CODIGO}
        ref={ref}
        value={digito}
        accessibilityLabel={etiqueta}
        autoFocus={autoFocus}
        selectTextOnFocus
        selectionColor={noche.verde}
        cursorColor={noche.verde}
        onFocus={alEnfocar}
        onBlur={alSoltar}
        onChangeText={alEscribir}
        onKeyPress={(evento) => {
          // Deleting in an empty input changes no text, so `onChangeText` has nothing to report
          // and the key must be caught here. A box with a digit leaves the key to the input, which
          // then reports ''.
          if (digito || evento.nativeEvent.key !== 'Backspace') return;
          // A browser would go on deleting in the box that now takes the focus.
          evento.preventDefault?.();
          alBorrarVacia();
        }}
        style={[e.digito, ENTRADA_EN_LA_WEB]}
      />
    </Animated.View>
  );
}

/**
 * Gives a scale that jumps to 1.1 and springs back when the box goes from empty to filled. A box
 * mounted with its digit, or one digit replaced by another, stays still.
 */
function useLatido(llena: boolean) {
  const scale = useAnimatedValue(1);
  const estaba = useRef(llena);
  useEffect(() => {
    if (llena && !estaba.current) {
      scale.setValue(1.1);
      Animated.spring(scale, { toValue: 1, friction: 5, useNativeDriver: nativo }).start();
    }
    // Stored after the comparison, so the next run sees the earlier state.
    estaba.current = llena;
  }, [llena, scale]);
  return scale;
}

/** Shakes the row when an error appears. */
function useSacudida(error: string | null | undefined) {
  const x = useAnimatedValue(0);
  const reducido = useMovimientoReducido();
  // The same text set twice without clearing in between does not shake again, as the dependency
  // has not changed.
  useEffect(() => {
    if (!error) return;
    // The pulse precedes the reduced-motion check, so it is still given when the shake is left
    // out.
    pulsoDe('error');
    if (reducido) return;
    const a = (toValue: number) =>
      Animated.timing(x, { toValue, duration: 50, useNativeDriver: nativo });
    // Five moves of 50 ms take 250 ms, and the last one brings the row back to 0.
    Animated.sequence([-10, 10, -10, 10, 0].map(a)).start();
  }, [error, reducido, x]);
  return x;
}

const e = StyleSheet.create({
  fila: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  guion: { width: 10, height: 2, borderRadius: 1, backgroundColor: noche.linea3 },
  casilla: {
    flex: 1,
    minWidth: 0,
    height: 62,
    borderRadius: medida.radioCampo,
    borderWidth: 1,
    backgroundColor: noche.fondo2,
  },
  enfocada: {
    borderColor: noche.verde,
    boxShadow: '0px 0px 0px 4px rgba(75,227,138,0.12)',
  },
  mal: { borderColor: noche.error },
  digito: {
    width: '100%',
    height: '100%',
    padding: 0,
    textAlign: 'center',
    fontFamily: FAMILIA.sansFuerte,
    fontSize: 26,
    color: noche.texto,
    ...tabular,
  },
  error: { color: noche.error, marginTop: 12, marginHorizontal: 2 },
});
