import { type ReactNode, useState } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import type { Link, ResumenDeLinks } from '@/lib/cobros/links';
import { porcientoEscrito } from '@/lib/cobros/tarifa';
import { textoLargo } from '@/lib/cobros/tiempos';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import { Aviso, Bajada, Boton, Cifra, Disco, Em, Fuerte, Icono, Pastilla, Vivo } from '@/ui';
import { alrededor } from '@/ui/controles/alrededor';
import { degradado } from '@/ui/dibujo/degradado';
import { Circle, Svg } from '@/ui/dibujo/vector';
import { FAMILIA } from '@/ui/familia';
import { vidrioDe } from '@/ui/tarjetas/vidrioDe';
import { app, letra, medidas } from '@/ui/tokens';
import { SOLO_EL_DUENO } from '../cobros/soloElDueno';
import type { CobrosConTarjeta } from '../cobros/useCobrosConTarjeta';
import { VIOLETA } from './aspecto';
import { FilaDeLink } from './FilaDeLink';

const FILAS = 3;

interface Props {
  resumen: ResumenDeLinks;
  ahora: number;
  cobros: CobrosConTarjeta;
  alVerTodos: () => void;
  alNuevoLink: () => void;
  alAbrir: (link: Link) => void;
  alReenviar: (link: Link) => void;
}

const ARCOS = [
  { r: 80, largo: 380, opacidad: 0.32 },
  { r: 58, largo: 232, opacidad: 0.46 },
  { r: 36, largo: 90, opacidad: 0.62 },
];

function Decoracion() {
  return (
    <View style={e.decoracion}>
      <Svg width={180} height={180} aria-hidden>
        {ARCOS.map(({ r, largo, opacidad }) => (
          <Circle
            key={r}
            cx={90}
            cy={90}
            r={r}
            fill="none"
            stroke={VIOLETA}
            strokeWidth={6}
            strokeLinecap="round"
            strokeOpacity={opacidad}
            strokeDasharray={`${largo} 1000`}
            transform="rotate(-90 90 90)"
          />
        ))}
      </Svg>
    </View>
  );
}

function Cabeza({ children }: { children?: ReactNode }) {
  return (
    <View style={e.cabeza}>
      <Disco color="violeta" icono="enlace" tamano="p" />
      <Text accessibilityRole="header" numberOfLines={1} style={[letra.monto, e.crece]}>
        Links de pago
      </Text>
      {children}
    </View>
  );
}

function Pie({ ocultos = 0, alVerTodos, alNuevoLink }: Props & { ocultos?: number }) {
  return (
    <View style={e.pie}>
      <Pressable accessibilityRole="button" {...alrededor(10)} onPress={alVerTodos} style={e.junto}>
        <Text style={e.enlace}>{ocultos > 0 ? `Ver ${ocultos} más` : 'Ver todos'}</Text>
        <Icono nombre="flechaDerecha" tamano={16} color={app.texto} />
      </Pressable>
      <Boton variante="verde" tamano="p" icono="mas" onPress={alNuevoLink}>
        Nuevo link
      </Boton>
    </View>
  );
}

function FaltaLaTarifa({ cobros: { esDueno, tarifa, aceptar, aceptando } }: Props) {
  const [error, setError] = useState<string | null>(null);
  const activar = async () => {
    setError(null);
    setError(await aceptar());
  };
  const queFalta = esDueno
    ? `${porcientoEscrito(tarifa)} por venta con tarjeta, sin cargo fijo. Después ya puedes mandar links.`
    : SOLO_EL_DUENO.enInicio;
  return (
    <>
      <Cabeza />
      <Aviso
        tono="warn"
        icono="porcentaje"
        titulo={esDueno ? 'Un paso más: acepta tu tarifa' : 'Falta que el dueño acepte la tarifa'}
        style={e.bloque}
        botones={
          esDueno && (
            <Boton tamano="m" cargando={aceptando} onPress={activar} style={e.crece}>
              Aceptar y activar
            </Boton>
          )
        }
      >
        {error ?? queFalta}
      </Aviso>
    </>
  );
}

function PrimerLink({ alNuevoLink }: Props) {
  return (
    <>
      <Decoracion />
      <Cabeza />
      <Text style={[e.frase, e.juntoALosArcos]}>
        Cobra sin estar <Em>presente.</Em>
      </Text>
      <Bajada style={e.texto}>
        Manda un link por WhatsApp: tu cliente paga desde su teléfono y aquí lo ves llegar, al
        instante.
      </Bajada>
      <Boton variante="verde" tamano="m" onPress={alNuevoLink} style={e.bloque}>
        Mandar mi primer link
      </Boton>
    </>
  );
}

