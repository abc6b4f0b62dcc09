/*
 * Lays out one card per account in a sideways strip, with what it consumed and what it hands over.
 * An open account offers tip chips, which write the tip in cents through `comanda`; a collected
 * one offers to close it alone. Nothing is stored here: each press goes to `comanda`, and the
 * cards change when a new `detalle` comes down. Closing first asks the rule in
 * `cierreDeUnaCuenta`, which looks at all accounts and lines and not just the one pressed.
 */
import { Pressable, ScrollView, StyleSheet, Text, View } from 'react-native';
import { showAlert } from '@/lib/device/showAlert';
import { propinaEnCentavos } from '@/lib/fiscal/precios/propina';
import { useAccion } from '@/lib/hooks/useAccion';
import { Boton, Estado } from '@/ui';
import { moverConElRaton } from '@/ui/controles/moverConElRaton';
import { botonElegido } from '@/ui/marco/botonElegido';
import { AVISO, app, letra, medidas } from '@/ui/tokens';
import { colorDeCuenta } from '../colores';
import { PuntoDeColor } from '../piezas';
import { cierreDeUnaCuenta } from '../reglas/cierres';
import type { CuentaDelDetalle, Detalle } from '../reglas/detalle';
import { monto } from '../reglas/textos';
import type { Comanda } from './comanda';

interface PropsDePropinas {
  cuenta: CuentaDelDetalle;
  /**
   * Percentages as the chips print them, not cents.
   */
  propinas: number[];
  comanda: Comanda;
}

/** A tip keeps its cents when the order changes: its chip then goes out. */
function Propinas({ cuenta, propinas, comanda }: PropsDePropinas) {
  return (
    <View style={e.propinas}>
      {propinas.map((porcentaje) => {
        // Worked out again from the current consumption on each render, while the account holds
        // the cents it was given earlier. If 10% of 2000 cents gave a tip of 200 and the order
        // grows to 3000, this chip now stands for 300 and no longer matches.
        const centavos = propinaEnCentavos(cuenta.consumoCentavos, porcentaje);
        // The first test keeps chips dark on an account with no consumption, where 0 would equal a
        // tip of 0. Pressing a lit chip sends 0 and so takes the tip away.
        const activa = centavos > 0 && centavos === cuenta.propinaCentavos;
        return (
          <Pressable
            key={porcentaje}
            accessibilityRole="button"
            accessibilityLabel={`${porcentaje}% de propina de ${cuenta.nombre}`}
            {...botonElegido(activa)}
            onPress={() => comanda.ponerPropina(cuenta.id, activa ? 0 : centavos)}
            style={[e.propina, activa && e.propinaActiva]}
          >
            <Text style={[letra.etiqueta, { color: activa ? app.tinta : app.texto2 }]}>
              {porcentaje}%
            </Text>
          </Pressable>
        );
      })}
    </View>
  );
}

/** What each account owes, with its tip. */
export function Cuentas({
  detalle: { cuentas, lineas },
  propinas,
  comanda,
}: Omit<PropsDePropinas, 'cuenta'> & { detalle: Detalle }) {
  // The rule is asked at the moment of the press. The button stays enabled even when closing is
  // not possible yet, so that the waiter gets the reason instead of a dead control.
  const cerrarUnaCuenta = useAccion(async (id: string) => {
    const { puede, porQueNo } = cierreDeUnaCuenta(id, cuentas, lineas);
    if (puede) await comanda.cerrarCuenta(id);
    else showAlert('Todavía no', porQueNo ?? 'No se puede cerrar sola.');
  });
  return (
    <ScrollView
      ref={moverConElRaton}
      horizontal
      showsHorizontalScrollIndicator={false}
      style={e.corrida}
      contentContainerStyle={e.tarjetas}
    >
      {cuentas.map((cuenta) => {
        // Once an account is collected the chips give way to the closing button, so its tip cannot
        // be changed from this card. The tip line below stays in both states as long as there is a
        // tip.
        const { id, nombre, cobrada, propinaCentavos } = cuenta;
        return (
          <View key={id} testID={`cuenta-${nombre}`} style={[e.tarjeta, cobrada && e.cobrada]}>
            <View style={e.cabeza}>
              <PuntoDeColor color={colorDeCuenta(cuentas, id)} />
              <Text numberOfLines={1} style={[letra.valor, e.nombre]}>
                {nombre}
              </Text>
              {cobrada && <Estado tono="ok">cobrada</Estado>}
            </View>
            <Text style={letra.cifraM}>{monto(cuenta.consumoCentavos)}</Text>
            {cobrada ? (
              <Boton variante="contorno" tamano="p" onPress={() => cerrarUnaCuenta.hacer(id)}>
                Cerrar esta cuenta
              </Boton>
            ) : (
              propinas.length > 0 && (
                <Propinas cuenta={cuenta} propinas={propinas} comanda={comanda} />
              )
            )}
            {propinaCentavos > 0 && (
              <Text style={[letra.etiqueta, e.entrega]}>
                {`+ ${monto(propinaCentavos)} de propina · entrega ${monto(cuenta.aPagarCentavos)}`}
              </Text>
            )}
          </View>
        );
      })}
    </ScrollView>
  );
}

/**
 * `corrida` switches off growing and shrinking because a `ScrollView` does both by default, and
 * the strip would then compete with its neighbours for height.
 */
const e = StyleSheet.create({
  corrida: { flexGrow: 0, flexShrink: 0, marginHorizontal: -medidas.margen },
  tarjetas: { gap: 8, paddingHorizontal: medidas.margen },
  tarjeta: {
    minWidth: 160,
    maxWidth: 230,
    padding: 12,
    gap: 6,
    borderRadius: medidas.radioAviso,
    borderWidth: 1,
    borderColor: app.linea,
    backgroundColor: app.s1,
  },
  cobrada: { borderColor: app.verde, backgroundColor: AVISO.ok.fondo },
  cabeza: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  nombre: { flex: 1 },
  propinas: { flexDirection: 'row', gap: 4 },
  propina: {
    flexGrow: 1,
    height: 36,
    paddingHorizontal: 8,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 18,
    backgroundColor: app.s3,
  },
  propinaActiva: { backgroundColor: app.verde },
  entrega: { maxWidth: 134, color: app.texto2 },
});
