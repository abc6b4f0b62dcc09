/*
 * Builds the sentences of the account's deletion from plain values: the mode, dates and counts go
 * in and Spanish text comes out, with no requests and no state. The mode chooses between the
 * owner's wording and the employee's. `diasQueFaltan` and `cuantoFalta` work as a pair, the first
 * turning an instant into days or null and the second turning that into a sentence. Where the
 * present matters, the caller passes it in.
 */
import { diaSV } from '@/lib/utils/fechas/diaSV';
import { diaEnPalabras } from '@/lib/utils/fechas/fechaEnPalabras';
import { limitesDelMes, type Mes } from '@/lib/utils/fechas/mes';

/** Whose account goes: with an owner's goes the business. */
export type ModoDeEliminacion = 'dueno' | 'empleado';

/**
 * In this module it only fills in the wording of `avisoDelPlazo`. The date of a deletion comes
 * from the server, so changing this number alone moves no deadline.
 */
export const DIAS_PARA_ARREPENTIRSE = 30;

export const AVISO_DE_LA_LEY =
  'La ley te obliga a conservar tus documentos 10 años (Normativa DTE 2.0, §12.1, que remite al Código Tributario): el JSON con sello de cada factura, sus eventos y sus PDF. Hacienda guarda lo que transmitiste, pero tu copia es tuya: descárgala antes de eliminar.';

export function loQueSeBorra(modo: ModoDeEliminacion, razonSocial?: string | null): string[] {
  if (modo === 'empleado')
    return [
      'Tu acceso a Quintavela: ya no podrás entrar con tu correo.',
      'Tus datos: tu nombre, tu teléfono, tus aparatos y tus avisos.',
    ];
  const nombre = razonSocial?.trim();
  return [
    `Tu negocio${nombre ? ` «${nombre}»` : ''} y todo lo que tiene en Quintavela: tus facturas y documentos, tus clientes y productos, tu caja y tu equipo.`,
    'Tu firma electrónica y tus credenciales de Hacienda.',
  ];
}

const LO_DE_HACIENDA =
  'Lo que transmitiste a Hacienda sigue en Hacienda: eso no depende de Quintavela.';

export const loQueSeQueda = (modo: ModoDeEliminacion): string[] =>
  modo === 'empleado'
    ? ['Tu negocio conserva lo que es suyo: tu ficha, tus marcajes y tu planilla.', LO_DE_HACIENDA]
    : [
        LO_DE_HACIENDA,
        'El último número de control que Hacienda selló para tu NIT este año, sin tu nombre ni montos: si vuelves, tus facturas no chocan con las que ya emitiste.',
      ];

export const avisoDelPlazo = (modo: ModoDeEliminacion): string =>
  modo === 'dueno'
    ? `Tienes ${DIAS_PARA_ARREPENTIRSE} días para arrepentirte. Desde hoy tu negocio deja de emitir. Si cambias de opinión, entra con tu correo y toca «Conservar mi cuenta».`
    : `Tienes ${DIAS_PARA_ARREPENTIRSE} días para arrepentirte: entra con tu correo y toca «Conservar mi cuenta».`;

/** "5 de marzo de 2027", or nothing for what is no instant. */
export const fechaDeBorrado = (instante: string | null | undefined): string =>
  diaEnPalabras(diaSV(instante));

const DIA_MS = 86_400_000;

/** Whole days left, the last one begun included. Null: the date is not known. */
export function diasQueFaltan(instante: string | null | undefined, ahora: number): number | null {
  // A missing instant and an unreadable one both parse to NaN and end as null. That keeps "not
  // known" apart from 0, which means that the time is up.
  const ms = Date.parse(instante ?? '');
  // Rounded up, so a single minute left still counts as 1 day and 36 hours count as 2. The result
  // is 0 only when the instant has been reached or passed, however long ago.
  return Number.isNaN(ms) ? null : Math.max(0, Math.ceil((ms - ahora) / DIA_MS));
}

/** What somebody reads who comes back while the account waits to be deleted. */
export function cuantoFalta(dias: number | null, modo: ModoDeEliminacion): string {
  if (dias === null) return 'Si cambiaste de opinión, consérvala ahora.';
  // Also covers a date that has already passed, because `diasQueFaltan` does not go below 0.
  if (dias === 0) return 'Se elimina hoy. Si cambiaste de opinión, consérvala ahora.';
  const pedida =
    modo === 'dueno'
      ? 'Pediste eliminarla: desde entonces tu negocio no emite documentos ni cobros.'
      : 'Pediste eliminarla.';
  return `Faltan ${dias} ${dias === 1 ? 'día' : 'días'}. ${pedida} Si cambiaste de opinión, consérvala.`;
}

/**
 * Meant for a count of one or more: with 0 it would still answer with the warning.
 */
export function documentosSinEnviar(cuantos: number): string {
  const cuales =
    cuantos === 1
      ? '1 documento de este teléfono todavía no se transmitió'
      : `${cuantos} documentos de este teléfono todavía no se transmitieron`;
  return `${cuales}. La ley obliga a enviarlos: espera a tener conexión para que se envíen y vuelve aquí.`;
}

/** A month is declared once it has ended: nothing to say of one that has. */
export const cuandoSeDeclara = (mes: Mes, hoy: Mes): string | undefined =>
  mes < hoy
    ? undefined
    : `Podrás declararlas desde el ${diaEnPalabras(limitesDelMes(mes).hasta, false)}.`;

export function descargaLista(datos: { documentos: number; pdfs: number; megas: number }): string {
  const { documentos, pdfs, megas } = datos;
  // Only exactly 1 takes the singular, and a PDF count of 0 is left out. So 1, 0 and 3 give
  // "Lista: 1 documento · 3 MB.", while 40, 38 and 3 give "Lista: 40 documentos y 38 PDF · 3 MB."
  return `Lista: ${documentos} documento${documentos === 1 ? '' : 's'}${pdfs ? ` y ${pdfs} PDF` : ''} · ${megas} MB. El enlace dura 7 días.`;
}
