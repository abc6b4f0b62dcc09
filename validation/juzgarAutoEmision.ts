/*
 * Decides whether the document of a paid sale can go out unattended, and by which channel it can
 * reach the buyer. The type picks one judge, which gathers the labels of what is lacking and
 * derives the flag and the Spanish reason from that one list. The channel is worked out apart from
 * the verdict and joined to it at the end, so a document may be automatic and still have no way to
 * the buyer. Nothing is stored or sent here.
 */
import { MONTO_LEGAL_FE } from '@/lib/fiscal/montoLegal';
import { soloDigitos } from '@/lib/utils/texto/soloDigitos';
import { textoONull } from '@/lib/utils/texto/textoONull';
import { correoDeEntregaDeWompi } from './correoDeEntregaDeWompi';

/** What is known of the buyer. A member counts when it is a text with something in it. */
export interface DatosDelComprador {
  nombre?: unknown;
  /** Of the DUI or the NIT. */
  numDocumento?: unknown;
  nit?: unknown;
  codActividad?: unknown;
  descActividad?: unknown;
  direccion?: {
    departamento?: unknown;
    municipio?: unknown;
    distrito?: unknown;
    complemento?: unknown;
  } | null;
  correo?: unknown;
  telefono?: unknown;
}

export type Entrega = 'correo' | 'whatsapp' | 'ninguna';

export interface JuicioDeAutoEmision {
  /** The document may go out without asking anybody. */
  automatica: boolean;
  /**
   * Labels in Spanish, ready to be read out in `razon`; empty exactly when `automatica` is true.
   */
  faltan: string[];
  /** How it can reach the buyer. */
  entrega: Entrega;
  razon: string;
  /** Law or schema behind the reason. */
  cita: string;
}

/**
 * The address wins over the telephone. One that `correoDeEntregaDeWompi` turns down counts as
 * none, and the telephone is tried next: "7777-8888" leaves eight digits and gives "whatsapp",
 * "777 8888" leaves seven and gives "ninguna".
 */
function entregaPara({ correo, telefono }: DatosDelComprador): Entrega {
  if (correoDeEntregaDeWompi(correo)) return 'correo';
  return soloDigitos(textoONull(telefono)).length >= 8 ? 'whatsapp' : 'ninguna';
}

/**
 * Each entry is a label followed by the values it stands for. One empty value is enough to report
 * the label, and it is reported once: code "46900" with description " " gives "actividad
 * económica". The order of the entries becomes the order in the sentence.
 */
const losQueFaltan = (datos: [nombre: string, ...valores: unknown[]][]): string[] =>
  datos
    .filter(([, ...valores]) => valores.some((valor) => textoONull(valor) === null))
    .map(([nombre]) => nombre);

/**
 * The judges leave the channel out because it does not depend on the type.
 */
type Veredicto = Omit<JuicioDeAutoEmision, 'entrega'>;

function juzgarCreditoFiscal(comprador: DatosDelComprador): Veredicto {
  // May be null or absent; the optional chaining below then reports all four parts of the address
  // instead of throwing.
  const { direccion } = comprador;
  const faltan = losQueFaltan([
    ['NIT', comprador.nit],
    ['nombre o razón social', comprador.nombre],
    ['actividad económica', comprador.codActividad, comprador.descActividad],
    ['departamento', direccion?.departamento],
    ['municipio', direccion?.municipio],
    ['distrito', direccion?.distrito],
    ['dirección', direccion?.complemento],
  ]);
  if (faltan.length === 0)
    return {
      automatica: true,
      faltan,
      razon: 'El cliente ya tiene su ficha fiscal completa, así que el Crédito Fiscal sale solo.',
      cita: 'Esquema fe-ccf-v4 · receptor',
    };
  return {
    automatica: false,
    faltan,
    razon: `Un Crédito Fiscal no se puede emitir solo: Hacienda exige identificar al contribuyente y ese dato no viene en el cobro. Falta ${faltan.join(', ')}.`,
    cita: 'Código Tributario, Art. 107 inc. 1 · esquema fe-ccf-v4',
  };
}

function juzgarFactura(total: number, comprador: DatosDelComprador): Veredicto {
  // Strictly below: 199.99 passes without a look at the buyer, while 200 already needs a name and
  // a number. A total that is NaN fails the comparison and so takes the stricter path.
  if (total < MONTO_LEGAL_FE)
    return {
      automatica: true,
      faltan: [],
      razon: `Debajo de $${MONTO_LEGAL_FE} la Factura no identifica al comprador: se emite sola.`,
      cita: 'Código Tributario, Art. 107 inc. 2 · esquema fe-f-v2 (receptor nulable)',
    };
  const faltan = losQueFaltan([
    ['nombre', comprador.nombre],
    ['DUI o NIT', comprador.numDocumento],
  ]);
  return {
    automatica: faltan.length === 0,
    faltan,
    razon:
      faltan.length === 0
        ? `La venta llega a $${MONTO_LEGAL_FE} y el cliente ya está identificado: sale sola.`
        : `Para ventas de $${MONTO_LEGAL_FE} o más Hacienda exige identificar al cliente. Falta ${faltan.join(', ')}.`,
    cita: 'Código Tributario, Art. 114 · Anexo IV campos 38/39',
  };
}

function juzgarTipo(tipo: string, total: number, comprador: DatosDelComprador): Veredicto {
  // Whatever is neither "FSV" nor "03" is judged as a Factura, threshold included; a type with
  // needs of its own has to get its own case.
  switch (tipo) {
    case 'FSV':
      return {
        automatica: true,
        faltan: [],
        razon: 'La Factura Simplificada no identifica al comprador: se emite sola.',
        cita: 'Código Tributario, Art. 114 lit. d)',
      };
    case '03':
      return juzgarCreditoFiscal(comprador);
    default:
      return juzgarFactura(total, comprador);
  }
}

/**
 * Whether the document of a paid sale may be issued by itself. `tipo` is "FSV" for a simplified
 * invoice. What else a draft lacks, the draft rules say.
 */
export const juzgarAutoEmision = (
  tipo: string,
  total: number,
  comprador: DatosDelComprador = {},
): JuicioDeAutoEmision => ({
  ...juzgarTipo(tipo, total, comprador),
  entrega: entregaPara(comprador),
});
