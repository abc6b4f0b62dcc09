/*
 * Draws one card for choosing a document type, put together from three lookups: TARJETAS gives the
 * story, colour and drawing, tiposDte the short name, and FORMAS the measures of the shape asked
 * for. The shapes 'ancha' and 'baja' lay drawing and text in a row, while 'media' stacks them. A
 * barred card shows RESERVADO in place of its story but still hands on its press.
 */
import { StyleSheet, Text, View } from 'react-native';
import { type TipoDte, tiposDte } from '@/lib/fiscal/tiposDte';
import { CintaCristal, CodigoCristal, Cristal, Ilustracion } from '@/ui';
import { FAMILIA } from '@/ui/familia';
import { app } from '@/ui/tokens';
import { TARJETAS } from './porTipo';

const RESERVADO = 'Requiere una designación de Hacienda';

/**
 * The drawing's width and the lines of text that each shape has room for. The narrow 'media' wraps
 * its name onto two lines.
 */
const FORMAS = {
  ancha: { dibujo: 104, lineasDeNombre: 1, lineasDeHistoria: 2 },
  baja: { dibujo: 84, lineasDeNombre: 1, lineasDeHistoria: 2 },
  media: { dibujo: 74, lineasDeNombre: 2, lineasDeHistoria: 3 },
};

interface Props {
  tipo: TipoDte;
  forma: keyof typeof FORMAS;
  /** The authority lets only designated businesses issue it; the card stays pressable to say so. */
  bloqueada: boolean;
  onPress: () => void;
}

export function TarjetaDeTipo({ tipo, forma, bloqueada, onPress }: Props) {
  const { historia, color, dibujo, cinta } = TARJETAS[tipo];
  const { corto } = tiposDte[tipo].nombres;
  const { dibujo: ancho, lineasDeNombre, lineasDeHistoria } = FORMAS[forma];
  // Not 'media' means a row, so a shape added to FORMAS becomes a row unless this test changes.
  const enFila = forma !== 'media';
  return (
    <Cristal
      color={color}
      bloqueado={bloqueada}
      onPress={onPress}
      accessibilityLabel={`${corto}. ${historia}`}
      accessibilityHint={bloqueada ? RESERVADO : 'Empieza este documento'}
      style={!enFila && e.media}
    >
      <View style={[e.contenido, enFila && e.fila, forma === 'baja' && e.bajo]}>
        <Ilustracion nombre={dibujo} ancho={ancho} />
        <View style={enFila && e.textos}>
          {cinta && <CintaCristal icono="estrella">{cinta}</CintaCristal>}
          <Text numberOfLines={lineasDeNombre} style={[e.nombre, enFila && e.nombreGrande]}>
            {corto}
          </Text>
          <Text numberOfLines={lineasDeHistoria} style={e.historia}>
            {bloqueada ? RESERVADO : historia}
          </Text>
        </View>
      </View>
      <CodigoCristal candado={bloqueada}>{tipo}</CodigoCristal>
    </Cristal>
  );
}

/**
 * Two 'media' cards fill a wrapping row: 46% twice fits and a third would not, and 48.4% keeps a
 * lone last card from growing across. 'bajo' comes after 'fila' in the style list, so it undoes
 * the height of 132.
 */
const e = StyleSheet.create({
  media: { flexBasis: '46%', flexGrow: 1, maxWidth: '48.4%' },
  contenido: { gap: 10, padding: 16 },
  fila: { flexDirection: 'row', alignItems: 'center', gap: 16, minHeight: 132 },
  bajo: { minHeight: 0, paddingVertical: 12 },
  textos: { flex: 1, minWidth: 0 },
  nombre: { fontFamily: FAMILIA.sansFuerte, fontSize: 17, lineHeight: 21, color: app.blanco },
  nombreGrande: { fontSize: 21, lineHeight: 26, letterSpacing: -0.4 },
  historia: {
    marginTop: 3,
    fontFamily: FAMILIA.sans,
    fontSize: 13,
    lineHeight: 18,
    color: 'rgba(255,255,255,0.8)',
  },
});
