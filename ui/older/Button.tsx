/*
 * Draws a pill button whose colours come from one table and whose height and letter size come from
 * another. Pressing down gives the touch feedback and letting go runs `onPress`; both are off
 * while the button is disabled or loading. Loading swaps the icon and label for a spinner but
 * keeps the variant's face, while disabled greys the face and the letters.
 */
import type { ReactNode } from 'react';
import { Pressable, type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import { toque } from '../controles/toque';
import { FAMILIA } from '../familia';
import { TextoQueCabe } from '../marco/TextoQueCabe';
import { textoDe } from '../marco/textoDe';
import { Giro } from '../progreso/Giro';
import { useCederAlPulsar } from '../rebote/useCederElPaso';
import { app } from '../tokens';

interface Variante {
  cara?: string;
  tinta: string;
  borde?: string;
}

/**
 * `satisfies` checks the rows yet keeps their names, which become the values `variant` accepts. A
 * row without `cara` stays see-through, and one without `borde` gets no outline.
 */
const VARIANTES = {
  primary: { cara: app.texto, tinta: app.tinta },
  outline: { tinta: app.texto, borde: app.linea3 },
  ghost: { tinta: app.texto2 },
  destructive: { cara: 'rgba(248,113,113,0.14)', tinta: app.rojo },
} satisfies Record<string, Variante>;

const TAMANOS = {
  sm: { alto: 40, letras: 14 },
  md: { alto: 48, letras: 15 },
  lg: { alto: 56, letras: 17 },
  hero: { alto: 56, letras: 17 },
};

interface Props {
  children?: ReactNode;
  variant?: keyof typeof VARIANTES;
  size?: keyof typeof TAMANOS;
  icon?: ReactNode;
  iconPosition?: 'left' | 'right';
  loading?: boolean;
  disabled?: boolean;
  onPress?: () => void;
  style?: StyleProp<ViewStyle>;
}

export function Button({
  children,
  variant = 'primary',
  size = 'md',
  icon,
  iconPosition = 'left',
  loading = false,
  disabled = false,
  onPress,
  style,
}: Props) {
  // The annotation lets `cara` and `borde` be read from rows that lack them. An unknown name at
  // run time falls back to `primary`.
  const v: Variante = VARIANTES[variant] ?? VARIANTES.primary;
  // `alto` is a minimum height, and half of it rounds the ends: `md` gives 48 and a radius of 24.
  const { alto, letras } = TAMANOS[size] ?? TAMANOS.md;
  const detenido = disabled || loading;
  const alPulsar = useCederAlPulsar(textoDe(children));
  // While loading no text is drawn, so screen readers get the label from `children`. Later styles
  // win: `apagada` replaces the variant's face, and the caller's `style` has the last word.
  return (
    <Pressable
      accessibilityRole="button"
      aria-disabled={detenido}
      aria-busy={loading}
      accessibilityLabel={loading ? (textoDe(children) ?? undefined) : undefined}
      disabled={detenido}
      onPressIn={() => {
        toque();
        alPulsar();
      }}
      onPress={onPress}
      style={({ pressed }) => [
        e.pastilla,
        { minHeight: alto, borderRadius: alto / 2, backgroundColor: v.cara },
        disabled && !!v.cara && e.apagada,
        !disabled && !!v.borde && { borderWidth: 1, borderColor: v.borde },
        pressed && e.hundida,
        style,
      ]}
    >
      {loading ? (
        <Giro tamano={18} color={v.tinta} />
      ) : (
        <>
          {iconPosition === 'left' && icon}
          <TextoQueCabe
            style={[e.etiqueta, { fontSize: letras, color: disabled ? app.texto3 : v.tinta }]}
          >
            {children}
          </TextoQueCabe>
          {iconPosition === 'right' && icon}
        </>
      )}
    </Pressable>
  );
}

const e = StyleSheet.create({
  pastilla: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 8,
    paddingHorizontal: 20,
  },
  apagada: { backgroundColor: 'rgba(255,255,255,0.07)' },
  hundida: { opacity: 0.85, transform: [{ scale: 0.98 }] },
  etiqueta: {
    flexShrink: 1,
    fontFamily: FAMILIA.sansFuerte,
    lineHeight: 22,
    letterSpacing: -0.17,
  },
});
