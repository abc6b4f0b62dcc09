import { ultimoDiaDesde } from '@/lib/fiscal/plazos';
import { fichaDte } from '@/lib/fiscal/tiposDte';
import { relojSV } from '@/lib/utils/fechas/diaSV';
import { type DocumentoGuardado, emisorDelEvento, receptorDelEvento } from './documentoGuardado';

export interface Interesado {
  nombre: string;
  tipoDocumento: string;
  numDocumento: string;
}

interface Invalidacion {
  documento: DocumentoGuardado;
  sello: string;
  motivo: string;
  responsable: Interesado;
  solicita: Interesado;
  /** For the few documents that state no phone of the issuer. */
  telefono: string;
}

/** Withdraws an accepted document that no other replaces. */
export function eventoDeInvalidacion(
  { documento, sello, motivo, responsable, solicita, telefono }: Invalidacion,
  codigoGeneracion: string,
  ahora: Date,
) {
  const { identificacion, emisor } = documento;
  const { tipoDte, fecEmi, ambiente } = identificacion;
  const reloj = relojSV(ahora)!.toISOString();
  const hoy = reloj.slice(0, 10);
  const limite = ultimoDiaDesde(tipoDte, fecEmi, emisor.codActividad);
  // Facturas may date the event up to the end of their term, the others on their own day alone.
  let dia = fecEmi;
  if (fichaDte(tipoDte)?.esFactura && hoy > fecEmi) [dia = hoy] = [hoy, limite].sort();
  return {
    identificacion: {
      version: 3,
      ambiente,
      codigoGeneracion,
      fecEmi: dia,
      horEmi: reloj.slice(11, 19),
      fusion: null,
    },
    emisor: {
      ...emisorDelEvento(documento),
      telefono: emisor.telefono ?? telefono,
      correo: emisor.correo,
    },
    documento: {
      tipoDte,
      codigoGeneracion: identificacion.codigoGeneracion,
      selloRecibido: sello,
      numeroControl: identificacion.numeroControl,
      fecEmi,
      codigoGeneracionR: null,
      ...receptorDelEvento(documento),
    },
    motivo: {
      // CAT-024: the operation is rescinded.
      tipoAnulacion: 2,
      motivoAnulacion: motivo,
      nombreResponsable: responsable.nombre,
      tipDocResponsable: responsable.tipoDocumento,
      numDocResponsable: responsable.numDocumento,
      nombreSolicita: solicita.nombre,
      tipDocSolicita: solicita.tipoDocumento,
      numDocSolicita: solicita.numDocumento,
    },
  };
}
