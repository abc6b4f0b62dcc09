/*
 * Draws the report's sections about the team: estimated commissions, hours and punctuality, and
 * the last payroll. Each takes its own piece of the report and leaves the loading, failed and
 * empty states to Bloque where it can. Jornadas makes two lists out of one piece, so it handles
 * the failure first and then lays out its own titles.
 */
import { StyleSheet } from 'react-native';
import { comoResta, formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import { round2 } from '@/lib/utils/dinero/round2';
import { conMayuscula, mesCorto } from '@/lib/utils/fechas/fechaEnPalabras';
import { contar } from '@/lib/utils/texto/contar';
import { Ayuda, Carta, Fila, Lista, Raya, Renglon } from '@/ui';
import { Bloque, Titulo } from './Bloque';
import { enReloj, montoCompacto } from './cifras';
import type { Bloques } from './servidor';

/**
 * Caps the list of hours only; the punctuality list shows everybody it receives.
 */
const CON_MAS_HORAS = 8;

/**
 * A rate means two things: with esFija it is an amount of money per document, otherwise a
 * percentage. The commission arrives already worked out and is not recomputed from it.
 */
export const Comisiones = ({ vendedores }: Partial<Pick<Bloques, 'vendedores'>>) => (
  <Bloque titulo="Comisiones estimadas" datos={vendedores} vacio="Sin ventas asignadas al equipo.">
    {(todos) => (
      <>
        <Lista>
          {todos.map(({ id, nombre, ventas, rate, esFija, commission }) => (
            <Fila
              key={id ?? ''}
              avatar={nombre}
              titulo={nombre}
              detalle={`Ventas ${montoCompacto(ventas)} · ${esFija ? `${formatCurrency(rate)} por documento` : `tasa ${rate}%`}`}
              monto={formatCurrency(commission)}
            />
          ))}
        </Lista>
        <Ayuda>
          Las tasas se configuran por persona en Comisiones. Es un estimado: no se suma solo a la
          planilla.
        </Ayuda>
      </>
    )}
  </Bloque>
);

/** Hours worked and usual times; nothing for a business where nobody clocks in. */
export function Jornadas({ jornadas }: Pick<Bloques, 'jornadas'>) {
  // A null datos makes Bloque show the failure notice with its retry, so the child is never
  // called. An empty array is not caught here: it goes on and draws no titles or rows.
  if (!jornadas)
    return (
      <Bloque titulo="Horas del equipo" datos={null}>
        {() => null}
      </Bloque>
    );
  // filter returns a new array, so the sort does not reorder the prop. People without entries drop
  // out here but still appear under punctuality.
  const conHoras = jornadas
    .filter(({ entries }) => entries > 0)
    .sort((a, b) => b.hours - a.hours)
    .slice(0, CON_MAS_HORAS);
  // Copied before sorting, since sort works in place and the array belongs to the caller. The
  // earliest average arrival comes first: 475 minutes goes before 490.
  const porEntrada = [...jornadas].sort((a, b) => a.avgInMin - b.avgInMin);
  return (
    <>
      {conHoras.length > 0 && <Titulo titulo="Horas del equipo" />}
      <Lista>
        {conHoras.map(({ user_id, name, entries, hours }) => (
          <Fila
            key={user_id}
            avatar={name}
            titulo={name || 'Desconocido'}
            detalle={contar(entries, 'entrada', 'entradas')}
            monto={`${hours.toFixed(1)} h`}
          />
        ))}
      </Lista>
      {porEntrada.length > 0 && <Titulo titulo="Puntualidad" nota="hora promedio" />}
      <Lista>
        {porEntrada.map(({ user_id, name, days, avgInMin, avgOutMin }) => (
          <Fila
            key={user_id}
            avatar={name}
            titulo={name || '?'}
            detalle={contar(days, 'día registrado', 'días registrados')}
            valor={
              avgOutMin === null
                ? `Entra ${enReloj(avgInMin)}`
                : `${enReloj(avgInMin)} – ${enReloj(avgOutMin)}`
            }
          />
        ))}
      </Lista>
    </>
  );
}

export function UltimaPlanilla({ planilla }: Pick<Bloques, 'planilla'>) {
  // Tells two absences apart: a payroll answer without a last one hides the section, while a
  // missing answer falls through and is shown as a failure.
  if (planilla && !planilla.ultima) return null;
  // The month counts from 1 and mesCorto is given an index from 0, hence the subtraction.
  // Deductions are not read but derived: 1000 gross and 850 net give 150.
  return (
    <Bloque titulo="Última planilla" datos={planilla?.ultima ?? null}>
      {({ month, year, employees, total_gross, total_net }) => (
        <Carta>
          <Renglon concepto="Período" monto={`${conMayuscula(mesCorto(month - 1))} ${year}`} />
          <Renglon concepto="Personas" monto={`${employees}`} />
          <Renglon concepto="Bruto" monto={formatCurrency(total_gross)} />
          <Renglon concepto="Descuentos" monto={comoResta(round2(total_gross - total_net))} />
          <Raya style={e.raya} />
          <Renglon total concepto="Neto" monto={formatCurrency(total_net)} />
        </Carta>
      )}
    </Bloque>
  );
}

const e = StyleSheet.create({ raya: { marginVertical: 10 } });
