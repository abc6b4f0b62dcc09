/*
 * Dresses `Pulsador` as the onboarding button: this code picks the face, label style and colours,
 * and the pressing is left to `Pulsador`. A variant supplies the colours, while `chico` and the
 * `texto` variant lower the height. When `apagado` is set, the variant's face is left out
 * altogether rather than covered.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View, type ViewStyle } from 'react-native';
import { type PropsDePulsador, Pulsador } from '../controles/Pulsador';
import { FAMILIA } from '../familia';
import { TextoONodo } from '../marco/TextoONodo';
import { TextoQueCabe } from '../marco/TextoQueCabe';
import { luz, medida, noche, rgba, tipo } from './tokens';

/**
 * Two shadows in one string. The outer one is pulled in by 18 and pushed 16 down, so it shows
 * mainly below the button; the inset one is a light line along the top edge, with `brillo` as its
 * opacity from 0 to 1.
 */
const halo = (color: string, brillo: number) =>
  `0px 16px 34px -18px ${color}, inset 0px 1px 0px rgba(255,255,255,${brillo})`;

/**
 * `tinta` colours the label, and `giro` goes to `Pulsador` as its own `tinta`. They are kept apart
 * because the `texto` variant uses two different tones.
 */
interface Variante {
  cara: ViewStyle;
  tinta: string;
  giro: string;
}

const VARIANTES = {
  primario: {
    cara: { backgroundColor: noche.texto, boxShadow: halo(rgba(luz.l1, 0.55), 0.7) },
    tinta: noche.tinta,
    giro: noche.tinta,
  },
  verde: {
    cara: { backgroundColor: noche.verde2, boxShadow: halo('rgba(34,197,94,0.7)', 0.35) },
    tinta: noche.tinta,
    giro: noche.tinta,
  },
  secundario: {
    cara: {
      backgroundColor: 'rgba(242,246,243,0.03)',
      borderWidth: 1,
      borderColor: 'rgba(242,246,243,0.16)',
    },
    tinta: noche.texto,
    giro: noche.texto,
  },
  texto: { cara: {}, tinta: noche.texto2, giro: noche.texto },
} satisfies Record<string, Variante>;

interface Props extends PropsDePulsador {
  children?: ReactNode;
  variante?: keyof typeof VARIANTES;
  /** After the label. */
  icono?: ReactNode;
  chico?: boolean;
}

export function Boton({
  children,
  variante = 'primario',
  icono,
  chico = false,
  apagado = false,
  style,
  ...resto
}: Props) {
  const esTexto = variante === 'texto';
  // There is no fallback, so a name outside the table would fail here.
  const { cara, tinta, giro } = VARIANTES[variante];
  const tintaApagada = esTexto ? noche.texto3 : 'rgba(242,246,243,0.30)';
  // `resto` is spread first, so the props written after it win. In `cara` the order matters as
  // well: `bajo` must follow `pastilla` for its 44 to replace the usual height. Switched off, a
  // filled or outlined button gets a flat grey face with no halo or border, and a text button gets
  // no face.
  return (
    <Pulsador
      {...resto}
      apagado={apagado}
      tinta={giro}
      etiqueta={children}
      style={[chico && e.justo, style]}
      cara={[
        e.pastilla,
        (chico || esTexto) && e.bajo,
        chico && e.chico,
        apagado ? !esTexto && e.apagado : cara,
      ]}
    >
      <View style={e.contenido}>
        <TextoONodo
          como={TextoQueCabe}
          style={[
            tipo.boton,
            e.etiqueta,
            esTexto && e.etiquetaDeTexto,
            chico && e.etiquetaChica,
            { color: apagado ? tintaApagada : tinta },
          ]}
        >
          {children}
        </TextoONodo>
        {icono}
      </View>
    </Pulsador>
  );
}

/**
 * `etiquetaChica` is applied after `etiquetaDeTexto`, so a small text button has letters of 15,
 * not 16.
 */
const e = StyleSheet.create({
  justo: { alignSelf: 'flex-start' },
  pastilla: {
    height: medida.boton,
    paddingHorizontal: 20,
    borderRadius: 999,
    alignItems: 'center',
    justifyContent: 'center',
  },
  bajo: { height: 44 },
  chico: { paddingHorizontal: 18 },
  apagado: { backgroundColor: 'rgba(242,246,243,0.07)' },
  contenido: { flexDirection: 'row', alignItems: 'center', gap: 8, maxWidth: '100%' },
  etiqueta: { flexShrink: 1 },
  etiquetaDeTexto: { fontFamily: FAMILIA.sansMedia, fontSize: 16 },
  etiquetaChica: { fontSize: 15 },
});
