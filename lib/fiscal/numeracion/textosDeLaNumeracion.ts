/*
 * Supplies the Spanish wording for asking a business whether it has already issued documents this
 * year, and for explaining why its answer could not be taken. The environment selects one of two
 * complete sets of texts with the same shape, so a screen can use either without knowing which it
 * got. Error texts are looked up separately by cause, with the caller's own message as the
 * fallback.
 */
import { AMBIENTE_PRODUCCION } from '../ambientes';

/**
 * The authority accepts a control number once a year for one NIT, so a business that issued with
 * another system has to say so before its first document here.
 */
export interface TextosDeLaNumeracion {
  titulo: string;
  /**
   * Explains why the question matters. It is the one text in each set that carries the fiscal
   * year.
   */
  bajada: string;
  /**
   * The answer of a business whose numbering goes on from an earlier document.
   */
  si: { titulo: string; detalle: string };
  /**
   * The answer of a business with nothing issued. Both sets promise here that numbering starts at
   * 1, so the wording has to agree with what the numbering really does.
   */
  no: { titulo: string; detalle: string };
  /**
   * In production it helps an unsure user to decide; in testing it says that production will be
   * asked about separately.
   */
  ayuda: string;
  /** Asks for the last document's file. */
  archivo: string;
  /** Before a charge or a submission. */
  aviso: { titulo: string; mensaje: string };
  /**
   * The title and the emphasis form one question, "¿Ya emitiste" followed by "este año?". Change
   * them together, or the question marks and the grammar no longer match.
   */
  recordatorio: { etiqueta: string; titulo: string; enfasis: string; texto: string };
}

/**
 * Speaks of real invoices throughout, so that nobody brings a test document to continue production
 * numbering.
 */
const deProduccion = (ejercicio: number): TextosDeLaNumeracion => ({
  titulo: '¿Ya emitiste facturas electrónicas este año?',
  bajada: `Hacienda lleva la cuenta de los números de control de tu NIT en ${ejercicio} y no acepta uno repetido. Si ya emitiste facturas reales con otro sistema, tu numeración sigue desde ahí.`,
  si: {
    titulo: 'Sí, ya emití este año',
    detalle: 'Con otro sistema o con el facturador de Hacienda. Seguimos desde tu última factura.',
  },
  no: {
    titulo: 'No, esta será la primera',
    detalle: 'Tu numeración real empieza en el N.º 1.',
  },
  ayuda:
    '¿No estás seguro? Si alguna factura tuya de este año trae un «Número de control» que empieza con DTE-, ya emitiste.',
  archivo:
    'Sube el archivo JSON de la última factura real que emitiste. Es el que te entregaba tu sistema anterior, o el que descargas del portal de Hacienda.',
  aviso: {
    titulo: 'Antes de tu primera factura',
    mensaje:
      'Hacienda no acepta un número de control repetido en el año. Si ya emitiste facturas electrónicas este año con otro sistema, tu numeración tiene que seguir desde ahí. Contestarlo toma un minuto.',
  },
  recordatorio: {
    etiqueta: 'Antes de tu primera factura real',
    titulo: '¿Ya emitiste',
    enfasis: 'este año?',
    texto: 'Si ya emitiste, seguimos donde quedaste.',
  },
});

/**
 * Asks for a test document and says that repeated numbers are refused in testing too, which a user
 * might not expect.
 */
const dePruebas = (ejercicio: number): TextosDeLaNumeracion => ({
  titulo: '¿Ya emitiste documentos de prueba este año?',
  bajada: `Hacienda lleva la cuenta de los números de control de tu NIT en ${ejercicio}, también en el ambiente de pruebas, y no acepta uno repetido. Si ya probaste con otro sistema, tu numeración de pruebas sigue desde ahí.`,
  si: {
    titulo: 'Sí, ya probé con otro sistema',
    detalle: 'Seguimos desde tu último documento de pruebas.',
  },
  no: {
    titulo: 'No, esta será la primera',
    detalle: 'En pruebas, tu numeración empieza en el N.º 1.',
  },
  ayuda:
    'Tu numeración de producción se pregunta aparte: cuando pases a Producción te volvemos a preguntar, con tu última factura real.',
  archivo:
    'Sube el archivo JSON del último documento de PRUEBAS que emitiste con tu sistema anterior.',
  aviso: {
    titulo: 'Antes de tu primera factura',
    mensaje:
      'Hacienda no acepta un número de control repetido en el año, tampoco en pruebas. Si ya emitiste documentos de prueba con otro sistema, tu numeración tiene que seguir desde ahí. Contestarlo toma un minuto.',
  },
  recordatorio: {
    etiqueta: 'Antes de tu primera factura',
    titulo: '¿Ya probaste',
    enfasis: 'con otro sistema?',
    texto: 'En pruebas también cuenta tu numeración: si ya emitiste, seguimos donde quedaste.',
  },
});

/**
 * Only the exact production value selects the production texts. Null, undefined or an unknown
 * environment gets the testing ones.
 */
export const textosDeLaNumeracion = (
  ambiente: string | null | undefined,
  ejercicio: number,
): TextosDeLaNumeracion =>
  ambiente === AMBIENTE_PRODUCCION ? deProduccion(ejercicio) : dePruebas(ejercicio);

/**
 * A cause listed here wins over the message passed along with it; a cause not listed leaves that
 * message to be shown. "credenciales" tells the user to check before trying again, whereas
 * "agotado" says that the attempts have already stopped.
 */
const POR_CAUSA = new Map([
  [
    'credenciales',
    'Hacienda rechazó tu usuario o tu contraseña de la API. Antes de volver a intentar, revísalos en Ajustes → Credenciales del MH: al tercer rechazo, Hacienda bloquea tu usuario.',
  ],
  [
    'agotado',
    'Dejamos de intentar con esas credenciales para que Hacienda no bloquee tu usuario. Corrígelas en Ajustes → Credenciales del MH.',
  ],
  [
    'mh_indisponible',
    'Hacienda no está respondiendo en este momento. Intenta de nuevo en unos minutos.',
  ],
  [
    'sin_configurar',
    'Faltan tus credenciales de Hacienda: sin ellas no podemos preguntarle por tu factura.',
  ],
]);

/** Why an answer to the question could not be taken; null when there is nothing to show. */
export const textoDelErrorDeNumeracion = (
  mensaje: string | null | undefined,
  causa: string | null | undefined,
): string | null => POR_CAUSA.get(causa ?? '') ?? mensaje ?? null;
