/** What the backend stores of one text, in UTF-8. */
const OCTETOS = 5000;

const octetosDe = (texto: string): number =>
  texto.length +
  (texto.match(/[^\0-\x7f]/g)?.length ?? 0) +
  // A sign beyond these is two letters of two octets each.
  (texto.match(/[\u0800-\ud7ff\ue000-\uffff]/g)?.length ?? 0);

/** Why a typed text can't be stored; undefined when it can. */
export const reparoDelTexto = (texto = ''): string | undefined =>
  texto.length * 3 > OCTETOS && octetosDe(texto) > OCTETOS
    ? 'Ese texto es demasiado largo.'
    : undefined;
