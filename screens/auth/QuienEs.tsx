/*
 * Shows the answer of the number lookup: a greeting for a known account, a retry when no answer
 * came, or a card asking for an address. It keeps no form state: the address, its error and the
 * submit action belong to the parent and pass through to PideCorreo. Nothing is drawn while there
 * is no number to judge or the lookup is running.
 */
import { useEffect } from 'react';
import { Animated, StyleSheet, Text } from 'react-native';
import { animateTo, useAnimatedValue } from '@/ui/movimiento/animaciones';
import { Campo, Enlace, Fuerte, Reconoce, Tarjeta } from '@/ui/onboarding';
import { tipo } from '@/ui/onboarding/tokens';
import type { Reconocimiento } from './reglas/reconocer';

interface Props {
  reconocimiento: Reconocimiento;
  correo: string;
  alEscribirCorreo: (correo: string) => void;
  error: boolean;
  alTerminar: () => void;
  /**
   * Repeats the lookup; it is offered only in the state without an answer.
   */
  alPreguntarOtraVez: () => void;
}

/**
 * Keyed by the two states that ask for an address, so the state itself picks the texts.
 */
const BIENVENIDAS = {
  new_user: {
    titulo: 'Te damos la bienvenida',
    texto: 'Escribe tu correo: ahí te llega el código de acceso.',
  },
  employee: {
    titulo: 'Te agregaron a un equipo',
    // The owner's word decides who joins: an address typed here would open the team to anybody.
    texto:
      'Escribe tu correo para recibir el código. Para entrar a tu equipo, tu negocio tiene que anotar ese mismo correo en tu ficha.',
  },
};

/** What the phone door tells about the typed number, and the address it may ask for. */
export function QuienEs({ reconocimiento, alPreguntarOtraVez, ...correo }: Props) {
  const { estado } = reconocimiento;
  // Covers the four states that have something to show.
  const visible = estado !== 'idle' && estado !== 'checking';
  const opacity = useAnimatedValue(0);
  // Fades in over 300 ms. On hiding, the early return below removes the view at once, and the
  // value still runs back to 0 so that the next answer can fade in too.
  useEffect(() => animateTo(opacity, visible ? 1 : 0, 300).start(), [visible, opacity]);
  if (!visible) return null;
  return (
    <Animated.View accessibilityLiveRegion="polite" style={{ opacity }}>
      {estado === 'recognized' && (
        <Reconoce titulo="Te reconocemos">
          {reconocimiento.correoPista ? (
            <>
              Tu código va a <Fuerte>{reconocimiento.correoPista}</Fuerte>
            </>
          ) : (
            'Tu código de acceso va directo al correo guardado en tu cuenta.'
          )}
        </Reconoce>
      )}
      {estado === 'sin_respuesta' && (
        <Tarjeta>
          <Text style={tipo.fuerte}>Todavía no sabemos quién eres</Text>
          <Text style={[tipo.cuerpo, e.texto]}>
            {reconocimiento.motivo} <Enlace onPress={alPreguntarOtraVez}>Revisar otra vez</Enlace>
          </Text>
        </Tarjeta>
      )}
      {(estado === 'new_user' || estado === 'employee') && (
        <PideCorreo {...BIENVENIDAS[estado]} {...correo} />
      )}
    </Animated.View>
  );
}

/**
 * The four picked fields are what is left of Props once the lookup's answer and its retry are
 * taken out, which lets QuienEs spread the rest here.
 */
interface PropsDePideCorreo
  extends Pick<Props, 'correo' | 'alEscribirCorreo' | 'error' | 'alTerminar'> {
  titulo: string;
  texto: string;
}

function PideCorreo({
  titulo,
  texto,
  correo,
  alEscribirCorreo,
  error,
  alTerminar,
}: PropsDePideCorreo) {
  // The submit key goes straight to alTerminar, and submitBehavior "submit" keeps the focus in the
  // field, so a refused address can be corrected without tapping it again.
  return (
    <Tarjeta>
      <Text style={tipo.fuerte}>{titulo}</Text>
      <Text style={[tipo.cuerpo, e.texto]}>{texto}</Text>
      <Campo
        etiqueta="Tu correo"
        value={correo}
        onChangeText={alEscribirCorreo}
        error={error}
        keyboardType="email-address"
        autoCapitalize="none"
        autoCorrect={false}
        autoComplete="email"
        textContentType="emailAddress"
        returnKeyType="go"
        submitBehavior="submit"
        onSubmitEditing={alTerminar}
        style={e.campo}
      />
    </Tarjeta>
  );
}

const e = StyleSheet.create({
  texto: { marginTop: 4 },
  campo: { marginTop: 20, marginBottom: 4 },
});
