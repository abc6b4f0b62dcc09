import {
  TIPO_DOC_CARNET,
  TIPO_DOC_DUI,
  TIPO_DOC_NIT,
  TIPO_DOC_OTRO,
  TIPO_DOC_PASAPORTE,
} from '@/lib/fiscal/catalogos/documentosDeIdentidad';
import { formatDUI, nitMientrasSeEscribe } from '@/lib/utils/texto/mascaras';
import { soloDigitos } from '@/lib/utils/texto/soloDigitos';

/** Who asks for an invalidation; the authority also holds them responsible for it. */
export interface Solicitante {
  nombre: string;
  tipoDocumento: string;
  numDocumento: string;
}

export interface ClaseDeIdentidad {
  codigo: string;
  nombre: string;
  /** How many digits it has; null for one of letters and digits. */
  digitos: number | null;
  filtrar: (texto: string) => string;
  largo: number;
  ejemplo: string;
  error: string;
}

const LIBRE = {
  digitos: null,
  filtrar: (texto: string) => texto.replace(/[^A-Za-z\d-]/g, ''),
  largo: 20,
  ejemplo: 'Ej: A1234567',
  error: 'Ingresa un documento válido (mínimo 3 caracteres)',
};

export const IDENTIDADES: readonly [ClaseDeIdentidad, ...ClaseDeIdentidad[]] = [
  {
    codigo: TIPO_DOC_DUI,
    nombre: 'DUI',
    digitos: 9,
    filtrar: formatDUI,
    largo: 10,
    ejemplo: '00000000-0',
    error: 'Ingresa un DUI válido (9 dígitos)',
  },
  {
    codigo: TIPO_DOC_NIT,
    nombre: 'NIT',
    digitos: 14,
    filtrar: nitMientrasSeEscribe,
    largo: 17,
    ejemplo: '0000-000000-000-0',
    error: 'Ingresa un NIT válido (14 dígitos)',
  },
  { codigo: TIPO_DOC_PASAPORTE, nombre: 'Pasaporte', ...LIBRE },
  { codigo: TIPO_DOC_CARNET, nombre: 'Carnet de Residente', ...LIBRE },
  { codigo: TIPO_DOC_OTRO, nombre: 'Otro', ...LIBRE },
];

/** The requester as it is sent, and what is wrong with each field. */
export function revisarSolicitante(nombre: string, clase: ClaseDeIdentidad, numero: string) {
  const numDocumento = clase.digitos ? soloDigitos(numero) : numero.trim();
  const sirve = clase.digitos ? numDocumento.length === clase.digitos : numDocumento.length >= 3;
  const solicitante: Solicitante = {
    nombre: nombre.trim(),
    tipoDocumento: clase.codigo,
    numDocumento,
  };
  const errores = {
    nombre:
      solicitante.nombre.length >= 2 ? null : 'Ingresa el nombre de quien solicita la anulación',
    numero: sirve ? null : clase.error,
  };
  return { solicitante, errores, valido: !errores.nombre && !errores.numero };
}

const GUIAS: Partial<Record<string, string>> = {
  '01': 'Ingresa el documento (DUI/NIT) del cliente que solicita la devolución o anulación.',
  '03': 'Ingresa el NIT de la empresa cliente o el documento del representante legal que autoriza.',
  '04': 'Ingresa el documento de la persona o entidad receptora de la mercancía en remisión.',
  '05': 'Ingresa el NIT/DUI del cliente al que se le aplicó el descuento o devolución.',
  '06': 'Ingresa el NIT/DUI del cliente al que se le aplicó el cargo.',
  '07': 'Ingresa el NIT del sujeto a quien se le efectuó la retención.',
  '08': 'Ingresa el NIT de la persona que liquidó las ventas facturadas.',
  '09': 'Ingresa el NIT del tercero por el cual se están realizando las operaciones.',
  '11': 'Ingresa el documento del cliente en el extranjero o de tu representante legal.',
  '14': 'Ingresa el documento (DUI/NIT) del proveedor al que se le emitió el comprobante.',
  '15': 'Ingresa el documento de identidad de la persona o Entidad Donante.',
};

/** Whose identity is asked for, by the document's type. */
export const guiaDelSolicitante = (tipo: string): string =>
  GUIAS[tipo] ?? 'Ingresa el documento de la persona natural o jurídica que solicita la anulación.';
