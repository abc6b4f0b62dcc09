/*
 * Draws the buttons that end a table's service and runs what they start. The green button releases
 * the table when the accounts allow it, and otherwise opens a dialog to pick the account to
 * charge; a smaller button opens a second dialog that asks why the table is released without
 * charging. One piece of state holds which dialog is open, so the two never show together. A
 * charge goes through `useCobro`, which closes the dialog when it leaves for another screen. A
 * release goes through `liberarMesa`: success leaves this screen, and a refusal reads the table
 * again.
 */
import { type ReactNode, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { showAlert } from '@/lib/device/showAlert';
import { useAccion } from '@/lib/hooks/useAccion';
import type { NavegacionApp } from '@/lib/navegacion';
import { Bajada, Boton, Chico, Dialogo, Fila, Grupo } from '@/ui';
import { colorDeCuenta } from '../colores';
import { PuntoDeColor } from '../piezas';
import { cierresDeLiberacion, type MotivoDeCierre } from '../reglas/cierres';
import { type CuentaDelDetalle, cuentasPorCobrar, type Detalle } from '../reglas/detalle';
import { monto, personas } from '../reglas/textos';
import { liberarMesa } from '../servidor';
import type { Comanda } from './comanda';
import { preguntarSiSigue } from './enOtraCaja';
import { useCobro } from './useCobro';

/**
 * Each entry is the reason sent to `liberarMesa`, its label and its explanation. 'todas_pagaron'
 * is not among them because nobody picks it: the green button sends it by itself.
 */
const MOTIVOS: [MotivoDeCierre, string, string][] = [
  ['se_fue_sin_pagar', 'Se fue sin pagar', 'La comida salió y nadie la cobró'],
  ['cortesia', 'Fue cortesía', 'El negocio decidió no cobrarla'],
  ['error_del_mesero', 'Fue un error', 'La cuenta se abrió por equivocación'],
];

interface PropsDePregunta {
  titulo: string;
  ayuda: string;
  alCerrar: () => void;
  children: ReactNode;
}

/**
 * Brings only the Cancelar button. The rows passed as `children` are the answers, and tapping one
 * acts at once, with no confirming step after it.
 */
function Pregunta({ titulo, ayuda, alCerrar, children }: PropsDePregunta) {
  return (
    <Dialogo
      visible
      conCampos
      titulo={titulo}
      alCerrar={alCerrar}
      botones={
        <Boton variante="suave" tamano="m" onPress={alCerrar}>
          Cancelar
        </Boton>
      }
    >
      <View style={e.pregunta}>
        <Bajada style={e.centrado}>{ayuda}</Bajada>
        {children}
      </View>
    </Dialogo>
  );
}

const quienesSon = (cuenta: CuentaDelDetalle) =>
  personas(cuenta.personas) +
  (cuenta.propinaCentavos > 0 ? ` · ${monto(cuenta.propinaCentavos)} de propina` : '');

interface Props {
  comanda: Comanda;
  detalle: Detalle;
  tableId: string;
  titulo: string;
  navigation: NavegacionApp;
}

/** How a table's service ends: each account is charged, or it is said why not. */
export function Salidas({ comanda, detalle, tableId, titulo, navigation }: Props) {
  const { cuentas } = detalle;
  // Null means that no dialog is open.
  const [pregunta, setPregunta] = useState<'cobrar' | 'liberar' | null>(null);
  const cerrar = () => setPregunta(null);
  const cobrar = useCobro(comanda, titulo, navigation, cerrar);
  // `seguir` travels with the answer and remembers the reason, so going on after the question
  // about another register repeats the same release without asking "¿Qué pasó?" again. It may name
  // `liberar` inside its own definition because it runs only later, once the constant is set.
  const liberar = useAccion(
    async (motivo: MotivoDeCierre) => ({
      ...(await liberarMesa({ tableId, cuentas, motivo })),
      seguir: () => void liberar.hacer(motivo),
    }),
    {
      // The dialog closes whatever the answer. Success returns before `cargar`, as the screen is
      // being left; after a refusal the rows are read again, since they may be out of date.
      alTerminar: ({ ok, error, en_caja, seguir }) => {
        cerrar();
        if (ok) return navigation.goBack();
        if (en_caja) preguntarSiSigue(error ?? '', en_caja, seguir);
        else showAlert('No se pudo liberar', error ?? 'Intenta de nuevo.');
        comanda.cargar();
      },
    },
  );
  // With null for the reason, `puede` tells whether the table can be released without giving one,
  // and `porQueNo` opens the help text of the release dialog. A table with no accounts keeps the
  // charge button even when `puede` is true.
  const plan = cierresDeLiberacion(cuentas, null);
  const porCobrar = cuentasPorCobrar(detalle);
  const cobradas = cuentas.filter(({ cobrada }) => cobrada).map(({ nombre }) => nombre);

  return (
    <>
      {cuentas.length > 0 && plan.puede ? (
        <Boton
          variante="verde"
          apagado={liberar.ocupado}
          onPress={() => liberar.hacer('todas_pagaron')}
        >
          {liberar.ocupado ? 'Liberando…' : 'Liberar la mesa'}
        </Boton>
      ) : (
        <Boton
          variante="verde"
          apagado={porCobrar.length === 0 || !detalle.cuadra}
          onPress={() => setPregunta('cobrar')}
        >
          Cobrar una cuenta
        </Boton>
      )}
      {!plan.puede && (
        <Boton variante="texto" tamano="p" style={e.enlace} onPress={() => setPregunta('liberar')}>
          Liberar sin cobrar…
        </Boton>
      )}
      {pregunta === 'cobrar' && (
        <Pregunta
          titulo="¿Cuál cuenta?"
          ayuda="Se cobra una a la vez. Cada una lleva su propio documento — si una falla, las demás no se tocan."
          alCerrar={cerrar}
        >
          <Grupo sangria={16} style={cobrar.ocupado && e.ocupado}>
            {porCobrar.map((cuenta) => (
              <Fila
                key={cuenta.id}
                izquierda={<PuntoDeColor color={colorDeCuenta(cuentas, cuenta.id)} />}
                titulo={cuenta.nombre}
                detalle={quienesSon(cuenta)}
                detalleLibre
                monto={monto(cuenta.aPagarCentavos)}
                accessibilityLabel={`Cobrar a ${cuenta.nombre}, ${monto(cuenta.aPagarCentavos)}`}
                onPress={() => cobrar.hacer(cuenta)}
              />
            ))}
          </Grupo>
          {cobradas.length > 0 && (
            <Chico style={e.centrado}>
              {cobradas.join(', ') +
                (cobradas.length === 1 ? ' ya tiene su documento.' : ' ya tienen su documento.')}
            </Chico>
          )}
        </Pregunta>
      )}
      {pregunta === 'liberar' && (
        <Pregunta
          titulo="¿Qué pasó?"
          ayuda={`${plan.porQueNo ?? 'Se va a cerrar la mesa.'} Queda registrado a tu nombre — consumo sin documento que se borra sin rastro es la peor pérdida posible.`}
          alCerrar={cerrar}
        >
          <Grupo sangria={16} style={liberar.ocupado && e.ocupado}>
            {MOTIVOS.map(([motivo, nombre, explicacion]) => (
              <Fila
                key={motivo}
                titulo={nombre}
                detalle={explicacion}
                detalleLibre
                onPress={liberar.ocupado ? undefined : () => liberar.hacer(motivo)}
              />
            ))}
          </Grupo>
        </Pregunta>
      )}
    </>
  );
}

const e = StyleSheet.create({
  pregunta: { gap: 14, marginTop: 8 },
  centrado: { textAlign: 'center' },
  ocupado: { opacity: 0.5 },
  enlace: { alignSelf: 'center' },
});
