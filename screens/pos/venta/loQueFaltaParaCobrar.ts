/*
 * Decides whether a sale may be charged now or what has to be completed first. estadoDeLaFirma
 * turns a certificate read into a state; loQueFaltaParaCobrar takes that state with the document,
 * the total, the buyer and the business, and answers with the first obstacle it meets: signature,
 * then business, then buyer. The answer carries the texts to show, and `que` tells the caller
 * which obstacle it is. The two helpers at the end reshape a buyer for that judgement and for a
 * gateway charge.
 */
import { loQueFaltaParaFacturar } from '@/lib/fiscal/emisor/loQueFaltaParaFacturar';
import { MONTO_LEGAL_FE } from '@/lib/fiscal/montoLegal';
import { type DatosDelComprador, juzgarAutoEmision } from '@/validation/juzgarAutoEmision';
import type { Comprador } from './borradorDeLaVenta';

export type EstadoDeLaFirma = 'valida' | 'vencida' | 'falta' | 'no_se_sabe';

export function estadoDeLaFirma(
  certificado: { valid_until?: string | null } | null,
  ahora: number,
  fallo = false,
): EstadoDeLaFirma {
  // Must come before the null check: a failed read also arrives with a null certificate and would
  // otherwise count as 'falta', which stops the sale.
  if (fallo) return 'no_se_sabe';
  if (!certificado) return 'falta';
  const hasta = Date.parse(certificado.valid_until ?? '');
  if (Number.isNaN(hasta)) return 'no_se_sabe';
  // Strictly less, so a certificate still counts as valid at the exact instant of its date.
  return hasta < ahora ? 'vencida' : 'valida';
}

export interface FaltaParaCobrar {
  listo: false;
  que: 'firma' | 'negocio' | 'contribuyente' | 'cliente';
  faltan: string[];
  titulo: string;
  texto: string;
}

/** A signature of which nothing is known stops nobody: issuing looks at it again. */
const SIN_FIRMA: Partial<Record<EstadoDeLaFirma, Pick<FaltaParaCobrar, 'titulo' | 'texto'>>> = {
  falta: {
    titulo: 'Sin tu firma no sale la factura',
    texto:
      'Sube tu certificado de Hacienda desde la web de Quintavela. Toca aquí para ver tu firma.',
  },
  vencida: {
    titulo: 'Tu firma venció',
    texto:
      'Renueva tu certificado de Hacienda para seguir facturando. Toca aquí para ver tu firma.',
  },
};

/** A sale is charged only when its document can then go out without a question. */
export function loQueFaltaParaCobrar({
  documento,
  total,
  receptor = {},
  firma,
  negocio,
}: {
  documento: '01' | '03' | 'FSV';
  total: number;
  receptor?: DatosDelComprador;
  firma: EstadoDeLaFirma;
  negocio?: Parameters<typeof loQueFaltaParaFacturar>[0] | null;
}): { listo: true } | FaltaParaCobrar {
  // 'FSV' skips both the signature and the business checks. For the others, 'valida' and
  // 'no_se_sabe' have no entry in SIN_FIRMA, so the lookup gives undefined and the sale goes on to
  // the next check.
  const sinFirma = documento !== 'FSV' && SIN_FIRMA[firma];
  if (sinFirma) return { listo: false, que: 'firma', faltan: [], ...sinFirma };
  // A business that is null or not given is not judged: the empty list lets the sale through.
  const delNegocio = documento !== 'FSV' && negocio ? loQueFaltaParaFacturar(negocio) : [];
  if (delNegocio.length)
    return {
      listo: false,
      que: 'negocio',
      faltan: delNegocio,
      titulo: 'A tu negocio le falta un dato',
      texto: `${delNegocio.join(' ')} Toca aquí para completarlo.`,
    };
  const { automatica, faltan } = juzgarAutoEmision(documento, total, receptor);
  if (automatica) return { listo: true };
  if (documento === '03')
    return {
      listo: false,
      que: 'contribuyente',
      faltan,
      titulo: 'Al crédito fiscal le faltan datos',
      texto: `Falta: ${faltan.join(', ')}. Toca aquí para completarlos.`,
    };
  return {
    listo: false,
    que: 'cliente',
    faltan,
    titulo: `Desde $${MONTO_LEGAL_FE}: los datos de tu cliente`,
    texto: 'Hacienda pide su nombre y su DUI o NIT (Art. 114). Toca aquí para agregarlos.',
  };
}

/**
 * With no buyer, name and number are left out altogether. The buyer's own address wins over
 * `correo`, and an empty one falls through to the next, ending in null.
 */
export const receptorConocidoDe = (
  comprador: Comprador | null,
  correo: string | null,
): DatosDelComprador => ({
  ...(comprador && { nombre: comprador.nombre, numDocumento: comprador.numero }),
  correo: comprador?.correo || correo || null,
});

/** The buyer as a gateway charge keeps it. */
export const receptorDelCobroDe = (comprador: Comprador | null) =>
  comprador && {
    tipoDocumento: comprador.tipo,
    numDocumento: comprador.numero,
    nombre: comprador.nombre,
    correo: comprador.correo,
  };
