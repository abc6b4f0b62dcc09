/*
 * Draws one selectable card with radio semantics: a leading mark, a column of texts and something
 * at the right end. It keeps no state: activa comes from the parent, and a press only calls
 * onPress, so the parent has to make sure that one card at a time is active. The radio mark moves
 * to the right when an icon takes its place.
 */
import type { ReactNode } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { Radio } from '../controles/Radio';
import { FAMILIA } from '../familia';
import { TextoONodo } from '../marco/TextoONodo';
import { Icono } from './Icono';
import { luz, medida, noche, rgba } from './tokens';
import type { NombreDeIcono } from './trazos';

interface Props {
  icono?: NombreDeIcono;
  titulo: ReactNode;
  detalle?: string;
  /** A short remark under the detail. */
  forma?: string;
  /**
   * Drives the border, the ring, the icon's colour, the radio and aria-checked together.
   */
  activa?: boolean;
  onPress?: () => void;
  derecha?: ReactNode;
  /** Under the texts. */
  extra?: ReactNode;
  accessibilityLabel?: string;
}

/** A radio card; stack them in a view with the role "radiogroup" and a label. */
export function Eleccion({
  icono,
  titulo,
  detalle,
  forma,
  activa = false,
  onPress,
  derecha,
  extra,
  accessibilityLabel,
}: Props) {
  // Built once and placed in one of two spots: at the left without an icon, at the right with one.
  const marca = (
    <View style={e.baja}>
      <Radio activo={activa} tamano={20} color={noche.texto3} />
    </View>
  );
  // derecha takes precedence over the mark at the right. A card with both icono and derecha
  // therefore draws no radio, and its choice shows in the border, the ring and the icon's colour.
  return (
    <Pressable
      accessibilityRole="radio"
      aria-checked={activa}
      accessibilityLabel={accessibilityLabel}
      onPress={onPress}
      style={[e.carta, activa && e.activa]}
    >
      {icono ? (
        <View style={e.baja}>
          <Icono nombre={icono} tamano={26} color={activa ? noche.verde : noche.texto2} />
        </View>
      ) : (
        marca
      )}
      <View style={e.textos}>
        <TextoONodo style={e.titulo}>{titulo}</TextoONodo>
        {!!detalle && <Text style={e.detalle}>{detalle}</Text>}
        {!!forma && <Text style={e.forma}>{forma}</Text>}
        {extra}
      </View>
      {derecha || (icono && marca)}
    </Pressable>
  );
}

/**
 * Both states share a border of 1 and the ring is a shadow, so choosing a card doesn't shift its
 * content.
 */
const e = StyleSheet.create({
  carta: {
    flexDirection: 'row',
    alignItems: 'flex-start',
    gap: 14,
    padding: 16,
    borderRadius: medida.radioTarjeta,
    borderWidth: 1,
    borderColor: noche.linea,
    backgroundColor: noche.fondo2,
  },
  activa: {
    borderColor: 'rgba(75,227,138,0.6)',
    backgroundColor: 'rgba(75,227,138,0.045)',
    boxShadow: '0px 0px 0px 3px rgba(75,227,138,0.08)',
  },
  baja: { marginTop: 1 },
  textos: { flex: 1, minWidth: 0, gap: 4 },
  titulo: { fontFamily: FAMILIA.sansFuerte, fontSize: 16, lineHeight: 22, color: noche.texto },
  detalle: { fontFamily: FAMILIA.sans, fontSize: 13.5, lineHeight: 19, color: noche.texto2 },
  forma: {
    marginTop: 2,
    fontFamily: FAMILIA.sansMedia,
    fontSize: 12.5,
    lineHeight: 17,
    color: rgba(luz.l1, 1),
  },
});
