import { useNavigation } from '@react-navigation/native';
import { useEffect, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useAccion } from '@/lib/hooks/useAccion';
import { Aviso, Boton, Icono } from '@/ui';
import { app, letra } from '@/ui/tokens';
import { ResumenDeTarifa } from '../cobros/ResumenDeTarifa';
import { SOLO_EL_DUENO } from '../cobros/soloElDueno';
import type { CobrosConTarjeta } from '../cobros/useCobrosConTarjeta';
import { Panel } from './Panel';

const VENTAJAS = [
  'QR para que el cliente pague solo',
  'El dinero va directo a tu banco',
  'Factura y cierre automáticos al cobrar',
];

interface Props {
  cobros: CobrosConTarjeta;
  alVolver: () => void;
  /** Card charges are switched on, but the gateway did not know the keys. */
  reconectar?: boolean;
  /** Lists what connecting brings. */
  conVentajas?: boolean;
}

/** Stands in a charge sheet when a gateway charge is asked for and cannot be made yet. */
export function PanelDeActivacion({ cobros, alVolver, reconectar, conVentajas }: Props) {
  const { paso, esDueno, recargar, aceptando } = cobros;
  const navigation = useNavigation();
  const [error, setError] = useState<string | null>(null);
  const aceptar = useAccion(
    () => {
      setError(null);
      return cobros.aceptar();
    },
    { alTerminar: setError },
  );
  // The owner may have done it from another phone.
  useEffect(() => void recargar(), [recargar]);

  if (!esDueno)
    return (
      <Panel
        icono="candado"
        color="gris"
        titulo={SOLO_EL_DUENO.titulo}
        texto={paso === 'tarifa' ? SOLO_EL_DUENO.tarifa : SOLO_EL_DUENO.conectar}
      >
        <Boton variante="suave" onPress={alVolver}>
          Volver
        </Boton>
      </Panel>
    );

  if (paso === 'tarifa')
    return (
      <Panel
        icono="porcentaje"
        color="verde"
        titulo="Un paso más: acepta tu tarifa"
        texto="Wompi ya está conectado. Para cobrar con tarjeta falta aceptar la tarifa de Quintavela."
      >
        <ResumenDeTarifa />
        {!!error && (
          <Aviso tono="error" titulo="No se pudo activar">
            {error}
          </Aviso>
        )}
        <Boton variante="verde" cargando={aceptando} onPress={aceptar.hacer}>
          Aceptar y activar cobros
        </Boton>
        <Boton variante="texto" apagado={aceptando} onPress={alVolver}>
          Ahora no
        </Boton>
      </Panel>
    );

  return (
    <Panel
      icono="tarjeta"
      color="azul"
      titulo={reconectar ? 'Vuelve a conectar tu Wompi' : 'Activa tus cobros con tarjeta'}
      texto={
        reconectar
          ? 'Wompi no reconoció la conexión de tu negocio. Vuelve a poner tus llaves y sigue cobrando.'
          : 'Son dos pasos y se hacen una sola vez: conectas tu cuenta de Wompi y aceptas tu tarifa. El dinero cae directo a tu banco.'
      }
    >
      {conVentajas && !reconectar && (
        <View style={e.ventajas}>
          {VENTAJAS.map((ventaja) => (
            <View key={ventaja} style={e.ventaja}>
              <Icono nombre="check" tamano={16} color={app.menta} grosor="grueso" />
              <Text style={letra.cuerpo}>{ventaja}</Text>
            </View>
          ))}
        </View>
      )}
      <Boton
        variante="verde"
        onPress={() => {
          navigation.navigate('ConectaWompi', reconectar ? { reconectar } : undefined);
          // New keys change no step by which the panel would close.
          if (reconectar) alVolver();
        }}
      >
        {reconectar ? 'Revisar mis llaves' : 'Conectar mi Wompi'}
      </Boton>
      <Boton variante="texto" onPress={alVolver}>
        Volver
      </Boton>
    </Panel>
  );
}

const e = StyleSheet.create({
  ventajas: { gap: 10, alignSelf: 'center', marginBottom: 14 },
  ventaja: { flexDirection: 'row', alignItems: 'center', gap: 10 },
});
