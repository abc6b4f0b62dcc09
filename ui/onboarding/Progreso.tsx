import { StyleSheet, View } from 'react-native';
import { fraccion } from '@/lib/utils/fraccion';
import { noche } from './tokens';

/** The stretches of the sign-up journey, in their order. */
export const SECCIONES_DEL_ALTA = ['Tu acceso', 'Tu negocio', 'Hacienda', 'Tu caja'] as const;

export interface PropsDeProgreso {
  /** Number of the current section, from 1. */
  paso: number;
  /** How much of it is done, from 0 to 1. */
  avance: number;
  /** Segments, for a guide of its own; by default the sections of the journey. */
  total?: number;
}

export function Progreso({ paso, avance, total = SECCIONES_DEL_ALTA.length }: PropsDeProgreso) {
  const seccion = total === SECCIONES_DEL_ALTA.length && SECCIONES_DEL_ALTA[paso - 1];
  const parte = fraccion(avance);
  return (
    <View
      accessible
      accessibilityRole="progressbar"
      accessibilityLabel={`Paso ${paso} de ${total}${seccion ? `: ${seccion.toLowerCase()}` : ''}`}
      style={e.fila}
    >
      {Array.from({ length: total }, (_, i) => {
        const lleno = i + 1 < paso ? 1 : i + 1 === paso ? parte : 0;
        return (
          <View key={i} style={e.tramo}>
            <View style={[e.barra, { width: `${lleno * 100}%` }]} />
          </View>
        );
      })}
    </View>
  );
}

const e = StyleSheet.create({
  fila: { flexDirection: 'row', gap: 8, marginTop: 18 },
  tramo: {
    flex: 1,
    height: 4,
    borderRadius: 2,
    overflow: 'hidden',
    backgroundColor: 'rgba(242,246,243,0.08)',
  },
  barra: { height: '100%', borderRadius: 2, backgroundColor: noche.verde },
});
