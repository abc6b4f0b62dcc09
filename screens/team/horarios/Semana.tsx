/*
 * Draws the head of a weekly schedule: a bar that moves from week to week and a row that titles
 * the seven columns with weekday and date. Neither component keeps state. The bar works out the
 * next week offset and hands it to `alCambiar`, and the caller answers with new `fechas`. In the
 * row, a holiday turns its column into a button that opens an alert with the pay rule.
 */
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { showAlert } from '@/lib/device/showAlert';
import { type Asueto, esAsueto, type LugarDelAsueto } from '@/lib/planilla/asuetos';
import { DIAS_CORTOS } from '@/lib/utils/fechas/diasDeLaSemana';
import { Redondo } from '@/ui';
import { app, letra } from '@/ui/tokens';
import { casilla } from '../casilla';
import { tituloDeLaSemana } from './reglas/semana';

export function BarraDeSemana({
  fechas,
  semanas,
  alCambiar,
}: {
  /**
   * Needs seven dates in order, because the title is built from the first and the seventh.
   */
  fechas: Date[];
  /**
   * Offset from the current week: 0 is this week, -1 the one before. Tapping the title sends 0.
   */
  semanas: number;
  alCambiar: (semanas: number) => void;
}) {
  return (
    <View style={e.barra}>
      <Redondo
        icono="atras"
        etiqueta="Semana anterior"
        tamano={40}
        onPress={() => alCambiar(semanas - 1)}
      />
      <Pressable
        accessibilityRole="button"
        accessibilityLabel="Ir a esta semana"
        onPress={() => alCambiar(0)}
        style={e.columna}
      >
        <Text style={letra.h2}>{tituloDeLaSemana(fechas)}</Text>
        <Text style={[letra.chico, semanas !== 0 && casilla.diaDeHoy]}>
          {semanas === 0 ? 'Esta semana' : 'Ir a hoy'}
        </Text>
      </Pressable>
      <Redondo
        icono="adelante"
        etiqueta="Semana siguiente"
        tamano={40}
        onPress={() => alCambiar(semanas + 1)}
      />
    </View>
  );
}

/**
 * `dependeDeUbicacion` picks the conditional wording, for when the district that decides the
 * holiday is not known.
 */
const explicar = ({ nombre, dependeDeUbicacion }: Asueto) =>
  showAlert(
    nombre,
    dependeDeUbicacion
      ? 'Este día es asueto sólo en la ciudad de San Salvador (Art. 190 CT). Si tu negocio está ahí, lo que se trabaje hoy se paga doble. El dueño puede elegir el distrito en «Datos del negocio» para que la app lo sepa.'
      : 'Día de asueto remunerado (Art. 190 CT). Lo que se trabaje hoy se paga con el salario ordinario más un recargo del 100% (Art. 192 CT).',
  );

/** Heads the seven columns; `hoy` is a weekday, or null in another week. */
export function DiasDeLaSemana({
  fechas,
  hoy,
  lugar,
}: {
  fechas: Date[];
  /**
   * Null equals no `getDay()`, so no column is highlighted.
   */
  hoy: number | null;
  lugar: LugarDelAsueto;
}) {
  return (
    <View style={[casilla.fila, e.dias]}>
      {fechas.map((fecha) => {
        const asueto = esAsueto(fecha, lugar);
        // Today's colour wins over the holiday's, but a holiday that falls today keeps its
        // asterisk and can still be pressed.
        const color = fecha.getDay() === hoy ? casilla.diaDeHoy : asueto && e.asueto;
        // An unsure holiday shows as "3 *?", a sure one as "1 *".
        const marca = asueto ? (asueto.dependeDeUbicacion ? ' *?' : ' *') : '';
        const textos = (
          <>
            <Text style={[casilla.dia, color]}>{DIAS_CORTOS[fecha.getDay()]!.toUpperCase()}</Text>
            <Text style={[letra.monto, color]}>{`${fecha.getDate()}${marca}`}</Text>
          </>
        );
        return asueto ? (
          <Pressable
            key={fecha.getDay()}
            accessibilityRole="button"
            accessibilityLabel={`${asueto.nombre}, asueto`}
            onPress={() => explicar(asueto)}
            style={e.columna}
          >
            {textos}
          </Pressable>
        ) : (
          <View key={fecha.getDay()} style={e.columna}>
            {textos}
          </View>
        );
      })}
    </View>
  );
}

const e = StyleSheet.create({
  barra: { flexDirection: 'row', alignItems: 'center', marginTop: 20 },
  columna: { flex: 1, alignItems: 'center' },
  dias: { marginTop: 20 },
  asueto: { color: app.ambar },
});
