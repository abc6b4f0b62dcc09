/*
 * Builds the app's text button from two tables, one of colours and one of measures. `Boton` picks
 * a row from each, adjusts both to the disabled state and passes `Pulsador` an outer style for the
 * layout and a `cara` for the painted face. The mark or icon, the text and an optional figure go
 * inside that face. `DosBotones` and `Mitad` only arrange buttons in a row.
 */
import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, Text, View, type ViewStyle } from 'react-native';
import { FAMILIA } from '../familia';
import { Icono } from '../iconos/Icono';
import type { NombreDeIcono } from '../iconos/trazos';
import { TextoONodo } from '../marco/TextoONodo';
import { TextoQueCabe } from '../marco/TextoQueCabe';
import { app, letra, medidas, tabular } from '../tokens';
import { type PropsDePulsador, Pulsador } from './Pulsador';

/**
 * A field left out means that part is not drawn: no `cara` leaves the button without a background,
 * no `borde` without an outline. `division` is the exception, with a dark fallback where the
 * figure is drawn.
 */
interface Variante {
  cara?: string;
  tinta: string;
  borde?: string;
  /** Of the rule before the trailing figure. */
  division?: string;
  halo?: string;
  tic?: 'medio';
}

/**
 * `satisfies` checks each row but keeps the exact keys, from which `variante` takes its allowed
 * names. A new row is at once a valid variant.
 */
const VARIANTES = {
  primario: { cara: app.texto, tinta: app.tinta },
  verde: {
    cara: app.verde,
    tinta: app.tinta,
    halo: '0px 14px 30px -16px rgba(34,197,94,0.8)',
    tic: 'medio',
  },
  suave: { cara: app.s3, tinta: app.texto, division: app.linea3 },
  contorno: { tinta: app.texto, borde: app.linea3, division: app.linea3 },
  texto: { tinta: app.texto2 },
  peligro: { cara: 'rgba(248,113,113,0.13)', tinta: app.rojo },
  ambar: { cara: app.ambar, tinta: '#241A02' },
} satisfies Record<string, Variante>;

/**
 * The "texto" variant uses `altoDeTexto` in place of `alto` and ignores `letras`, since its text
 * is 16 in every size.
 */
const TAMANOS = {
  g: { alto: medidas.boton, altoDeTexto: 44, letras: 17, icono: 20, aire: 20 },
  m: { alto: medidas.botonMedio, altoDeTexto: 48, letras: 15, icono: 18, aire: 20 },
  p: { alto: medidas.botonChico, altoDeTexto: 40, letras: 14, icono: 16, aire: 16 },
};

interface PropsDeBoton extends PropsDePulsador {
  children?: ReactNode;
  variante?: keyof typeof VARIANTES;
  tamano?: keyof typeof TAMANOS;
  icono?: NombreDeIcono;
  /** A mark of its own in place of `icono`. */
  marca?: ReactNode;
  /** A figure after a rule: an amount, a count. */
  cifra?: string;
  ancho?: 'lleno' | 'auto';
  /** Dashed border, for "contorno". */
  punteado?: boolean;
}

/**
 * Size "p" hugs its content even with `ancho` at "lleno". A disabled button loses its border and
 * halo and turns grey, except "texto", which stays without a face. `punteado` sets only the border
 * style, so it needs a variant with a border to show.
 */
export function Boton({
  children,
  variante = 'primario',
  tamano = 'g',
  icono,
  marca,
  cifra,
  ancho = 'lleno',
  punteado,
  apagado = false,
  style,
  ...resto
}: PropsDeBoton) {
  const esTexto = variante === 'texto';
  // The wider type lets the optional fields be read on any row, also on rows that lack them.
  const v: Variante = VARIANTES[variante];
  const t = TAMANOS[tamano];
  // One tint serves the text, the icon and `Pulsador`, so the disabled colour reaches all three
  // together.
  const tinta = apagado ? app.texto3 : v.tinta;
  const letras = [
    letra.boton,
    { fontSize: esTexto ? 16 : t.letras, color: tinta },
    esTexto && e.letrasDeTexto,
  ];
  return (
    <Pulsador
      {...resto}
      apagado={apagado}
      tic={v.tic}
      tinta={tinta}
      etiqueta={children}
      style={[ancho === 'auto' || tamano === 'p' ? e.justo : e.lleno, style]}
      cara={[
        e.cara,
        {
          height: esTexto ? t.altoDeTexto : t.alto,
          paddingHorizontal: t.aire,
          backgroundColor: apagado && !esTexto ? 'rgba(255,255,255,0.07)' : v.cara,
        },
        !apagado && !!v.borde && { borderWidth: 1, borderColor: v.borde },
        !apagado && !!v.halo && { boxShadow: v.halo },
        punteado && e.punteado,
      ]}
    >
      <View style={e.contenido}>
        {marca || (icono && <Icono nombre={icono} tamano={t.icono} color={tinta} />)}
        <TextoONodo como={TextoQueCabe} style={[letras, e.etiqueta]}>
          {children}
        </TextoONodo>
        {cifra != null && (
          <View style={[e.cifra, { borderLeftColor: v.division ?? 'rgba(4,17,10,0.2)' }]}>
            <Text numberOfLines={1} style={[letras, tabular]}>
              {cifra}
            </Text>
          </View>
        )}
      </View>
    </Pulsador>
  );
}

/** Two buttons side by side, each in a `Mitad`. */
export function DosBotones({
  children,
  style,
}: {
  children?: ReactNode;
  style?: StyleProp<ViewStyle>;
}) {
  return <View style={[e.dos, style]}>{children}</View>;
}

/**
 * Equal flex with a minimum width of 0 lets a long text shrink inside its half instead of pushing
 * the other button.
 */
export function Mitad({ children }: { children?: ReactNode }) {
  return <View style={e.mitad}>{children}</View>;
}

const e = StyleSheet.create({
  justo: { alignSelf: 'flex-start' },
  lleno: { alignSelf: 'stretch' },
  cara: { borderRadius: 999, alignItems: 'center', justifyContent: 'center' },
  punteado: { borderStyle: 'dashed' },
  contenido: { flexDirection: 'row', alignItems: 'center', gap: 8, maxWidth: '100%' },
  etiqueta: { flexShrink: 1 },
  letrasDeTexto: { fontFamily: FAMILIA.sansMedia, letterSpacing: 0 },
  cifra: { borderLeftWidth: 1, paddingLeft: 10, marginLeft: 2, flexShrink: 0 },
  dos: { flexDirection: 'row', gap: 10 },
  mitad: { flex: 1, minWidth: 0 },
});
