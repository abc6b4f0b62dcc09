import { analyzeObservaciones } from '@/lib/fiscal/documentos/analyzeObservaciones';
import type { RespuestaDelMH } from '@/lib/fiscal/documentos/respuestaDelMH';
import { conPuntos } from '@/lib/utils/texto/conPuntos';

const VEREDICTOS = {
  empresa: {
    titulo: 'Hay que corregir un dato de tu empresa',
    boton: 'Corregir datos de mi empresa',
  },
  certificado: { titulo: 'Hay que revisar tu firma', boton: 'Revisar mi certificado' },
  reenvio: { titulo: 'Sólo falta reenviarla', boton: 'Reenviar a Hacienda' },
  correccion: { titulo: 'Hay que corregirla y reenviarla', boton: 'Corregir y reenviar' },
};

/** What the authority said of a refused document, and what has to be done first. */
export function rechazoDe({
  mh_response,
  document_type,
}: {
  mh_response: RespuestaDelMH | null;
  document_type: string;
}) {
  const analisis = analyzeObservaciones(mh_response, document_type);
  const veredicto: keyof typeof VEREDICTOS =
    (analisis.needsEmisorFix && 'empresa') ||
    (analisis.needsCertFix && 'certificado') ||
    (analisis.canResendVerbatim ? 'reenvio' : 'correccion');
  return {
    ...analisis,
    ...VEREDICTOS[veredicto],
    veredicto,
    literal: mh_response?.descripcionMsg || conPuntos(...analisis.mapped.map(({ raw }) => raw)),
  };
}

/** What is left of the 24 hours to send it again. They are only told: nothing depends on them. */
export function plazoDelReenvio(respondido: string | null, ahora: number) {
  const horas = 24 - (ahora - Date.parse(respondido ?? '')) / 3_600_000;
  if (Number.isNaN(horas)) return null;
  if (horas <= 0)
    return {
      corre: false,
      texto:
        'El plazo de 24 horas para reenviarla ya venció. Saldrá con un código nuevo si Hacienda lo pide.',
    };
  const queda = horas < 1 ? 'Te queda menos de una hora' : `Te quedan unas ${Math.floor(horas)} h`;
  return { corre: true, texto: `${queda} del plazo de 24 para reenviarla.` };
}
