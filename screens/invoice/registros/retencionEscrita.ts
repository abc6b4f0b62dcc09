import { FORMA_CODIGO } from '@/lib/fiscal/documentos/codigosDelDte';
import type { RetencionDeLaSolicitud } from '@/lib/fiscal/documentos/solicitud';
import { leerMonto } from '@/lib/utils/dinero/filtrarMonto';
import { round2 } from '@/lib/utils/dinero/round2';
import { leerFechaPasada } from '@/lib/utils/fechas/fechaEscrita';
import { errorDeLargo, LARGOS } from '@/validation/reglasDeEntrada';
import { enFrase } from '../enFrase';
import { CODIGOS_DE_RETENCION, codigoDeRetencion } from './codigosDeRetencion';
import { faltaDelDocumento } from './faltaDelDocumento';

/** A retention as its form holds it. */
export interface RetencionEscrita {
  /** Of the document that it was withheld on. */
  tipoDte: string;
  numDocumento: string;
  fecha: string;
  codigo: string;
  monto: string;
  retenido: string;
  descripcion: string;
}

const ELECTRONICO = 2;
const RETENCION = 'Retención';

export const RETENCION_VACIA: RetencionEscrita = {
  tipoDte: '03',
  numDocumento: '',
  fecha: '',
  codigo: CODIGOS_DE_RETENCION[0]!.codigo,
  monto: '',
  retenido: '',
  descripcion: RETENCION,
};

/** What the next one begins with: type and code are usually the same again. */
export const otraRetencion = ({ tipoDte, codigo }: RetencionEscrita): RetencionEscrita => ({
  ...RETENCION_VACIA,
  tipoDte,
  codigo,
});

/**
 * The form after a change. A new amount or code brings its own withheld amount, where the code has a
 * rate; one typed by hand stands until then.
 */
export function cambiarRetencion(
  antes: RetencionEscrita,
  cambios: Partial<RetencionEscrita>,
): RetencionEscrita {
  const escrita = { ...antes, ...cambios };
  const monto = leerMonto(escrita.monto) ?? 0;
  const { tasa } = codigoDeRetencion(escrita.codigo);
  const seCalcula = ('monto' in cambios || 'codigo' in cambios) && monto > 0 && tasa > 0;
  return seCalcula ? { ...escrita, retenido: round2(monto * tasa).toFixed(2) } : escrita;
}

/** What the code's rate comes to, when the amount typed by hand is further from it than the authority lets pass. */
export function retenidoEsperado({ monto, retenido, codigo }: RetencionEscrita): number | null {
  const esperado = (leerMonto(monto) ?? 0) * codigoDeRetencion(codigo).tasa;
  const escrito = leerMonto(retenido);
  return esperado > 0 && escrito && Math.abs(escrito - esperado) > 0.010001
    ? round2(esperado)
    : null;
}

/** What keeps it from being added, in a sentence. */
export function faltaEnLaRetencion(escrita: RetencionEscrita): string | null {
  const faltan = [
    ...faltaDelDocumento(escrita.numDocumento, escrita.fecha),
    // The second mostly follows from the first.
    !leerMonto(escrita.monto)
      ? 'el monto sujeto'
      : !leerMonto(escrita.retenido) && 'el monto retenido',
    !!errorDeLargo(escrita.descripcion, LARGOS.deRetencion) && 'una descripción más corta',
  ].filter((falta) => falta !== false);
  return faltan.length > 0 ? enFrase(faltan) : null;
}

/** The record, or null while something is missing. */
export function retencionDe(escrita: RetencionEscrita): RetencionDeLaSolicitud | null {
  const { tipoDte, numDocumento, codigo, descripcion } = escrita;
  const montoSujetoGrav = leerMonto(escrita.monto) ?? 0;
  const ivaRetenido = leerMonto(escrita.retenido) ?? 0;
  const fechaEmision = leerFechaPasada(escrita.fecha);
  if (!FORMA_CODIGO.test(numDocumento) || !fechaEmision || montoSujetoGrav <= 0 || ivaRetenido <= 0)
    return null;
  return {
    tipoDte,
    tipoDoc: ELECTRONICO,
    numDocumento,
    fechaEmision,
    montoSujetoGrav,
    codigoRetencionMH: codigo,
    ivaRetenido,
    descripcion: descripcion.trim() || RETENCION,
  };
}
