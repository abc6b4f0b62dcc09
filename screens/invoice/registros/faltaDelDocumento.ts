import { FORMA_CODIGO } from '@/lib/fiscal/documentos/codigosDelDte';
import { leerFechaPasada } from '@/lib/utils/fechas/fechaEscrita';

/** What the code and the date of a document typed by hand still lack. */
export const faltaDelDocumento = (codigo: string, fecha: string): (string | false)[] => [
  !FORMA_CODIGO.test(codigo) &&
    (codigo ? 'el código de generación completo' : 'el código de generación'),
  !leerFechaPasada(fecha) && (fecha ? 'una fecha válida' : 'la fecha'),
];
