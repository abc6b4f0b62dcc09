/*
 * Holds the guide's content as data: six steps that lead from the request to become an issuer to
 * the first invoice. Their order carries meaning, because the screens number them by position and
 * fetch them by that number minus one. The portal's address and the app's own site come from the
 * configuration and are woven into the texts when the module loads, so a change there reaches the
 * texts that mention them.
 */
import { PORTAL_DE_HACIENDA, WEB_HOST } from '@/lib/config';

/**
 * One step, with texts for two screens: the title appears in both, the summary in the list of all
 * steps, and the rest once the step is open. Inserting or moving a step renumbers those after it,
 * and texts that speak of earlier steps have to still hold.
 */
export interface PasoDeLaGuia {
  titulo: string;
  /**
   * Has to make sense without the details, since the list shows it right under the title and also
   * reads it out in the row's label.
   */
  resumen: string;
  bajada: string;
  /**
   * Drawn as a numbered list in this order, so the numbers stay out of the texts. No text may
   * repeat within a step, because each one is also a React key.
   */
  detalles: readonly string[];
  /**
   * Left out, no card is drawn, as in the first and fourth steps.
   */
  consejo?: string;
  /** Offers the authority's portal. */
  portal?: boolean;
}

/**
 * Drops a leading http or https scheme, so the last step shows a short address that is easy to
 * type on another device. A host without a scheme passes unchanged. Nothing is trimmed at the end,
 * so the configured value should not finish in a slash: the text adds its own before
 * "certificado".
 */
const SITIO_PROPIO = WEB_HOST.replace(/^https?:\/\//, '');

/** From no credentials at all to the first invoice, as the tax authority's portal asks for it. */
export const PASOS_DE_LA_GUIA: readonly PasoDeLaGuia[] = [
  {
    titulo: 'Pide ser emisor de DTE',
    resumen: `En ${PORTAL_DE_HACIENDA}. Elige «Sistema de Transmisión».`,
    bajada: 'La solicitud se llena en línea, en el portal del Ministerio de Hacienda.',
    detalles: [
      `Abre el portal: ${PORTAL_DE_HACIENDA}.`,
      'Elige «Solicitud de Ingreso».',
      'Entra con tu NIT o DUI y tu contraseña de los servicios en línea de la DGII.',
      'Escoge «Sistema de Transmisión»: es el que usa Quintavela.',
    ],
    portal: true,
  },
  {
    titulo: 'Genera tu certificado de pruebas',
    resumen: 'Certificado, claves y contraseña de la API.',
    bajada: 'Hacienda te abre un «Ambiente para Pruebas». Ahí creas tus primeras credenciales.',
    detalles: [
      'Entra al portal y elige «Ambiente para Pruebas».',
      'Abre «Certificado».',
      'Genera el certificado de firma electrónica.',
      'Crea una clave pública y una clave privada.',
      'Genera la contraseña de la API.',
    ],
    consejo:
      'Guarda el certificado, las claves y la contraseña de la API en un lugar seguro: los vas a necesitar.',
  },
  {
    titulo: 'Haz las pruebas mínimas',
    resumen: 'Desde Quintavela. No tienen validez fiscal.',
    bajada: 'Emites documentos de prueba aquí mismo, sólo de los tipos que tu negocio va a usar.',
    detalles: [
      'Crea tu cuenta con las credenciales de pruebas y emite facturas de prueba.',
      'Prueba cada tipo que vayas a usar: Factura, Crédito Fiscal y los demás.',
      'Haz la prueba del evento de invalidación: anula uno de esos documentos.',
      'Haz la prueba del evento de contingencia.',
    ],
    consejo:
      'Las pruebas no tienen validez fiscal. En el portal ves cuántas te faltan de cada tipo.',
  },
  {
    titulo: 'Pide tu autorización',
    resumen: 'Hacienda te confirma por correo.',
    bajada: 'Con las pruebas completas, el portal te habilita «Solicitar Autorización».',
    detalles: [
      'Entra al portal y toca «Solicitar Autorización».',
      'Escribe un correo que leas todos los días.',
      'Abre el enlace que te llega y confirma.',
      'Al terminar, el portal cierra tu sesión: es normal.',
    ],
  },
  {
    titulo: 'Genera tu certificado productivo',
    resumen: 'El real: con él se firma cada factura.',
    bajada: 'Ya tienes autorización. Ahora creas las credenciales de verdad.',
    detalles: [
      'Entra al portal y elige «Ambiente Productivo».',
      'Abre «Certificado» y genéralo: se descarga un archivo .crt.',
      'Crea la contraseña de la API de producción.',
      'Anota el NIT que aparece en tu perfil.',
    ],
    consejo:
      'Estas son las tres cosas que te pide Quintavela: el certificado, la contraseña de la API y el NIT.',
    portal: true,
  },
  {
    titulo: 'Vuelve a Quintavela',
    resumen: 'Con tu NIT, la contraseña de la API y el certificado.',
    bajada: 'Con todo a la mano, creas tu cuenta y conectas Hacienda en un minuto.',
    detalles: [
      'Crea tu cuenta con tu correo.',
      'Escribe tu NIT y la contraseña de la API.',
      `Sube tu certificado en ${SITIO_PROPIO}/certificado.`,
      'Emite tu primera factura.',
    ],
    consejo:
      'Quintavela firma cada documento, lo transmite a Hacienda y entrega el PDF y el JSON a tus clientes.',
  },
];
