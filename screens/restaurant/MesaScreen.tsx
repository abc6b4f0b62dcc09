/*
 * Shows one table and wires its parts to a shared state. `MesaScreen` waits for the company and
 * table ids, then mounts `Mesa`, which opens a comanda, subscribes to its store and derives
 * `detalle` from the accounts and lines. `useOrden` adds whom the next dish goes to and which
 * sheet is open. The children draw from `detalle` and act through `comanda` or `orden`, so a
 * change comes back to the screen through the store.
 */
import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useMemo, useState } from 'react';
import { ScrollView, StyleSheet, Text } from 'react-native';
import { useStore } from 'zustand';
import type { NavegacionApp, PropsDe } from '@/lib/navegacion';
import { contar } from '@/lib/utils/texto/contar';
import { useProductStore } from '@/stores/useProductStore';
import { useProfileStore } from '@/stores/useProfileStore';
import { Aviso, Boton, Cab, Chico, Cuerpo, NoCargo, Pantalla } from '@/ui';
import { app, letra, medidas, tabular } from '@/ui/tokens';
import { Esperando } from './Esperando';
import { Cuentas } from './mesa/Cuentas';
import { abrirComanda } from './mesa/comanda';
import { Destinos } from './mesa/Destinos';
import { LaCarta } from './mesa/LaCarta';
import { NuevaCuenta } from './mesa/NuevaCuenta';
import { Platos } from './mesa/Platos';
import { Salidas } from './mesa/Salidas';
import { useOrden } from './mesa/useOrden';
import { type Detalle, detalleDeLaMesa } from './reglas/detalle';
import { monto, personas, tituloDeMesa } from './reglas/textos';
import { sumar } from './reglas/totales';

/** One table while it is served: its accounts, their dishes, and the way each one pays. */
export function MesaScreen({ navigation, route }: PropsDe<'Mesa'>) {
  const empresaId = useProfileStore((s) => s.company?.id);
  const { tableId, numero } = route.params ?? {};
  if (!empresaId || !tableId) return <Esperando />;
  // The key remounts `Mesa` when the company or the table changes. Without it the comanda held in
  // state for one table would stay in use for the next.
  return (
    <Mesa
      key={`${empresaId}/${tableId}`}
      empresaId={empresaId}
      tableId={tableId}
      titulo={tituloDeMesa(numero)}
      navigation={navigation}
    />
  );
}

/**
 * Accounts and people are counted apart: two accounts covering 5 and 3 people read as 2 accounts
 * and 8 people.
 */
const quienesEstan = ({ cuentas }: Detalle) =>
  cuentas.length === 0
    ? 'Sin cuentas abiertas'
    : `${contar(cuentas.length, 'cuenta', 'cuentas')} · ${personas(sumar(cuentas.map((cuenta) => cuenta.personas)))}`;

/** The table's sum written out, so that anybody can check it. */
function Suma({ detalle }: { detalle: Detalle }) {
  const { cuentas, lineas, huerfanosCentavos: huerfanos, consumoTotal, cuadra } = detalle;
  if (lineas.length === 0) return null;
  // Each account is one addend, and dishes without an account add a last one. Accounts of 1000 and
  // 500 cents with 250 unassigned print three parts, which come to a total of 1750. The equation
  // is printed only when `cuadra` holds; otherwise a warning not to charge takes its place.
  const partes = cuentas.map(({ consumoCentavos }) => consumoCentavos);
  if (huerfanos > 0) partes.push(huerfanos);
  return (
    <>
      {huerfanos > 0 && (
        <Chico style={[e.suma, e.sinCuenta]}>
          {monto(huerfanos)} sin cuenta. Toca esos platos para asignarlos.
        </Chico>
      )}
      {cuadra ? (
        <Chico style={e.suma}>{`${partes.map(monto).join(' + ')} = ${monto(consumoTotal)}`}</Chico>
      ) : (
        <Chico style={[e.suma, e.descuadre]}>El reparto no cuadra. No cobres esta mesa.</Chico>
      )}
    </>
  );
}

interface Props {
  empresaId: string;
  tableId: string;
  titulo: string;
  navigation: NavegacionApp;
}

