import { memo } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import type { Link } from '@/lib/cobros/links';
import { cuando, minutosDe, textoCorto, textoLargo } from '@/lib/cobros/tiempos';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import { Anillo, Icono, Pastilla, Redondo } from '@/ui';
import { FAMILIA } from '@/ui/familia';
import { Bucle, bucle } from '@/ui/movimiento/Bucle';
import { useMovimientoReducido } from '@/ui/movimiento/useMovimientoReducido';
import { vidrioDe } from '@/ui/tarjetas/vidrioDe';
import { app, ESTADO, letra, tabular } from '@/ui/tokens';
import { colorDelLink, FINALES } from './aspecto';

const BORDE_EN_REPOSO = 0.26;
const LATIDO = bucle({
  ms: 2400,
  curva: (t) => 1 - (1 - t) ** 2,
  opacity: [
    [0, 0.7],
    [0.55, BORDE_EN_REPOSO],
    [1, BORDE_EN_REPOSO],
  ],
});

/** The band behind a link that was just paid. */
function Brillo() {
  const reducido = useMovimientoReducido();
  return (
    <View style={e.brillo}>
      {reducido ? <View style={[e.borde, e.enReposo]} /> : <Bucle de={LATIDO} style={e.borde} />}
    </View>
  );
}

function detalleDe({ pagadoEn, creado, recienPagado, vencePronto }: Link, ahora: number): string {
  if (!recienPagado)
    return cuando(pagadoEn ?? creado, ahora) + (vencePronto ? ' · vence pronto' : '');
  const minutos = minutosDe(ahora - Date.parse(pagadoEn ?? creado));
  return minutos < 1 ? 'Hace un momento' : `Hace ${minutos} min`;
}

interface Props {
  link: Link;
  ahora: number;
  primera?: boolean;
  /** Without it the row takes no press. */
  alAbrir?: (link: Link) => void;
  alReenviar?: (link: Link) => void;
}

export const FilaDeLink = memo(function FilaDeLink(props: Props) {
  const { link, ahora, primera, alAbrir, alReenviar } = props;
  const final = link.estado === 'vivo' ? null : FINALES[link.estado];
  const color = colorDelLink(link);
  const monto = formatCurrency(link.monto);
  const etiqueta = final?.texto ?? `Le quedan ${textoLargo(link.queda)}`;
  const leida = `${monto}, ${etiqueta.toLowerCase()}`;
  const contenido = (
    <>
      <Anillo
        quieto
        avance={link.avance}
        tamano={40}
        grosor={3.5}
        color={color}
        fondo={link.estado === 'rechazado' ? ESTADO.mal.fondo : 'rgba(255,255,255,0.1)'}
        etiqueta={etiqueta}
      >
        {final ? (
          <Icono
            nombre={final.icono}
            tamano={17}
            color={color}
            grosor={link.estado === 'pagado' ? 'grueso' : 'normal'}
          />
        ) : (
          <Text style={[e.queda, { color }]}>{textoCorto(link.queda)}</Text>
        )}
      </Anillo>
      <View style={e.textos}>
        <Text style={letra.monto}>{monto}</Text>
        <Text
          numberOfLines={1}
          style={[letra.filaDetalle, e.detalle, link.vencePronto && { color }]}
        >
          {detalleDe(link, ahora)}
        </Text>
      </View>
    </>
  );
  return (
    <View style={[e.fila, !primera && e.conRaya]}>
      {link.recienPagado && <Brillo />}
      {alAbrir ? (
        <Pressable
          accessibilityRole="button"
          accessibilityLabel={leida}
          onPress={() => alAbrir(link)}
          style={({ pressed }) => [e.area, pressed && e.hundida]}
        >
          {contenido}
        </Pressable>
      ) : (
        <View accessible accessibilityLabel={leida} style={e.area}>
          {contenido}
        </View>
      )}
      {final && (
        <Pastilla tono={final.tono} style={e.pastilla}>
          {final.texto}
        </Pastilla>
      )}
      {!final && alReenviar && (
        <Redondo
          icono="compartir"
          tamano={38}
          fondo={app.linea}
          etiqueta={`Reenviar el link de ${monto}`}
          onPress={() => alReenviar(link)}
        />
      )}
    </View>
  );
});

const e = StyleSheet.create({
  fila: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  conRaya: { borderTopWidth: 1, borderTopColor: app.linea },
  area: {
    flex: 1,
    minWidth: 0,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    minHeight: 64,
  },
  hundida: { opacity: 0.7 },
  textos: { flex: 1, minWidth: 0, gap: 1 },
  detalle: { color: app.texto2 },
  queda: { fontFamily: FAMILIA.sansFuerte, fontSize: 11, lineHeight: 14, ...tabular },
  pastilla: { alignSelf: 'center' },
  brillo: {
    position: 'absolute',
    top: 3,
    bottom: 3,
    left: -10,
    right: -10,
    borderRadius: 16,
    backgroundColor: vidrioDe('verde', 0.1),
    pointerEvents: 'none',
  },
  borde: { ...StyleSheet.absoluteFill, borderRadius: 16, borderWidth: 1, borderColor: app.menta },
  enReposo: { opacity: BORDE_EN_REPOSO },
});
