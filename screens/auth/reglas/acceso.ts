/** Somebody new, or somebody who comes back. */
export type ModoDeAcceso = 'crear' | 'entrar';

/**
 * Anything but exactly 'crear' falls back to 'entrar': undefined, 'CREAR' or a number all count as
 * somebody who comes back.
 */
export const modoValido = (modo: unknown): ModoDeAcceso => (modo === 'crear' ? 'crear' : 'entrar');

interface TextoDelAcceso {
  titulo: string;
  subtitulo: string;
  ayuda: string;
}

/**
 * The Record type makes the compiler ask for texts whenever a mode is added.
 */
const TEXTOS: Record<ModoDeAcceso, TextoDelAcceso> = {
  crear: {
    titulo: 'Tu correo',
    subtitulo: 'Vamos a confirmar que esta dirección es tuya.',
    ayuda: 'Va a ser tu llave para entrar siempre. Elige uno que no vayas a perder.',
  },
  entrar: {
    titulo: 'Tu correo',
    subtitulo: 'Te mandamos un código de acceso a esa dirección.',
    ayuda: 'Usa el mismo con el que registraste tu negocio, o el que anotó quien te contrató.',
  },
};

/**
 * Normalises before the lookup, so an unexpected value still finds its texts.
 */
export const textoDelAcceso = (modo: unknown): TextoDelAcceso => TEXTOS[modoValido(modo)];
