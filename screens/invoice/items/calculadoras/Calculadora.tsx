/*
 * Draws what the trade calculators share: a row with a switch, and a card that shows a result and
 * offers to add it. Modo keeps the on/off state and hands its children a function that turns it
 * off. Calculadora keeps no state of its own: the caller passes the chosen kind, the fields and a
 * finished calculation or null, and hears of choices and of the add button through callbacks. An
 * effect reports to alCalcular whether a result is waiting, and takes that back when the card goes
 * away.
 */
import { type ReactNode, useEffect, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { nombreDte, type TipoDte } from '@/lib/fiscal/tiposDte';
import {
  Boton,
  Carta,
  Chico,
  Chip,
  Chips,
  Fila,
  Grupo,
  H2,
  Interruptor,
  Raya,
  Renglon,
} from '@/ui';
import { app, letra, TINTE } from '@/ui/tokens';
import { EnDosRenglones } from '../../EnDosRenglones';

interface PropsDeModo {
  marca: string;
  titulo: string;
  apagado: string;
  activo: string;
  /** Drawn while it is on, and each time from the beginning. */
  children: (apagar: () => void) => ReactNode;
}

/** A trade's calculator behind its switch. */
export function Modo({ marca, titulo, apagado, activo, children }: PropsDeModo) {
  // The children are mounted only while this is true. Turning it off discards their state, typed
  // texts included, and runs the cleanup of their effects.
  const [encendido, setEncendido] = useState(false);
  return (
    <View style={e.modo}>
      <Grupo>
        <Fila
          izquierda={<Text style={e.marca}>{marca}</Text>}
          titulo={titulo}
          detalle={encendido ? activo : apagado}
          detalleLibre
          derecha={<Interruptor etiqueta={titulo} valor={encendido} alCambiar={setEncendido} />}
        />
      </Grupo>
      {encendido && children(() => setEncendido(false))}
    </View>
  );
}

/**
 * Both texts come ready to show, sign and currency included; nothing is added up here. The
 * concepto also serves as the React key, so it must be unique within one calculation.
 */
export interface RenglonDelCalculo {
  concepto: string;
  monto: string;
  /** Says more about the line above. */
  tenue?: boolean;
}

export interface PropsDeCalculadora {
  tipoFactura: TipoDte;
  /** Told whether something calculated is still to be added. Keep it stable. */
  alCalcular: (hay: boolean) => void;
}

/**
 * A kind needs only an id, by which the active chip is found, and a marca; its name comes from
 * nombreDe. The choice itself lives with the caller, which gets the whole kind back through
 * alElegir.
 */
interface Props<Clase extends { id: string; marca: string }> extends PropsDeCalculadora {
  titulo: string;
  clases: readonly Clase[];
  clase: Clase;
  alElegir: (clase: Clase) => void;
  nombreDe: (clase: Clase) => string;
  pide: string;
  /** What was found out, once there is enough to calculate with. */
  calculo: { renglones: RenglonDelCalculo[]; total: string; agregar: string } | null;
  /**
   * Its button is drawn only while calculo is not null, so a press comes with a result on screen.
   */
  alAgregar: () => void;
  nota: string;
  /** The fields. */
  children: ReactNode;
}

/** The kinds to choose from, two fields, what they come to, and the button that makes it a line. */
export function Calculadora<Clase extends { id: string; marca: string }>({
  titulo,
  tipoFactura,
  clases,
  clase,
  alElegir,
  nombreDe,
  pide,
  calculo,
  alAgregar,
  alCalcular,
  nota,
  children,
}: Props<Clase>) {
  // Reduced to a boolean so that the effect follows a result appearing or vanishing, not each new
  // calculo object that a keystroke produces.
  const hay = calculo !== null;
  useEffect(() => {
    alCalcular(hay);
    // Without this, switching the calculator off would leave the parent believing that something
    // is still to be added. It also runs before the effect repeats, so an alCalcular with a new
    // identity on each render would be told false and then true every time.
    return () => alCalcular(false);
  }, [hay, alCalcular]);
  return (
    <Carta>
      <View style={e.cabeza}>
        <H2>{titulo}</H2>
        <Text
          style={letra.etiqueta}
        >{`DTE ${tipoFactura} · ${nombreDte(tipoFactura, 'referencia')}`}</Text>
      </View>
      <Chips libre etiqueta={titulo} style={e.clases}>
        {clases.map((una) => (
          <Chip key={una.id} activo={una.id === clase.id} onPress={() => alElegir(una)}>
            {`${una.marca} ${nombreDe(una)}`}
          </Chip>
        ))}
      </Chips>
      <Chico style={e.pide}>{pide}</Chico>
      {children}
      {calculo && (
        <>
          <View style={e.renglones}>
            {calculo.renglones.map(({ concepto, monto, tenue }) => (
              <Renglon
                key={concepto}
                concepto={concepto}
                monto={monto}
                color={tenue ? app.texto3 : undefined}
              />
            ))}
          </View>
          <Raya fuerte style={e.raya} />
          <Renglon total concepto="TOTAL A PAGAR" monto={calculo.total} />
          <Boton variante="verde" tamano="m" style={e.agregar} onPress={alAgregar}>
            <EnDosRenglones color={app.tinta}>{`✓ Agregar ${calculo.agregar}`}</EnDosRenglones>
          </Boton>
        </>
      )}
      <Chico style={e.nota}>{nota}</Chico>
    </Carta>
  );
}

const e = StyleSheet.create({
  modo: { gap: 10, marginBottom: 12 },
  marca: {
    width: 40,
    height: 40,
    borderRadius: 13,
    overflow: 'hidden',
    backgroundColor: TINTE.neutro.fondo,
    fontSize: 20,
    lineHeight: 40,
    textAlign: 'center',
  },
  cabeza: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'baseline',
    justifyContent: 'space-between',
    gap: 8,
  },
  clases: { marginTop: 14 },
  pide: { marginTop: 14, marginBottom: 8 },
  renglones: { marginTop: 14 },
  raya: { marginVertical: 10 },
  agregar: { marginTop: 12 },
  nota: { marginTop: 14 },
});