function Mesa({ empresaId, tableId, titulo, navigation }: Props) {
  // The initialiser runs once per mount, so the store subscription, the focus effect and the
  // callbacks below all work on the same comanda.
  const [comanda] = useState(() => abrirComanda(empresaId, tableId));
  const { intentada, leida, error, cuentas, lineas, propinas } = useStore(comanda.tienda);
  const detalle = useMemo(() => detalleDeLaMesa(cuentas, lineas), [cuentas, lineas]);
  const orden = useOrden(comanda, detalle.cuentas);
  // Runs on every focus and not just on mount, so coming back from another screen reads the table
  // again. The `useCallback` matters: an effect with a new identity on each render would run again
  // after each store update that its own load causes.
  useFocusEffect(
    useCallback(() => {
      comanda.cargar();
      useProductStore.getState().fetchProducts(empresaId);
    }, [comanda, empresaId]),
  );

  // The order of these two tests counts. Until a first load has ended there is only the wait; if
  // it ended without data, the error takes the whole screen with a retry. Once data has been read,
  // a later error is just a banner above the table, which stays usable.
  if (!intentada) return <Esperando />;
  if (!leida)
    return (
      <Pantalla>
        <Cuerpo style={e.cuerpo}>
          <Cab titulo={titulo} />
          <NoCargo alReintentar={comanda.cargar}>{error}</NoCargo>
        </Cuerpo>
      </Pantalla>
    );
  return (
    <Pantalla>
      <Cuerpo fijo style={e.cuerpo}>
        <Cab
          titulo={titulo}
          detalle={quienesEstan(detalle)}
          derecha={<Text style={letra.cifraM}>{monto(detalle.consumoTotal)}</Text>}
        />
        {!!error && <Aviso tono="error">{error}</Aviso>}
        <Chico numberOfLines={1} style={e.paraQuien}>
          {orden.destino ? `Lo que toques va a ${orden.paraQuien}` : 'Abre una cuenta para empezar'}
        </Chico>
        <Destinos cuentas={detalle.cuentas} orden={orden} />
        <ScrollView
          style={e.platos}
          contentContainerStyle={e.crece}
          showsVerticalScrollIndicator={false}
        >
          <Platos
            detalle={detalle}
            alMover={orden.moverLinea}
            alBorrar={comanda.borrar}
            alEmpezar={orden.abrirLaCarta}
          />
          {cuentas.length > 0 && (
            <Cuentas detalle={detalle} propinas={propinas} comanda={comanda} />
          )}
        </ScrollView>
        <Suma detalle={detalle} />
        <Boton variante="suave" tamano="m" onPress={orden.abrirLaCarta}>
          + Agregar a la orden
        </Boton>
        <Salidas
          comanda={comanda}
          detalle={detalle}
          tableId={tableId}
          titulo={titulo}
          navigation={navigation}
        />
      </Cuerpo>
      {orden.abierto?.que === 'carta' && (
        <LaCarta empresaId={empresaId} detalle={detalle} lineas={lineas} orden={orden} />
      )}
      {orden.abierto?.que === 'cuenta' && (
        <NuevaCuenta
          empresaId={empresaId}
          tableId={tableId}
          abiertas={detalle.cuentas}
          porque={orden.abierto.problema}
          alCerrar={orden.cerrar}
          alAbrir={() => {
            // The new account is not added by hand: the sheet closes and this reload brings it
            // into the list.
            orden.cerrar();
            comanda.cargar();
          }}
        />
      )}
    </Pantalla>
  );
}

/**
 * `platos` widens past the side margins and `crece` gives the same amount back as padding, so the
 * list scrolls from edge to edge while its content keeps its alignment.
 */
const e = StyleSheet.create({
  cuerpo: { gap: 10 },
  paraQuien: { marginTop: 6 },
  platos: { flex: 1, marginHorizontal: -medidas.margen },
  crece: {
    flexGrow: 1,
    justifyContent: 'space-between',
    gap: 10,
    paddingHorizontal: medidas.margen,
  },
  suma: { textAlign: 'center', ...tabular },
  sinCuenta: { color: app.ambar },
  descuadre: { color: app.rojo },
});
