/**
 * Turns the raw text of a failed sign-in step into a sentence for the person, and says whether to
 * offer another way in. The rules are tried from top to bottom, so their order decides when a text
 * fits several: "429 captcha" is told as too many attempts, not as a failed captcha. A rule with a
 * phase is passed over in the other phase, and the last rule fits whatever is left.
 */
export type FaseDeAcceso = 'enviar' | 'verificar';

export interface VeredictoDeAcceso {
  texto: string;
  /** The failure is not the person's doing: the screen offers the other way in. */
  ofrecerOtraPuerta: boolean;
}

/**
 * A failure that carries this word gets its own sentence while sending, because the rule's pattern
 * is built from it.
 */
export const VERIFICACION_CANCELADA = 'verificacion_cancelada';

interface Regla {
  fase?: FaseDeAcceso;
  si: RegExp;
  texto: string | Record<FaseDeAcceso, string>;
  ofrecerOtraPuerta?: boolean;
}

/** The first rule whose words stand in the failure's text gives the verdict. */
const REGLAS: readonly Regla[] = [
  {
    si: /rate limit|too many|429|demasiado/i,
    texto: 'Demasiados intentos. Espera unos minutos e inténtalo de nuevo.',
  },
  {
    fase: 'enviar',
    si: new RegExp(VERIFICACION_CANCELADA),
    texto:
      'Para mandarte el código tenemos que comprobar que eres una persona: inténtalo de nuevo y toca «Soy una persona».',
  },
  {
    fase: 'enviar',
    si: /captcha/i,
    texto: 'No pudimos comprobar que eres una persona. Inténtalo de nuevo en un momento.',
  },
  {
    fase: 'verificar',
    si: /expired|invalid|incorrect/i,
    texto: 'Ese código no es válido o ya venció. Pide uno nuevo.',
  },
  {
    si: /network|fetch failed|failed to fetch|timeout|offline|econnreset/i,
    texto: 'No hay conexión. Revisa tu internet e inténtalo de nuevo.',
  },
  {
    si: /disco .*lleno/i,
    texto:
      'El disco donde Quintavela guarda los datos está lleno. Libera espacio e inténtalo de nuevo.',
  },
  {
    si: /hook|authorization token|unexpected_failure|internal|500|502|503|504|database error/i,
    texto: {
      enviar: 'No pudimos enviarte el código ahora mismo. Es cosa nuestra, no tuya.',
      verificar: 'No pudimos verificar el código ahora mismo. Es cosa nuestra, no tuya.',
    },
    ofrecerOtraPuerta: true,
  },
  {
    si: /^/,
    texto: {
      enviar: 'No pudimos enviarte el código. Inténtalo de nuevo.',
      verificar: 'No pudimos verificar el código. Inténtalo de nuevo.',
    },
    ofrecerOtraPuerta: true,
  },
];

/** What a person reads when a code could not be sent or checked. */
export function mensajeDeAcceso(
  falla: string | null | undefined,
  fase: FaseDeAcceso,
): VeredictoDeAcceso {
  // A missing failure is tested as empty text, which only the closing `/^/` fits. The `!` rests on
  // that rule having no phase.
  const regla = REGLAS.find((r) => (!r.fase || r.fase === fase) && r.si.test(falla ?? ''))!;
  return {
    texto: typeof regla.texto === 'string' ? regla.texto : regla.texto[fase],
    ofrecerOtraPuerta: regla.ofrecerOtraPuerta ?? false,
  };
}
