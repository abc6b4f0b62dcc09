/** How often the code-entry screen lets somebody ask again. The backend has a limit of its own. */
export const ENVIOS_POR_VENTANA = 5;
/**
 * Matters from the fifth send on, when the wait is whatever remains of these 15 minutes.
 */
export const VENTANA_EN_SEGUNDOS = 900;

/** Seconds to wait after no send, the first, the second… */
const ESPERAS = [0, 60, 120, 240, 300];

/**
 * Negatives, NaN and both infinities become 0, so an unusable value counts as no sends or no time
 * passed.
 */
const positivo = (n: number) => (Number.isFinite(n) ? Math.max(0, n) : 0);

/**
 * For 0 to 4 sends the wait is fixed and the elapsed time is ignored: 2.7 floors to 2 and gives
 * 120. From 5 on the table has no entry.
 */
export function esperaAntesDelProximo(envios: number, segundosDesdeElInicio: number): number {
  const espera = ESPERAS[Math.floor(positivo(envios))];
  // Needs `??` and not `||`: the 0 for no sends is a real answer, and `||` would turn it into the
  // full 900.
  return espera ?? Math.max(0, VENTANA_EN_SEGUNDOS - positivo(segundosDesdeElInicio));
}

/** Seconds as a person reads them: "45s", "1:05". */
export function comoSeLee(segundos: number): string {
  // Rounding up keeps a wait that is not over from reading "0s": 0.2 gives "1s".
  const s = Math.ceil(positivo(segundos));
  return s < 60 ? `${s}s` : `${Math.floor(s / 60)}:${String(s % 60).padStart(2, '0')}`;
}

export type ConsejoDeAcceso = 'esperar' | 'revisar_spam' | 'probar_otra_direccion' | 'pedir_ayuda';

export function consejoTrasIntentos(envios: number): ConsejoDeAcceso {
  const n = Math.floor(positivo(envios));
  // Tested from the highest down, so 3 and 4 share one piece of advice and 5 or more get the last.
  if (n >= ENVIOS_POR_VENTANA) return 'pedir_ayuda';
  if (n >= 3) return 'probar_otra_direccion';
  return n === 2 ? 'revisar_spam' : 'esperar';
}

interface TextoDeConsejo {
  titulo: string;
  cuerpo: string;
  accion: 'cambiar_correo' | 'soporte' | null;
}

const CONSEJOS: Record<ConsejoDeAcceso, TextoDeConsejo> = {
  esperar: {
    titulo: 'Puede tardar un momento',
    cuerpo: 'El código llega en segundos. Si no aparece, en un rato puedes pedir otro.',
    accion: null,
  },
  revisar_spam: {
    titulo: '¿No llegó?',
    cuerpo: 'Mira en spam o en «no deseado». Algunos correos tardan hasta un minuto.',
    accion: null,
  },
  probar_otra_direccion: {
    titulo: 'Sigue sin llegar',
    cuerpo:
      'Si escribiste mal la dirección, no va a llegar nunca. Revísala con calma; reenviar otra vez no va a cambiar nada.',
    accion: 'cambiar_correo',
  },
  pedir_ayuda: {
    titulo: 'No podemos entregarte el código',
    cuerpo:
      'Por seguridad hay un límite de envíos y ya lo alcanzaste. Escríbenos con el NIT de tu negocio y te ayudamos a recuperar el acceso.',
    accion: 'soporte',
  },
};

/**
 * The fallback serves a value from outside the type that turns up at runtime.
 */
export const textoDelConsejo = (consejo: ConsejoDeAcceso): TextoDeConsejo =>
  CONSEJOS[consejo] ?? CONSEJOS.esperar;
