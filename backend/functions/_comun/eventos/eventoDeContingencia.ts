/*
 * Builds the plain object that reports a contingency to the authority: who reports, when it began
 * and ended, and the documents issued meanwhile. It reads, signs and sends nothing. The event's
 * code and the present time come from the caller, so equal input gives an equal report.
 */
import type { Ambiente } from '@/lib/fiscal/ambientes';
import { relojSV } from '@/lib/utils/fechas/diaSV';

interface EmisorEnContingencia {
  nit: string;
  nombre: string;
  responsable: string;
  tipoEstablecimiento: string;
  codEstableMH: string | null;
  codPuntoVentaMH: string | null;
  telefono: string;
  correo: string;
}

interface InformeDeContingencia {
  ambiente: Ambiente;
  emisor: EmisorEnContingencia;
  tipo: number;
  motivo: string | null;
  inicio: Date;
  fin: Date;
  /**
   * Their order here becomes `noItem`, counted from 1.
   */
  documentos: { tipo: string; codigo: string }[];
}

/** Tells the authority which documents went out without their seal, and why. */
export function eventoDeContingencia(
  { ambiente, emisor, tipo, motivo, inicio, fin, documentos }: InformeDeContingencia,
  codigoGeneracion: string,
  ahora: Date,
) {
  // The ISO text is cut by position: 2026-02-12T05:59:59.000Z would give the day 2026-02-12 and
  // the hour 05:59:59, without milliseconds. The order of the three instants must match the names
  // on the left, and the cast is needed because `map` gives an array of no known length.
  const [transmision, desde, hasta] = [ahora, inicio, fin].map((instante) => {
    const reloj = relojSV(instante)!.toISOString();
    return { dia: reloj.slice(0, 10), hora: reloj.slice(11, 19) };
  }) as [Momento, Momento, Momento];
  return {
    identificacion: {
      version: 4,
      ambiente,
      codigoGeneracion,
      fTransmision: transmision.dia,
      hTransmision: transmision.hora,
    },
    emisor: {
      nit: emisor.nit,
      nombre: emisor.nombre,
      nombreResponsable: emisor.responsable.slice(0, 100),
      tipoDocResponsable: '36',
      numeroDocResponsable: emisor.nit,
      tipoEstablecimiento: emisor.tipoEstablecimiento,
      codEstableMH: emisor.codEstableMH,
      codPuntoVentaMH: emisor.codPuntoVentaMH,
      telefono: emisor.telefono,
      correo: emisor.correo,
    },
    detalleDTE: documentos.map((documento, i) => ({
      noItem: i + 1,
      tipoDoc: documento.tipo,
      codigoGeneracion: documento.codigo,
    })),
    motivo: {
      fInicio: desde.dia,
      fFin: hasta.dia,
      hInicio: desde.hora,
      hFin: hasta.hora,
      tipoContingencia: tipo,
      motivoContingencia: motivo,
    },
  };
}

interface Momento {
  dia: string;
  hora: string;
}
