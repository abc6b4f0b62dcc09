import { type ReactNode, useEffect, useRef } from 'react';
import { type ScrollView, StyleSheet, View } from 'react-native';
import { porcientoEscrito } from '@/lib/cobros/tarifa';
import type { PropsDe } from '@/lib/navegacion';
import {
  Aviso,
  Bajada,
  Boton,
  Cab,
  Chico,
  Cuerpo,
  Dato,
  Disco,
  Em,
  Grupo,
  Pantalla,
  Pie,
  Sec,
  Titular,
  useTeclado,
} from '@/ui';
import { ResumenDeTarifa } from './cobros/ResumenDeTarifa';
import { SOLO_EL_DUENO } from './cobros/soloElDueno';
import { useCobrosConTarjeta } from './cobros/useCobrosConTarjeta';
import { CamposDeLlaves } from './wompi/CamposDeLlaves';
import { useConexion } from './wompi/useConexion';

interface PropsDeMarco {
  children: ReactNode;
  pie: ReactNode;
  /** It stands at the top, so a new one brings the top into view. */
  error?: string | null;
}

function Marco({ children, pie, error }: PropsDeMarco) {
  const teclado = useTeclado();
  const cuerpo = useRef<ScrollView>(null);
  useEffect(() => {
    if (error) cuerpo.current?.scrollTo({ y: 0 });
  }, [error]);
  return (
    <Pantalla style={{ paddingTop: teclado.arriba, paddingBottom: teclado.abajo }}>
      <Cuerpo ref={cuerpo}>
        <Cab titulo="Conectar Wompi" />
        <View style={e.portada}>
          <Disco icono="tarjeta" tamano="g" />
          <Titular style={[e.centrado, e.titular]}>
            Cobra con tarjeta, <Em>sin terminal</Em>
          </Titular>
          <Bajada style={e.centrado}>
            Conecta tu Wompi una vez y cobra con QR o con un link. El dinero cae directo a tu banco.
          </Bajada>
        </View>
        {children}
      </Cuerpo>
      <Pie enFlujo>{pie}</Pie>
    </Pantalla>
  );
}

/** The owner connects the business's own gateway account and accepts the fee, or replaces its keys. */
export function ConectaWompiScreen({ navigation, route }: PropsDe<'ConectaWompi'>) {
  const cobros = useCobrosConTarjeta();
  const conexion = useConexion(cobros, !!route.params?.reconectar);
  const { pideLlaves, error, activar } = conexion;
  const conTarifa = cobros.paso === 'listo';
  const tarifa = porcientoEscrito(cobros.tarifa);
  const deCadaCobro = `${tarifa} de cada cobro con tarjeta, en tu factura mensual.`;
  const volver = () => navigation.goBack();

  if (!cobros.esDueno)
    return (
      <Marco pie={<Boton onPress={volver}>Volver</Boton>}>
        <Aviso
          tono="neutro"
          icono="candado"
          titulo="Esto lo activa el dueño del negocio"
          style={e.bloque}
        >
          {SOLO_EL_DUENO.alConectar}
        </Aviso>
      </Marco>
    );

  if (conTarifa && !pideLlaves)
    return (
      <Marco
        pie={
          <>
            <Boton onPress={volver}>Listo</Boton>
            <Boton variante="texto" onPress={conexion.cambiarLlaves}>
              Cambiar mis llaves de Wompi
            </Boton>
          </>
        }
      >
        <Aviso
          tono="ok"
          titulo={
            conexion.activado
              ? 'Listo: ya cobras con tarjeta'
              : 'Tus cobros con tarjeta están activos'
          }
          style={e.bloque}
        >
          Wompi está conectado y tu tarifa, aceptada. El dinero de cada cobro cae directo a tu
          banco.
        </Aviso>
        <Grupo sinRayas style={e.datos}>
          <Dato enLinea primero etiqueta="Tu tarifa">
            {`${tarifa} por cobro`}
          </Dato>
          <Dato enLinea etiqueta="Cómo se paga">
            En tu factura mensual
          </Dato>
        </Grupo>
      </Marco>
    );

  const conLlaves = conTarifa ? 'Guardar mis llaves nuevas' : 'Conectar y activar cobros';
  return (
    <Marco
      error={error}
      pie={
        <>
          {!conTarifa && (
            <Chico style={e.centrado}>Al activar aceptas tu tarifa: {deCadaCobro}</Chico>
          )}
          <Boton
            variante="verde"
            cargando={activar.ocupado || cobros.aceptando}
            apagado={conexion.faltanLlaves && !activar.ocupado}
            onPress={() => activar.hacer()}
          >
            {pideLlaves ? conLlaves : 'Aceptar y activar cobros'}
          </Boton>
        </>
      }
    >
      {!!error && (
        <Aviso
          tono="error"
          titulo={pideLlaves ? 'No se pudo conectar' : 'Falta un paso'}
          style={e.bloque}
        >
          {error}
        </Aviso>
      )}
      <Sec chica titulo="1 · Tu cuenta de Wompi" />
      {pideLlaves ? (
        <CamposDeLlaves llaves={conexion.llaves} alCambiar={conexion.setLlaves} />
      ) : (
        <Aviso tono="ok" titulo="Wompi conectado">
          El dinero cae directo a tu banco.
        </Aviso>
      )}
      <Sec chica titulo="2 · Tu tarifa" />
      {conTarifa ? (
        <Aviso tono="ok" titulo="Tarifa aceptada">
          {deCadaCobro}
        </Aviso>
      ) : (
        <ResumenDeTarifa />
      )}
      {cobros.paso === 'conectar' && (
        <Boton
          variante="texto"
          tamano="p"
          onPress={() => navigation.navigate('Soporte')}
          style={e.ayuda}
        >
          ¿No tienes cuenta Wompi? Te ayudamos a abrirla
        </Boton>
      )}
    </Marco>
  );
}

const e = StyleSheet.create({
  portada: { alignItems: 'center', gap: 10, marginTop: 16 },
  titular: { maxWidth: 236, fontSize: 36, lineHeight: 38 },
  centrado: { textAlign: 'center' },
  bloque: { marginTop: 22 },
  datos: { marginTop: 12, paddingHorizontal: 16, paddingVertical: 2 },
  ayuda: { alignSelf: 'stretch', marginTop: 12 },
});
