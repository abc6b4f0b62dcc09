/*
 * Composes the home screen from several independent loads: today's sales, the month's figures, the
 * alerts and the recent documents. Their results are turned into slides, a pending notice and
 * props for the sections, while hooks reload them when the app returns to the front or the day
 * changes. Pulling down refreshes a smaller set. Navigation goes mostly through one helper that
 * adds touch feedback and, for two routes, the month to show.
 */
import { useState } from 'react';
import { Animated, BackHandler, StyleSheet, Text, View } from 'react-native';
import { showAlert } from '@/lib/device/showAlert';
import { ejercicioActual } from '@/lib/fiscal/numeracion/ejercicioActual';
import { textosDeLaNumeracion } from '@/lib/fiscal/numeracion/textosDeLaNumeracion';
import { useAlVolverAlFrente } from '@/lib/hooks/useAlVolverAlFrente';
import type { PropsDe } from '@/lib/navegacion';
import { EnEspera } from '@/screens/pos/enEspera/EnEspera';
import { useCargaRecordada } from '@/stores/useCargaRecordada';
import { useNumeracionPendiente } from '@/stores/useNumeracionPendiente';
import { useProfileStore } from '@/stores/useProfileStore';
import { BarraDeAbajo, Chico, Cuerpo, Fila, Lista, Pantalla, toque, useSenalDeRed } from '@/ui';
import { FAMILIA } from '@/ui/familia';
import { useBotonAtras } from '@/ui/hojas/useBotonAtras';
import { useFadeIn, useSlideUp } from '@/ui/movimiento/animaciones';
import { nativo } from '@/ui/movimiento/nativo';
import { app, medidas } from '@/ui/tokens';
import './inicio/adelantar';
import { AccionesRapidas } from './inicio/AccionesRapidas';
import { cargas } from './inicio/cargas';
import { Heroe } from './inicio/Heroe';
import { LoReciente } from './inicio/LoReciente';
import { ParaTi } from './inicio/ParaTi';
import { TusNumeros } from './inicio/TusNumeros';
import { useAlCambiarElDia } from './inicio/useAlCambiarElDia';
import { useAlertas } from './inicio/useAlertas';
import { useNegocioAlDia } from './inicio/useNegocioAlDia';
import { useNumeros } from './inicio/useNumeros';
import { useVentasDeHoy } from './inicio/useVentasDeHoy';
import { mesPasado } from './reglas/alertas';
import { numerosDelMes } from './reglas/numerosDelMes';
import { type SlideDeInicio, slidesDeInicio } from './reglas/slidesDeInicio';

/**
 * Handed to the back button hook, so going back from here asks first. The app closes only from the
 * second button.
 */
function preguntarSiSale() {
  showAlert('¿Salir de Quintavela?', '¿Estás seguro que deseas salir de la aplicación?', [
    { text: 'Cancelar', style: 'cancel' },
    { text: 'Salir', style: 'destructive', onPress: () => BackHandler.exitApp() },
  ]);
}

/**
 * Lives in the module and not in the component, so it outlasts the screen being unmounted and
 * starts over only when the code is loaded again.
 */
let vista = false;
/** Only the first look of a run has an entrance: who comes back from a sale wants to read on. */
function esLaPrimeraVez() {
  // Read before it is set: the first call returns true and later ones false. Calling this has an
  // effect, so it must not run on each render.
  const primera = !vista;
  vista = true;
  return primera;
}

/** Places that open without a word about what to show there. */
type Destino =
  | SlideDeInicio['ruta']
  | 'Ajustes'
  | 'MisFacturas'
  | 'VentaRapida'
  | 'PuntoDeVenta'
  | 'CierreDeCaja'
  | 'QuintavelaTesmo'
  | 'Clientes'
  | 'Catalogo';

