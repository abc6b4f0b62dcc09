import type { ReactNode } from 'react';
import {
  ActivityIndicator,
  Animated,
  Pressable,
  type StyleProp,
  StyleSheet,
  View,
  type ViewStyle,
} from 'react-native';
import { toque } from '../controles/toque';
import { FAMILIA } from '../familia';
import { TextoONodo } from '../marco/TextoONodo';
import { textoDe } from '../marco/textoDe';
import { useResorte } from '../movimiento/useResorte';
import { luz, medida, noche, rgba, tipo } from './tokens';

const halo = (color: string, brillo: number) =>
  `0px 16px 34px -18px ${color}, inset 0px 1px 0px rgba(255,255,255,${brillo})`;

interface Variante {
  cara: ViewStyle;
  tinta: string;
  giro: string;
}

const VARIANTES = {
  primario: {
    cara: { backgroundColor: noche.texto, boxShadow: halo(rgba(luz.l1, 0.55), 0.7) },
    tinta: noche.tinta,
    giro: noche.tinta,
  },
  verde: {
    cara: { backgroundColor: noche.verde2, boxShadow: halo('rgba(34,197,94,0.7)', 0.35) },
    tinta: noche.tinta,
    giro: noche.tinta,
  },
  secundario: {
    cara: {
      backgroundColor: 'rgba(242,246,243,0.03)',
      borderWidth: 1,
      borderColor: 'rgba(242,246,243,0.16)',
    },
    tinta: noche.texto,
    giro: noche.texto,
  },
  texto: { cara: {}, tinta: noche.texto2, giro: noche.texto },
} satisfies Record<string, Variante>;

interface Props {
  children?: ReactNode;
  onPress?: () => void;
  variante?: keyof typeof VARIANTES;
  apagado?: boolean;
  /** Busy: takes no press and shows a spinner. */
  cargando?: boolean;
  /** After the label. */
  icono?: ReactNode;
  chico?: boolean;
  style?: StyleProp<ViewStyle>;
  accessibilityLabel?: string;
  accessibilityHint?: string;
  testID?: string;
}

export function Boton({
  children,
  onPress,
  variante = 'primario',
  apagado = false,
  cargando = false,
  icono,
  chico = false,
  style,
  accessibilityLabel,
  accessibilityHint,
  testID,
}: Props) {
  const { estilo, ...resorte } = useResorte(0.98);
  const detenido = apagado || cargando;
  const esTexto = variante === 'texto';
  const { cara, tinta, giro } = VARIANTES[variante];
  const tintaApagada = esTexto ? noche.texto3 : 'rgba(242,246,243,0.30)';
  return (
    <Animated.View style={[chico && e.justo, estilo, style]}>
      <Pressable
        accessibilityRole="button"
        aria-disabled={detenido}
        aria-busy={cargando}
        // The spinner takes the label's place on the screen, not for who listens.
        accessibilityLabel={
          accessibilityLabel ?? (cargando ? (textoDe(children) ?? undefined) : undefined)
        }
        accessibilityHint={accessibilityHint}
        testID={testID}
        disabled={detenido}
        onPress={() => {
          toque();
          onPress?.();
        }}
        {...resorte}
        style={[
          e.pastilla,
          (chico || esTexto) && e.bajo,
          chico && e.chico,
          apagado ? !esTexto && e.apagado : cara,
        ]}
      >
        {cargando ? (
          <ActivityIndicator size="small" color={giro} />
        ) : (
          <View style={e.contenido}>
            <TextoONodo
              numberOfLines={1}
              style={[
                tipo.boton,
                e.etiqueta,
                esTexto && e.etiquetaDeTexto,
                chico && e.etiquetaChica,
                { color: apagado ? tintaApagada : tinta },
              ]}
            >
              {children}
            </TextoONodo>
            {icono}
          </View>
        )}
      </Pressable>
    </Animated.View>
  );
}

const e = StyleSheet.create({
  justo: { alignSelf: 'flex-start' },
  pastilla: {
    height: medida.boton,
    paddingHorizontal: 20,
    borderRadius: 999,
    alignItems: 'center',
    justifyContent: 'center',
  },
  bajo: { height: 44 },
  chico: { paddingHorizontal: 18 },
  apagado: { backgroundColor: 'rgba(242,246,243,0.07)' },
  contenido: { flexDirection: 'row', alignItems: 'center', gap: 8, maxWidth: '100%' },
  etiqueta: { flexShrink: 1 },
  etiquetaDeTexto: { fontFamily: FAMILIA.sansMedia, fontSize: 16 },
  etiquetaChica: { fontSize: 15 },
});
