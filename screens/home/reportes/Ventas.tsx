/*
 * Draws how the period's sales break down: by hour of the day, by means of payment and by document
 * status. Each section receives one piece of the report, possibly undefined while it loads, and
 * hands it to Bloque, which decides between the placeholder, the failure, the empty text and the
 * drawing. Percentages come ready with the data; the peak hour and the totals per status are
 * worked out here.
 */
import { StyleSheet, View } from 'react-native';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import { sumarMontos } from '@/lib/utils/dinero/sumarMontos';
import { Chico, Dona, Fila, Grupo, Horas, Leyenda, Pastilla } from '@/ui';
import { enDoceHoras } from '@/ui/graficas/histograma';
import { app, TINTE } from '@/ui/tokens';
import { Bloque } from './Bloque';
import { elMayor } from './cifras';
import type { Bloques } from './servidor';

export function CuandoVendes({ horas }: Partial<Pick<Bloques, 'horas'>>) {
  // The peak is needed for the note above the chart, before Bloque has checked the data, so a
  // missing list is treated as empty.
  const mayor = elMayor(horas ?? [], ({ cuenta }) => cuenta);
  // Stays empty when there are no hours or the highest count is 0. A list of hours that are all at
  // zero is then swapped for an empty one below, so that the vacio text replaces a flat chart;
  // undefined and null pass unchanged and keep their meaning.
  const pico = mayor?.cuenta ? enDoceHoras(mayor.hora) : '';
  return (
    <Bloque
      titulo="Cuándo vendes"
      nota={pico && `pico ${pico}`}
      datos={horas && !pico ? [] : horas}
      vacio="Sin ventas con hora en este período."
    >
      {(todas) => (
        <Horas horas={todas} accessibilityLabel={`Documentos por hora del día; el pico, ${pico}`} />
      )}
    </Bloque>
  );
}

const PALETA = [
  app.menta,
  app.azul,
  TINTE.violeta.texto,
  app.ambar,
  TINTE.naranja.texto,
  app.texto3,
];
/**
 * Wraps around past the last colour: index 6 gets the colour of index 0. The remainder always
 * falls inside the palette, which is why the assertion holds.
 */
const colorDe = (i: number) => PALETA[i % PALETA.length]!;

/**
 * The ring and the legend both colour by position in the same list, so they match as long as
 * neither is sorted or filtered alone. The centre shows the first entry as it arrives; nothing is
 * sorted here.
 */
export const ComoTePagan = ({ pagos }: Partial<Pick<Bloques, 'pagos'>>) => (
  <Bloque titulo="Cómo te pagan" datos={pagos} vacio="Sin cobros registrados en este período.">
    {(formas) => (
      <View style={e.pagos}>
        <Dona
          tramos={formas.map(({ amount }, i) => ({ peso: amount, color: colorDe(i) }))}
          centro={
            formas[0] && { valor: `${formas[0].pct}%`, etiqueta: formas[0].label.toLowerCase() }
          }
          accessibilityLabel={`Cómo te pagan: ${formas.map(({ label, pct }) => `${label} ${pct}%`).join(', ')}`}
        />
        <View style={e.leyenda}>
          {formas.map(({ method, label, pct, amount }, i) => (
            <View key={method}>
              <Leyenda color={colorDe(i)} valor={`${pct}%`}>
                {label}
              </Leyenda>
              <Chico style={e.monto}>{formatCurrency(amount)}</Chico>
            </View>
          ))}
        </View>
      </View>
    )}
  </Bloque>
);

/** Those that the authority has yet to seal, as the home screen counts them. */
const PENDIENTES = ['draft', 'transitorio'] as const;

/**
 * One row per entry, in this order, even when nothing matches. A status that no entry names is
 * left out of the section altogether.
 */
const ESTADOS = [
  { estados: ['accepted'], titulo: 'Aceptados', icono: 'check', color: 'verde', tono: 'ok' },
  { estados: PENDIENTES, titulo: 'Pendientes', icono: 'reloj', color: 'amarillo', tono: 'espera' },
  { estados: ['rejected'], titulo: 'Rechazados', icono: 'alerta', color: 'rojo', tono: 'mal' },
  {
    estados: ['cancelled'],
    titulo: 'Anulados',
    icono: 'documentoAnular',
    color: 'gris',
    tono: 'nulo',
  },
] as const;

export const TusDocumentos = ({ estados }: Partial<Pick<Bloques, 'estados'>>) => (
  <Bloque titulo="Tus documentos" datos={estados} vacio="Sin documentos en este período.">
    {(todos) => (
      <Grupo>
        {ESTADOS.map(({ estados, tono, ...fila }) => {
          // Several statuses can feed one row: 2 in draft and 3 in transitorio make 5 pending,
          // with their sales added up too. Without matches the row shows zero.
          const suyos = todos.filter(({ status }) => estados.some((suyo) => suyo === status));
          return (
            <Fila
              key={fila.titulo}
              {...fila}
              detalle={formatCurrency(sumarMontos(suyos, ({ ventas }) => ventas))}
              derecha={
                <Pastilla tono={tono}>
                  {suyos.reduce((suma, { cuenta }) => suma + cuenta, 0)}
                </Pastilla>
              }
            />
          );
        })}
      </Grupo>
    )}
  </Bloque>
);

/**
 * The minWidth of 0 lets the legend shrink beside the ring instead of being held open by a long
 * label.
 */
const e = StyleSheet.create({
  pagos: { flexDirection: 'row', alignItems: 'center', gap: 22 },
  leyenda: { flex: 1, minWidth: 0, gap: 8 },
  monto: { marginLeft: 16 },
});
