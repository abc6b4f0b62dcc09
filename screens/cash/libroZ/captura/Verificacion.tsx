/*
 * Shows the result of an exam made elsewhere; no figure is calculated here. The upper part lists
 * how the figures agree among themselves, with the base to declare and any warning about the date,
 * and the lower part tells how the cut follows the one before it. `busqueda` arrives apart from
 * `examen` because the previous cut has to be looked up: until it is known, `revision` is null.
 */
import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import { Bajada, Cargando, Carta, Chico, Icono, NoCargo, Raya, Renglon } from '@/ui';
import type { NombreDeIcono } from '@/ui/iconos/trazos';
import { app, letra } from '@/ui/tokens';
import type { Revision } from '../reglas/cadena';
import type { Examen } from '../reglas/formulario';

type Aspecto = [icono: NombreDeIcono, color: string];

/**
 * Mint leaves the text in its usual colour, so only a warning tints its words as well as its icon.
 */
function Chequeo(props: { aspecto: Aspecto; dice: string; children?: ReactNode }) {
  const [icono, color] = props.aspecto;
  return (
    <View style={e.chequeo}>
      <Icono nombre={icono} tamano={20} color={color} />
      <View style={e.textos}>
        <Text style={[letra.cuerpo, color !== app.menta && { color }]}>{props.dice}</Text>
        {props.children}
      </View>
    </View>
  );
}

/**
 * `hueco`, `fuera_de_orden` and `sin_anterior` have no entry and fall back to the amber question
 * mark where this is read.
 */
const CONTINUIDAD: Partial<Record<Revision['continuidad'], Aspecto>> = {
  continuo: ['enlace', app.menta],
  imposible: ['alerta', app.rojo],
};

interface Props {
  examen: Examen;
  /** The look-up of the register's previous cut. */
  busqueda: { cargando: boolean; error: string | null; recargar: () => void };
}

/** What the figures say of one another, and of the cut before them. */
export function Verificacion({ examen, busqueda }: Props) {
  const { comprobaciones, baseGravada, revision, tamano, bloqueado } = examen;
  // `tamano` is null without a valid range and at least 1 with one, so the explanation stays until
  // there is a check or a range to show.
  if (comprobaciones.length === 0 && !tamano)
    return (
      <Carta>
        <Bajada>
          Escribe el rango, el conteo y las ventas. Tres relaciones aritméticas que ninguna caja
          puede falsear van a confirmar, o desmentir, lo que dice el papel.
        </Bajada>
      </Carta>
    );
  // In the last block loading wins over a revision, and a revision over an error; with none of the
  // three, as when the range is incomplete, it stays empty.
  return (
    <Carta style={e.carta}>
      {comprobaciones.map(({ nombre, cuadra, dice }) => (
        <Chequeo
          key={nombre}
          aspecto={cuadra ? ['checkCirculo', app.menta] : ['alerta', app.ambar]}
          dice={dice}
        />
      ))}
      {baseGravada !== null && (
        <Renglon
          total
          concepto="Base gravada que se le declara al MH"
          monto={formatCurrency(baseGravada)}
        />
      )}
      {!!revision?.avisoDeFecha && (
        <Chequeo aspecto={['calendario', app.ambar]} dice={revision.avisoDeFecha} />
      )}
      {!!tamano && comprobaciones.length > 0 && <Raya fuerte style={bloqueado && e.rayaRoja} />}
      {busqueda.cargando ? (
        <Cargando alto={24} />
      ) : revision ? (
        <Chequeo
          aspecto={CONTINUIDAD[revision.continuidad] ?? ['pregunta', app.ambar]}
          dice={revision.dice}
        >
          {!!revision.queHacer && <Chico>{revision.queHacer}</Chico>}
        </Chequeo>
      ) : (
        !!busqueda.error && (
          <NoCargo titulo="No se pudo buscar el corte anterior" alReintentar={busqueda.recargar}>
            {busqueda.error}
          </NoCargo>
        )
      )}
    </Carta>
  );
}

const e = StyleSheet.create({
  carta: { gap: 12 },
  chequeo: { flexDirection: 'row', gap: 10 },
  textos: { flex: 1, minWidth: 0, gap: 4 },
  rayaRoja: { backgroundColor: app.rojo },
});