function ConLinks(props: Props & { filas: Link[] }) {
  const { resumen, filas, ahora, alAbrir, alReenviar } = props;
  const { vivos, porCobrar, masUrgente, cobradoHoy } = resumen;
  return (
    <>
      <Cabeza>
        {vivos.length > 0 && (
          <View style={e.junto}>
            <Vivo color={VIOLETA} />
            <Text style={[e.enlace, e.violeta]}>{vivos.length} esperando</Text>
          </View>
        )}
      </Cabeza>
      <View style={e.cifras}>
        <View style={e.crece}>
          <Cifra monto={porCobrar} tam="l" style={e.aLaIzquierda} />
          <Text style={e.leyenda}>
            por cobrar
            {masUrgente && (vivos.length === 1 ? ' · vence en ' : ' · uno vence en ')}
            {masUrgente && <Fuerte>{textoLargo(masUrgente.queda)}</Fuerte>}
          </Text>
        </View>
        {cobradoHoy > 0 && (
          <View
            accessible
            accessibilityLabel={`Cobrado hoy: ${formatCurrency(cobradoHoy)}`}
            style={e.hoy}
          >
            <Text style={[letra.monto, e.menta]}>+{formatCurrency(cobradoHoy)}</Text>
            <Text style={e.leyenda}>cobrado hoy</Text>
          </View>
        )}
      </View>
      {filas.slice(0, FILAS).map((link, i) => (
        <FilaDeLink
          key={link.id}
          link={link}
          ahora={ahora}
          primera={i === 0}
          alAbrir={alAbrir}
          alReenviar={alReenviar}
        />
      ))}
      <Pie {...props} ocultos={filas.length - FILAS} />
    </>
  );
}

function TodoCobrado(props: Props) {
  const { pagosHoy, cobradoHoy } = props.resumen;
  return (
    <>
      <Cabeza>
        <Pastilla tono="ok" style={e.centrada}>
          Todo cobrado
        </Pastilla>
      </Cabeza>
      <Text style={e.frase}>
        Ningún link esperando <Em>pago.</Em>
      </Text>
      {pagosHoy > 0 ? (
        <Bajada style={e.texto}>
          Hoy cobraste <Fuerte>{formatCurrency(cobradoHoy)}</Fuerte> con{' '}
          {pagosHoy === 1 ? '1 link' : `${pagosHoy} links`}.
        </Bajada>
      ) : (
        <Bajada style={e.texto}>Manda uno y cobra sin estar presente.</Bajada>
      )}
      <Pie {...props} />
    </>
  );
}

function Contenido(props: Props) {
  const { recienPagados, vivos, hayHistoria } = props.resumen;
  if (props.cobros.paso === 'tarifa') return <FaltaLaTarifa {...props} />;
  if (!hayHistoria) return <PrimerLink {...props} />;
  const filas = [...recienPagados, ...vivos];
  return filas.length > 0 ? <ConLinks {...props} filas={filas} /> : <TodoCobrado {...props} />;
}

/** What waits to be paid, what came in today and what to do next, at a glance. */
export function WidgetDeLinks(props: Props) {
  return (
    <View role="region" accessibilityLabel="Links de pago" style={e.carta}>
      <Contenido {...props} />
    </View>
  );
}

const e = StyleSheet.create({
  carta: {
    marginBottom: 12,
    padding: 18,
    borderRadius: medidas.radioGrupo,
    borderWidth: 1,
    borderColor: vidrioDe('violeta', 0.32),
    overflow: 'hidden',
    backgroundColor: app.s1,
    ...degradado({
      colores: [vidrioDe('violeta', 0.28), vidrioDe('violeta', 0.04)],
      de: [0.1, 0],
      a: [0.7, 1],
    }),
  },
  decoracion: { position: 'absolute', top: -52, right: -46, pointerEvents: 'none' },
  cabeza: { flexDirection: 'row', alignItems: 'center', gap: 10 },
  crece: { flex: 1, minWidth: 0 },
  junto: { flexDirection: 'row', alignItems: 'center', gap: 7 },
  centrada: { alignSelf: 'center' },
  bloque: { marginTop: 16 },
  frase: {
    marginTop: 16,
    fontFamily: FAMILIA.serif,
    fontSize: 30,
    lineHeight: 33,
    color: app.texto,
  },
  juntoALosArcos: { marginRight: 110 },
  texto: { marginTop: 6 },
  cifras: {
    flexDirection: 'row',
    alignItems: 'flex-end',
    gap: 12,
    marginTop: 16,
    marginBottom: 10,
  },
  aLaIzquierda: { justifyContent: 'flex-start' },
  leyenda: { ...letra.chico, marginTop: 2, color: app.texto2 },
  hoy: { alignItems: 'flex-end' },
  menta: { color: app.menta },
  violeta: { fontSize: 13, color: VIOLETA },
  enlace: { fontFamily: FAMILIA.sansMedia, fontSize: 14, lineHeight: 20, color: app.texto },
  pie: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    marginTop: 12,
  },
});
