/*
 * Holds the rules and the wording for changing the sign-in address, with no requests and no state.
 * `revisarCorreoNuevo` decides whether a typed address may be requested, `elCorreo` explains the
 * consequences to the person, and `arrastraElCorreoDeLaEmpresa` settles whether the company's
 * contact address moves along.
 */
import { normalizarCorreo } from '@/lib/otp/correo';
import { esCorreo } from '@/lib/utils/texto/esCorreo';
import type { NombreDeIcono } from '@/ui/iconos/trazos';

interface Consecuencia {
  icono: NombreDeIcono;
  texto: string;
}

const ACCESO: Consecuencia = {
  icono: 'llave',
  texto: 'Vas a entrar con la dirección nueva, y el código llegará ahí.',
};
const AVISO: Consecuencia = {
  icono: 'campana',
  texto: 'Le avisamos a tu dirección anterior, por si no fuiste tú.',
};

/** What the sign-in address is and what its change brings, for the owner and for everybody else. */
export const elCorreo = (esDueno: boolean): { queEs: string; queCambia: Consecuencia[] } =>
  esDueno
    ? {
        queEs:
          'Es con lo que entras, a donde te llega el código, y el contacto que ven tus clientes en cada factura.',
        queCambia: [
          ACCESO,
          {
            icono: 'recibo',
            texto: 'Va a aparecer como tu contacto en las próximas facturas que emitas.',
          },
          AVISO,
          {
            icono: 'banco',
            texto: 'No hace falta que empate con la que tienes registrada en Hacienda.',
          },
        ],
      }
    : {
        queEs: 'Es con lo que entras a Quintavela y a donde te llega el código.',
        queCambia: [
          ACCESO,
          AVISO,
          {
            icono: 'tienda',
            texto: 'Tus facturas siguen saliendo con los datos del negocio: eso no cambia.',
          },
        ],
      };

/** The address on the documents follows the owner's. */
export const arrastraElCorreoDeLaEmpresa = (esDueno: boolean): boolean => esDueno;

/**
 * A refusal carries the sentence to show. An acceptance carries the normalised address, which is
 * the one to send instead of the typed text.
 */
type Revision = { ok: true; correo: string } | { ok: false; porQue: string };

/**
 * The shape is checked on the trimmed text first. Then both addresses are normalised before they
 * are compared, so a difference that normalising removes does not count as a new address.
 */
export function revisarCorreoNuevo(texto: string, actual: string | null | undefined): Revision {
  if (!esCorreo(texto.trim())) return { ok: false, porQue: 'Eso no parece un correo.' };
  const correo = normalizarCorreo(texto);
  if (correo === normalizarCorreo(actual ?? ''))
    return { ok: false, porQue: 'Ese ya es tu correo.' };
  return { ok: true, correo };
}
