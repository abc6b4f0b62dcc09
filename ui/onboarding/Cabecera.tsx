/*
 * Draws the top of an onboarding screen: a row with an optional back button, section name and
 * right-hand text, and the progress below it if given.
 */
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { alrededor } from '../controles/alrededor';
import { tabular } from '../tokens';
import { Icono } from './Icono';
import { Progreso, type PropsDeProgreso } from './Progreso';
import { noche, tipo } from './tokens';

interface Props {
  seccion?: string;
  /** At the right end: a guide's step counter. */
  derecha?: string;
  /**
   * Without it no back button is drawn, and the section name moves to the left edge.
   */
  alVolver?: () => void;
  progreso?: PropsDeProgreso;
}

export function Cabecera({ seccion, derecha, alVolver, progreso }: Props) {
  return (
    <View>
      <View style={e.fila}>
        {alVolver && (
          <Pressable
            accessibilityRole="button"
            accessibilityLabel="Volver"
            {...alrededor(8)}
            onPress={alVolver}
            style={({ pressed }) => [e.volver, pressed && e.hundido]}
          >
            <Icono nombre="atras" />
          </Pressable>
        )}
        {!!seccion && <Text style={tipo.seccion}>{seccion}</Text>}
        {!!derecha && <Text style={[tipo.seccion, e.derecha]}>{derecha}</Text>}
      </View>
      {progreso && <Progreso {...progreso} />}
    </View>
  );
}

/**
 * The row's minimum height equals the button's 44, so the header keeps its height when there is no
 * way back. `derecha` takes up the free space with its automatic left margin, which puts it at the
 * right end even when it is alone in the row.
 */
const e = StyleSheet.create({
  fila: { flexDirection: 'row', alignItems: 'center', gap: 14, minHeight: 44 },
  volver: {
    width: 44,
    height: 44,
    borderRadius: 22,
    borderWidth: 1,
    borderColor: noche.linea,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: 'rgba(242,246,243,0.06)',
  },
  hundido: { backgroundColor: 'rgba(242,246,243,0.1)' },
  derecha: { marginLeft: 'auto', ...tabular },
});