export function HomeScreen({ navigation }: PropsDe<'Home'>) {
  const perfil = useProfileStore((s) => s.profile);
  const empresa = useProfileStore((s) => s.company);
  const senal = useSenalDeRed();
  const hoy = useVentasDeHoy();
  const numeros = useNumeros();
  const alertas = useAlertas();
  // Kept apart from the other loads: its section is drawn only once there are datos, and neither
  // pulling down nor coming back to the front reloads it from here.
  const recientes = useCargaRecordada('inicio:recientes', cargas.recientes);
  const preguntaNumeracion = useNumeracionPendiente();
  const entradaDelHeroe = useFadeIn(600);
  const entradaDelCuerpo = useSlideUp(600, 200);
  // The function is passed, not called, so React runs it on the first render alone. Written with
  // parentheses it would run every time, though useState would still keep the first answer; the
  // flag therefore stays fixed while this screen is mounted and the entrance is not cut short by a
  // render.
  const [conEntrada] = useState(esLaPrimeraVez);

  useBotonAtras(nativo, preguntarSiSale);
  // Brings the figures, the sales and the alerts up to date after time away from the app.
  useAlVolverAlFrente(() => {
    for (const carga of [numeros, hoy, alertas]) carga.recargar();
  });
  // The recent documents join the other three here, so that all four loads start over with the new
  // day.
  useAlCambiarElDia(() => {
    for (const carga of [numeros, hoy, alertas, recientes]) carga.recargar();
  });
  useNegocioAlDia(navigation);

  // Resolves when all three loads have, which lets whoever awaits the pull know when it is done; a
  // rejection in any of them rejects the whole. The alerts are refreshed through recargarFirma
  // here, not through the recargar used by the hooks above.
  const recargar = async () => {
    toque();
    await Promise.all([numeros.recargar(), hoy.recargar(), alertas.recargarFirma()]);
  };
  // Returns a handler, so it can be used directly as a prop. The month is worked out on the tap
  // and not on render: a screen left open past the end of a month still sends the month that has
  // just ended. The two routes named below are the ones that get it; the others open without
  // params.
  const ir = (ruta: Destino, fuerza?: 'medio') => () => {
    toque(fuerza);
    // The reminder is about the month that has ended.
    if (ruta === 'DeclaracionEOE' || ruta === 'ControlInterno')
      navigation.navigate(ruta, { mes: mesPasado(new Date()) });
    else navigation.navigate(ruta);
  };

  // Stays empty until the figures arrive, and the slides and quick actions receive it in that
  // state too.
  const mes = numeros.numeros && numerosDelMes(numeros.numeros);
  // The alerts are spread first, so mes and numeracion win over fields of the same name. A null
  // numeracion stands for no question pending.
  const slides = slidesDeInicio({
    ...alertas,
    mes,
    numeracion: preguntaNumeracion
      ? textosDeLaNumeracion(empresa?.mh_environment, ejercicioActual()).recordatorio
      : null,
  });
  // At most one notice, with the credentials ahead of the signature: when both are missing only
  // the first is shown, and the second takes its place once that is solved.
  const pendiente = alertas.faltanCredenciales
    ? {
        texto: 'Configura tus credenciales de Hacienda',
        onPress: ir('MHCredentials', 'medio'),
      }
    : alertas.faltaFirma
      ? { texto: 'Activa tu firma para facturar', onPress: ir('Firma', 'medio') }
      : null;

  // Without the entrance the style is false, which React Native ignores. In alActuar the route is
  // known only on the tap, so ir builds the handler and the extra parentheses run it at once; the
  // 'mes' slide passes no strength. The drafts count as 0 until the sales load. A contingency
  // overrides the network signal in the bottom bar, but not in the recent documents.
  return (
    <Pantalla>
      <Cuerpo conBarra aSangre style={e.aLoAncho} alRecargar={recargar}>
        <Animated.View style={conEntrada && entradaDelHeroe.animatedStyle}>
          <Heroe
            negocio={empresa?.legal_name || perfil?.full_name || 'Usuario'}
            foto={empresa?.logo_url || perfil?.avatar_url || null}
            ventas={hoy.ventas}
            fallo={hoy.fallo}
            pendiente={pendiente}
            alAjustes={ir('Ajustes')}
            alBuscar={ir('MisFacturas')}
            alReportes={ir('Reportes')}
            alCrear={() => navigation.navigate('InvoiceType')}
            accesos={[
              { icono: 'rayo', texto: 'Venta Rápida', onPress: ir('VentaRapida', 'medio') },
              { icono: 'caja', texto: 'Punto de Venta', onPress: ir('PuntoDeVenta', 'medio') },
              { icono: 'libro', texto: 'Cierre', onPress: ir('CierreDeCaja', 'medio') },
              { icono: 'cuadricula', texto: 'Más', onPress: ir('QuintavelaTesmo', 'medio') },
            ]}
          />
        </Animated.View>

        <Animated.View style={[e.columna, conEntrada && entradaDelCuerpo.animatedStyle]}>
          <EnEspera />
          <ParaTi
            slides={slides}
            alActuar={({ id, ruta }) => ir(ruta, id === 'mes' ? undefined : 'medio')()}
          />
          <AccionesRapidas mes={mes} borradores={hoy.ventas?.borradores ?? 0} ir={ir} />
          {recientes.datos && (
            <LoReciente
              documentos={recientes.datos}
              senal={senal}
              alAbrir={(invoiceId) => {
                // Gives its own feedback, since this route needs an invoiceId and cannot go
                // through ir.
                toque();
                navigation.navigate('InvoiceDetail', { invoiceId });
              }}
              alVerTodos={() => navigation.navigate('MisFacturas')}
              alCrear={() => navigation.navigate('InvoiceType')}
            />
          )}
          <TusNumeros numeros={numeros.numeros} cargando={numeros.cargando} />
          <Lista style={e.ayuda}>
            <Fila
              icono="pregunta"
              color="azul"
              titulo="Centro de soporte"
              detalle="Escríbenos cuando algo no salga"
              onPress={() => navigation.navigate('Soporte')}
            />
            <Fila
              icono="destello"
              color="violeta"
              titulo="Explorar Quintavela"
              detalle="Todo lo que puedes hacer"
              onPress={() => navigation.navigate('Explorar')}
            />
          </Lista>
          <View style={e.despedida}>
            <Text style={e.frase}>Cada factura cuenta una historia. ¿Cuál es la tuya hoy?</Text>
            <Chico style={e.centrado}>Quintavela · Hecho en El Salvador</Chico>
          </View>
        </Animated.View>
      </Cuerpo>
      <BarraDeAbajo activa="Home" senal={alertas.contingencia ? 'espera' : senal} />
    </Pantalla>
  );
}

/**
 * aLoAncho lifts the width limit of the whole body, and columna sets it again for what comes below
 * the hero. Removing either one alone narrows the hero or stretches the sections.
 */
const e = StyleSheet.create({
  // The hero's ground reaches the edges of a wide window.
  aLoAncho: { maxWidth: '100%' },
  columna: {
    width: '100%',
    maxWidth: medidas.columna,
    alignSelf: 'center',
    paddingHorizontal: medidas.margen,
  },
  ayuda: { marginTop: 34 },
  despedida: { alignItems: 'center', gap: 10, marginTop: 44 },
  frase: {
    maxWidth: 300,
    textAlign: 'center',
    fontFamily: FAMILIA.serifItalica,
    fontSize: 24,
    lineHeight: 29,
    color: app.texto2,
  },
  centrado: { textAlign: 'center' },
});
