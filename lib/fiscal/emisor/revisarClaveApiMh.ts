import { PORTAL_DE_HACIENDA } from '@/lib/config';

export const LARGO_CLAVE_API_MH = { minimo: 8, maximo: 30 } as const;

export const DONDE_SE_CAMBIA_LA_CLAVE_API_MH = `Sitio de Emisores DTE (${PORTAL_DE_HACIENDA}) → Gestión de Usuario API → Cambiar Password`;

const LETRAS = ['abcdefghijklmnopqrstuvwxyz'];
const NUMEROS = ['0123456789'];
const TECLADO = ['qwertyuiop', 'asdfghjkl', 'zxcvbnm'];

/** Whether three characters in a row follow one of the sequences, forwards or backwards. */
function tieneSeguidos(clave: string, secuencias: readonly string[]): boolean {
  const minusculas = clave.toLowerCase();
  const enAmbosSentidos = secuencias.flatMap((s) => [s, Array.from(s).reverse().join('')]);
  for (let i = 0; i + 3 <= minusculas.length; i++) {
    const trio = minusculas.slice(i, i + 3);
    if (enAmbosSentidos.some((secuencia) => secuencia.includes(trio))) return true;
  }
  return false;
}

/** The portal's own rules, each with what is said of a password that breaks it. */
const REGLAS: readonly [rota: (clave: string) => boolean, aviso: string][] = [
  [(clave) => /\s/.test(clave), 'Tiene espacios: el portal de Hacienda no los permite.'],
  [
    (clave) => !/[A-ZÁÉÍÓÚÑ]/.test(clave),
    'No tiene mayúscula: el portal de Hacienda pide al menos una.',
  ],
  [
    (clave) => !/[^A-Za-z0-9ÁÉÍÓÚÑáéíóúñ\s]/.test(clave),
    'No tiene un carácter especial: el portal de Hacienda pide al menos uno.',
  ],
  [
    (clave) => tieneSeguidos(clave, LETRAS),
    'Tiene tres letras seguidas (como «abc»): el portal de Hacienda no las permite.',
  ],
  [
    (clave) => tieneSeguidos(clave, NUMEROS),
    'Tiene tres números seguidos (como «123»): el portal de Hacienda no los permite.',
  ],
  [
    (clave) => tieneSeguidos(clave, TECLADO),
    'Tiene tres teclas seguidas (como «qwe»): el portal de Hacienda no las permite.',
  ],
];

export interface RevisionDeClave {
  puedeGuardar: boolean;
  avisos: string[];
}

/**
 * Only a wrong length stops the user: the portal may have taken a password before it had its other
 * rules, so those only warn.
 */
export function revisarClaveApiMh(clave: string | null | undefined): RevisionDeClave {
  if (!clave) return { puedeGuardar: false, avisos: [] };
  const { minimo, maximo } = LARGO_CLAVE_API_MH;
  if (clave.length < minimo || clave.length > maximo) {
    const aviso = `La contraseña de la API tiene de ${minimo} a ${maximo} caracteres; esta tiene ${clave.length}.`;
    return { puedeGuardar: false, avisos: [aviso] };
  }
  const avisos = REGLAS.filter(([rota]) => rota(clave)).map(([, aviso]) => aviso);
  return { puedeGuardar: true, avisos };
}
