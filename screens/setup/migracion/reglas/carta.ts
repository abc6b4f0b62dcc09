/** The request to pass from the authority's own invoicing system to its transmission system. */
import { enumerar } from '@/lib/utils/texto/enumerar';

export type DatosDeLaCarta = Record<
  'nombre' | 'nit' | 'nrc' | 'actividad' | 'representante' | 'correo' | 'telefono',
  string
>;

/** A line's fixed words, and what the person filled in after them. */
export type Linea = [fijo: string, dato?: string];

export const buildEmailSubject = ({ nombre, nit }: DatosDeLaCarta) =>
  `Solicitud de Migración del Sistema de Facturación al Sistema de Transmisión — ${nombre || 'Mi Empresa'} — NIT: ${nit || 'XXXXXXXXX'}`;

export function lineasDeLaCarta(datos: DatosDeLaCarta, hoy: Date): Linea[] {
  const dia = (despues: number) => {
    const fecha = new Date(hoy.getFullYear(), hoy.getMonth(), hoy.getDate() + despues);
    return [fecha.getDate(), fecha.getMonth() + 1, fecha.getFullYear()]
      .map((parte) => String(parte).padStart(2, '0'))
      .join('/');
  };
  const nombre = datos.nombre || '[NOMBRE EMPRESA]';
  const parrafos: Linea[][] = [
    [
      ['Estimados señores del Ministerio de Hacienda,'],
      ['Dirección General de Impuestos Internos,'],
    ],
    [['Buen día, solicito el cambio del Sistema de Facturación al Sistema de Transmisión.']],
    [['1. Información completa del Contribuyente registrado:']],
    [
      ['Nombre completo: ', nombre],
      ['NIT: ', datos.nit || '[NIT]'],
      ['NRC: ', datos.nrc || '[NRC]'],
      ['Actividad Económica: ', datos.actividad || '[GIRO / ACTIVIDAD]'],
      ['Teléfono: ', datos.telefono || '[TELÉFONO]'],
      ['Correo de notificación para la respuesta: ', datos.correo || '[EMAIL]'],
    ],
    [
      [
        '2. Razones justificadas por las que se solicita el cambio de plataforma (Sistema de Facturación DTE al Sistema de Transmisión DTE):',
      ],
    ],
    [
      [
        '- Los clientes del contribuyente solicitan que los DTE se compartan de forma automática, no por correo personal.',
      ],
      ['- El sistema de facturación actual es lento y limita la operación del negocio.'],
      ['- Se requiere integración con un sistema profesional de facturación electrónica.'],
    ],
    [
      [
        '3. Forma en que adquirirá un sistema de facturación cumpliendo con la Ley y Normativa pertinente:',
      ],
    ],
    [
      [
        'Se contratarán los servicios de QUINTAVELA, que brinda una solución completa para todo el proceso de venta y genera facturación electrónica para empresas siguiendo la normativa vigente.',
      ],
    ],
    [['4. Plan de trabajo con cronograma:']],
    [
      [`- Registro de certificados: ${dia(1)} — 1 día`],
      [`- Capacitación del sistema: ${dia(2)} al ${dia(8)} — 7 días`],
      [`- Pruebas del sistema: ${dia(9)} al ${dia(15)} — 7 días`],
      [`- Paso a producción: ${dia(16)} — 1 día`],
      ['- Total de días invertidos para la implementación: 16 días.'],
    ],
    [
      [
        'Esperamos iniciar el cronograma a más tardar al día siguiente de aprobado el cambio de sistema.',
      ],
    ],
    [['De antemano muchas gracias.']],
    [['Atentamente,'], ['', datos.representante || '[NOMBRE REPRESENTANTE]'], ['', nombre]],
  ];
  return parrafos.flatMap((lineas, i): Linea[] => (i ? [[''], ...lineas] : lineas));
}

export const buildEmailBody = (datos: DatosDeLaCarta, hoy: Date): string =>
  lineasDeLaCarta(datos, hoy)
    .map((linea) => linea.join(''))
    .join('\n');

const OBLIGATORIOS = [
  ['nombre', 'el nombre'],
  ['nit', 'el NIT'],
  ['representante', 'el representante legal'],
  ['correo', 'el correo para la respuesta'],
] as const;

/** Null when the request is complete. */
export function loQueFalta(datos: DatosDeLaCarta): string | null {
  const faltan = OBLIGATORIOS.filter(([campo]) => !datos[campo]).map(([, nombre]) => nombre);
  return faltan.length ? `Falta ${enumerar(faltan)}.` : null;
}
