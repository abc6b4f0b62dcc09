import { useFocusEffect, useNavigation } from '@react-navigation/native';
import { useCallback, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { avisarPaginaVieja } from '@/lib/actualizacion/avisarPaginaVieja';
import { mensajeDe, SIN_CONEXION } from '@/lib/api/respuestas';
import { showAlert } from '@/lib/device/showAlert';
import { useAlVolverAlFrente } from '@/lib/hooks/useAlVolverAlFrente';
import type { NavegacionApp } from '@/lib/navegacion';
import { enDinero } from '@/lib/ventas/sumaDeEtiquetas';
import { soltarCuentaDeMesa } from '@/screens/restaurant/servidor';
import { useProfileStore } from '@/stores/useProfileStore';
import { Aviso, Bajada, Hoja } from '@/ui';
import { type Encargo, soltarEncargo } from '../encargos/servidor';
import { loFacturado, loQueEspera, queSeDebe, queSeVendio } from './loQueEspera';
import { preguntarAlDescartar } from './preguntarAlDescartar';
import {
  quitarDeEspera,
  revisarLasQueEsperan,
  useVentasEnEspera,
  type VentaEnEspera,
} from './ventasEnEspera';

/** The sales that wait on this phone, but for the one at hand. They are looked up at each visit. */
export function useLasQueEsperan(aLaMano?: string) {
  const { ventas, encargos, salieron, sinRevisar } = useVentasEnEspera();
  const usuario = useProfileStore((s) => s.profile?.id);
  const empresa = useProfileStore((s) => s.company?.id);
  const ambiente = useProfileStore((s) => s.company?.mh_environment);
  useFocusEffect(
    // biome-ignore lint/correctness/useExhaustiveDependencies: each person has their own, and each environment.
    useCallback(() => void revisarLasQueEsperan(), [usuario, empresa, ambiente]),
  );
  useAlVolverAlFrente(revisarLasQueEsperan);
  return {
    ventas: ventas.filter(({ dteId, cobrado }) => !sinRevisar && dteId !== aLaMano && cobrado > 0),
    /** Those whose rest is being charged on this phone are one of its sales. */
    encargos: encargos.filter(
      ({ falta, ventas: suyas, resto }) =>
        falta > 0 &&
        !(aLaMano && suyas.includes(aLaMano)) &&
        !ventas.some(({ dteId }) => dteId === resto),
    ),
    salieron,
  };
}

interface Props {
  /** The sale at hand speaks for itself. */
  aLaMano?: string;
  /** One line, where room is short. */
  compacto?: boolean;
}

/** Offers the paid sales that lack their document; nothing while there are none. */
export function EnEspera({ aLaMano, compacto }: Props) {
  const navigation = useNavigation() as NavegacionApp;
  const { ventas, encargos, salieron } = useLasQueEsperan(aLaMano);
  const [abierta, setAbierta] = useState(false);
  if (ventas.length + encargos.length === 0) return null;
  const { titulo, corto = titulo, texto, faltan } = loQueEspera(ventas, salieron, encargos);

  const esLaUltima = ventas.length + encargos.length === 1;
  const descartarResto = ({ resto, falta, documento, documentado }: Encargo) =>
    showAlert(
      `¿Ya no se cobran los ${enDinero(falta)} que faltan?`,
      `El pedido deja de esperar en todos los aparatos.${documento ? ` Su factura de ${enDinero(documentado)} queda como está.` : ''}`,
      [
        { text: 'Cancelar', style: 'cancel' },
        {
          text: 'Descartar',
          style: 'destructive',
          onPress: () =>
            soltarEncargo(resto).then(
              () => {
                if (esLaUltima) setAbierta(false);
                return revisarLasQueEsperan();
              },
              (error) => showAlert('No se pudo descartar', mensajeDe(error, SIN_CONEXION)),
            ),
        },
      ],
    );

  const descartar = (venta: VentaEnEspera) => {
    const texto = 'Descartar';
    const soltar = () => {
      if (esLaUltima) setAbierta(false);
      quitarDeEspera(venta.dteId);
      if (venta.clase === 'ticket' && venta.ticket.mesa)
        soltarCuentaDeMesa(venta.dteId).catch(() => undefined);
    };
    const ticket = venta.clase === 'ticket' ? venta.ticket : null;
    const preguntar = () => preguntarAlDescartar({ ...venta, ticket }, texto, soltar);
    const alSeguir = () => setAbierta(false);
    // What issues a sale is heavy, and Home draws this notice.
    import('./retomar')
      .then(({ soltarLaQueEspera }) =>
        soltarLaQueEspera(navigation, venta, {
          texto,
          soltar,
          sinRechazo: preguntar,
          sinSaber: preguntar,
          alSeguir,
        }),
      )
      .catch(preguntar);
  };
  return (
    <>
      <Aviso
        tono={faltan ? 'warn' : 'ok'}
        icono={faltan ? 'candado' : undefined}
        compacto={compacto}
        titulo={compacto ? corto : titulo}
        onPress={() => setAbierta(true)}
        style={compacto ? e.pastilla : e.suelto}
      >
        {texto}
      </Aviso>
      <Hoja
        desliza
        visible={abierta}
        alCerrar={() => setAbierta(false)}
        titulo={encargos.length > 0 ? 'Ventas por terminar' : 'Cobradas en este aparato'}
      >
        <View style={e.lista}>
          {ventas.length > 0 && (
            <Bajada>
              Toca una venta para terminarla. No se cobra otra vez y sale una sola factura.
            </Bajada>
          )}
          {ventas.map((venta) => {
            const salio = salieron.includes(venta.dteId);
            return (
              <Aviso
                key={venta.dteId}
                tono={salio ? 'ok' : 'warn'}
                icono={salio ? undefined : 'candado'}
                titulo={
                  salio
                    ? `${enDinero(venta.total)} · su factura sí salió`
                    : `${enDinero(venta.cobrado)} · falta su factura`
                }
                onPress={() => {
                  setAbierta(false);
                  import('./retomar').then(
                    ({ retomar }) => retomar(navigation, venta),
                    (error: Error) =>
                      avisarPaginaVieja(error) ||
                      showAlert('No se pudo abrir esta venta', error.message),
                  );
                }}
                accion={salio ? undefined : { texto: 'Descartar', onPress: () => descartar(venta) }}
              >
                {queSeVendio(venta)}
              </Aviso>
            );
          })}
          {encargos.length > 0 && (
            <Bajada>Toca un pedido para cobrar lo que falta, con su propia factura.</Bajada>
          )}
          {encargos.map((encargo) => (
            <Aviso
              key={encargo.resto}
              tono="warn"
              titulo={`Faltan ${enDinero(encargo.falta)} · ${loFacturado(encargo)}`}
              onPress={() => {
                setAbierta(false);
                navigation.push('PuntoDeVenta', { enEspera: encargo.resto });
              }}
              accion={{ texto: 'Descartar', onPress: () => descartarResto(encargo) }}
            >
              {queSeDebe(encargo)}
            </Aviso>
          ))}
        </View>
      </Hoja>
    </>
  );
}

const e = StyleSheet.create({
  pastilla: { alignSelf: 'center' },
  suelto: { marginBottom: 12 },
  lista: { gap: 10, paddingVertical: 8 },
});
