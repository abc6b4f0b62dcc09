import { useCallback, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { Link } from '@/lib/cobros/links';
import { useAccion } from '@/lib/hooks/useAccion';
import type { PropsDe } from '@/lib/navegacion';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import {
  Boton,
  Cab,
  Cargando,
  Chico,
  Cuerpo,
  Pantalla,
  Pie,
  Redondo,
  Segmento,
  Stats,
  Vacio,
} from '@/ui';
import { mandarLink } from './cobros/useCompartirLink';
import { FilaDeLink } from './links/FilaDeLink';
import { HojaDelLink } from './links/HojaDelLink';
import { empezarLink, HojaNuevoLink } from './links/HojaNuevoLink';
import { useLinksDePago } from './links/useLinksDePago';

const VACIOS = {
  vivos: {
    titulo: 'Ningún link esperando',
    texto: 'Cuando mandes uno, lo verás aquí con lo que le queda de sus 24 horas.',
  },
  pagados: {
    titulo: 'Todavía no te pagan con link',
    texto: 'Los cobros que entren por QR o link aparecen aquí.',
  },
  sinPagar: { titulo: 'Nada sin pagar', texto: 'Los links que vencen o se cancelan quedan aquí.' },
};

/** Which links wait, which were paid and which were not. */
export function LinksDePagoScreen({ navigation, route }: PropsDe<'LinksDePago'>) {
  const { resumen, cargando, fallo, ahora, recargar } = useLinksDePago();
  const [segmento, setSegmento] = useState<keyof typeof VACIOS>('vivos');
  const [abiertoId, setAbiertoId] = useState(route.params?.abrir ?? null);
  const [nuevo, setNuevo] = useState(false);
  const refrescar = useAccion(recargar);
  const abrir = useCallback(({ id }: Link) => setAbiertoId(id), []);

  const { vivos, pagados, sinPagar, porCobrar, cobradoHoy, pagosHoy } = resumen;
  const abierto = [...vivos, ...pagados, ...sinPagar].find(({ id }) => id === abiertoId);
  const lista = resumen[segmento];
  const sabido = (cifra: string) => (cargando ? '—' : cifra);
  return (
    <Pantalla>
      <Cuerpo conPie alRecargar={recargar}>
        <Cab
          titulo="Links de pago"
          derecha={<Redondo icono="mas" etiqueta="Nuevo link" onPress={() => setNuevo(true)} />}
        />
        <Stats
          style={e.bloque}
          datos={[
            { valor: sabido(formatCurrency(porCobrar)), etiqueta: 'Por cobrar' },
            { valor: sabido(formatCurrency(cobradoHoy)), etiqueta: 'Cobrado hoy' },
            {
              valor: sabido(String(pagosHoy)),
              etiqueta: pagosHoy === 1 ? 'Pago hoy' : 'Pagos hoy',
            },
          ]}
        />
        <Segmento
          etiqueta="Qué links ver"
          opciones={
            [
              {
                valor: 'vivos',
                etiqueta: vivos.length > 0 ? `En vivo · ${vivos.length}` : 'En vivo',
              },
              { valor: 'pagados', etiqueta: 'Pagados' },
              { valor: 'sinPagar', etiqueta: 'Sin pagar' },
            ] as const
          }
          valor={segmento}
          alCambiar={setSegmento}
          style={e.bloque}
        />
        <View style={e.lista}>
          {lista.map((link, i) => (
            <FilaDeLink
              key={link.id}
              link={link}
              ahora={ahora}
              primera={i === 0}
              alAbrir={link.estado === 'vivo' ? abrir : undefined}
              alReenviar={mandarLink}
            />
          ))}
          {lista.length === 0 && fallo && (
            <Vacio
              titulo="No pudimos leer tus links"
              texto="Revisa tu conexión y desliza hacia abajo para volver a intentarlo."
              style={e.vacio}
            >
              <Boton
                variante="suave"
                tamano="p"
                cargando={refrescar.ocupado}
                onPress={() => refrescar.hacer()}
              >
                Reintentar
              </Boton>
            </Vacio>
          )}
          {lista.length === 0 &&
            !fallo &&
            (cargando ? <Cargando /> : <Vacio {...VACIOS[segmento]} style={e.vacio} />)}
        </View>
        <Chico style={e.nota}>
          {segmento === 'sinPagar'
            ? 'Un link vencido ya no se puede pagar: manda uno nuevo por el mismo monto.'
            : 'Un link vive 24 horas desde que lo mandas: el anillo es lo que le queda. Cuando lo pagan, te avisamos al instante.'}
        </Chico>
      </Cuerpo>
      <Pie>
        <Boton variante="verde" icono="mas" onPress={() => setNuevo(true)}>
          Cobrar con un link
        </Boton>
      </Pie>
      {abierto && (
        <HojaDelLink
          key={abierto.id}
          link={abierto}
          ahora={ahora}
          recargar={recargar}
          alCerrar={() => setAbiertoId(null)}
        />
      )}
      <HojaNuevoLink
        visible={nuevo}
        alCerrar={() => setNuevo(false)}
        alElegir={(destino) => {
          setNuevo(false);
          empezarLink(navigation, destino);
        }}
      />
    </Pantalla>
  );
}

const e = StyleSheet.create({
  bloque: { marginTop: 22 },
  lista: { marginTop: 12 },
  vacio: { paddingTop: 36, paddingBottom: 24 },
  nota: { marginTop: 18, textAlign: 'center' },
});
