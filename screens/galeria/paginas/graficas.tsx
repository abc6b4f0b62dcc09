/*
 * Shows the kit's charts with constant sample data: a trend line, a ring with its legend, bars,
 * hours, a state strip, figures and a meter. The trend alone reacts, changing between two weeks
 * when its button is pressed. The ring and the state strip are fed the same weights, so an edit to
 * them changes both.
 */
import { useState } from 'react';
import { View } from 'react-native';
import {
  BarraEstados,
  Barras,
  Boton,
  Carta,
  Dona,
  Horas,
  Leyenda,
  Medidor,
  Stats,
  Tendencia,
} from '@/ui';
import { app } from '@/ui/tokens';
import { Hoja, Muestra } from '../Muestra';

/**
 * Weights, not percentages: they add up to 49, and 42 of 49 is about 85.7 %. The '86 %' in the
 * ring's centre is typed by hand and must be updated along with them.
 */
const ESTADOS = [
  { peso: 42, color: app.menta },
  { peso: 6, color: app.ambar },
  { peso: 1, color: app.rojo },
];
/**
 * The position is the hour, so the list needs 24 entries in order; the peak of 18 lands on hour
 * 12.
 */
const HORAS = [0, 0, 0, 0, 0, 0, 0, 1, 4, 7, 9, 14, 18, 11, 6, 5, 8, 12, 7, 3, 1, 0, 0, 0].map(
  (cuenta, hora) => ({ hora, cuenta }),
);
/**
 * Both rows have seven values, so the line changes shape but not its number of points.
 */
const SEMANAS = [
  [120, 340, 280, 410, 390, 620, 540],
  [80, 90, 260, 200, 470, 380, 690],
];

export default function Graficas() {
  // Keeps growing with each press; the remainder by 2 picks the row, so 0, 1, 2 give first,
  // second, first. That 2 is the number of rows in SEMANAS and has to follow it. The `!` tells the
  // type checker that the index is in range.
  const [semana, setSemana] = useState(0);
  // Bars pair each height with a letter of 'JASOND' by position, so both need six items; the third
  // is 0, to show an empty month, and the last is highlighted. The second state strip gets no
  // segments, to show the empty case.
  return (
    <Hoja titulo="Gráficas">
      <Muestra de="Tendencia">
        <Carta>
          <Tendencia
            valores={SEMANAS[semana % 2]!}
            ejes={['20 dic', '23 dic', '26 dic']}
            accessibilityLabel="Ventas de la semana"
          />
        </Carta>
        <Boton tamano="p" variante="suave" onPress={() => setSemana(semana + 1)}>
          Otra semana
        </Boton>
      </Muestra>
      <Muestra de="Dona y leyenda">
        <Carta style={{ flexDirection: 'row', gap: 20, alignItems: 'center' }}>
          <Dona tramos={ESTADOS} centro={{ valor: '86 %', etiqueta: 'Efectivo' }} />
          <View style={{ flex: 1, gap: 10 }}>
            <Leyenda color={app.menta} valor="$420.00">
              Efectivo
            </Leyenda>
            <Leyenda color={app.ambar} valor="$60.00">
              Tarjeta
            </Leyenda>
            <Leyenda color={app.rojo}>Otros</Leyenda>
          </View>
        </Carta>
      </Muestra>
      <Muestra de="Barras">
        <Barras
          accessibilityLabel="Ventas por mes"
          barras={[0.4, 0.62, 0, 0.8, 0.55, 1].map((alto, i) => ({
            alto,
            etiqueta: 'JASOND'[i],
            destacada: i === 5,
          }))}
        />
      </Muestra>
      <Muestra de="Horas">
        <Horas horas={HORAS} accessibilityLabel="Documentos por hora" />
      </Muestra>
      <Muestra de="Estados, cifras y medidor">
        <BarraEstados tramos={ESTADOS} accessibilityLabel="Documentos por estado" />
        <BarraEstados tramos={[]} />
        <Stats
          datos={[
            { valor: '$12,480.50', etiqueta: 'Ventas' },
            { valor: '214', etiqueta: 'Facturas' },
            { valor: '3', etiqueta: 'En espera' },
          ]}
        />
        <Medidor avance={0.456} />
      </Muestra>
    </Hoja>
  );
}
