import type { NumeroConocido } from '../servidor';

/** What the phone door knows of the typed number. */
export type Reconocimiento =
  | { estado: 'idle' | 'checking' | 'employee' | 'new_user' }
  | { estado: 'recognized'; correoPista: string | null }
  /** The question got no answer. It counts for nobody new, and can be asked again. */
  | { estado: 'sin_respuesta'; motivo: string };

export function reconocer(numero: NumeroConocido): Reconocimiento {
  if (numero.isEmployee && !numero.hasEmail) return { estado: 'employee' };
  if (numero.registered && numero.hasEmail)
    return { estado: 'recognized', correoPista: numero.correoPista };
  return { estado: 'new_user' };
}

export const pideCorreo = ({ estado }: Reconocimiento): boolean =>
  estado === 'new_user' || estado === 'employee';
