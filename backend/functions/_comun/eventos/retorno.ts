/*
 * Turns the amounts given back on an accepted document into the return event for the authority.
 * The request is first read into positive cents, then each amount is split among taxed, exempt and
 * non-subject sales by what earlier returns left, and finally taxes, lines and totals are written.
 * Sums are made in cents and become dollars on the way out. Nothing is stored here, so earlier
 * returns have to be handed in.
 */
import {
  impuestosDelRetorno,
  llevaTributo,
  type MontoDevuelto,
} from '@/lib/fiscal/documentos/impuestosDelRetorno';
import { cifra, lista, type Registro, registro } from '@/lib/fiscal/documentos/lectura';
import { ivaContenidoEnCentavos } from '@/lib/fiscal/precios/iva';
import { aCentavos, aDolares, type Centavos } from '@/lib/utils/dinero/centavos';
import { numeroALetras } from '@/lib/utils/dinero/numeroALetras';
import { relojSV } from '@/lib/utils/fechas/diaSV';
import { type DocumentoGuardado, emisorDelEvento, receptorDelEvento } from './documentoGuardado';

/** CAT-011. */
const BIENES = 1;
/**
 * Given to an event line whose source line carries a `codTributo`; the others go out as `BIENES`.
 */
const OTROS_TRIBUTOS = 4;

/** Why part of a document's amount went back, as the event says it. */
export const CAUSAS_DE_RETORNO: Readonly<Record<string, string>> = {
  retorno_bienes: 'Retorno de bienes amparados en el documento',
  reembolso_defecto_oculto: 'Reembolso por defectos ocultos de los bienes',
  deposito_envase: 'Recuperación de depósito de envases o empaques',
  reimportacion: 'Reimportación de bienes de una exportación definitiva',
  disminucion_exportacion: 'Disminución del valor de lo exportado',
  compra_sujeto_excluido: 'Disminución de la compra a un sujeto excluido',
};

/** What an earlier return took, as its event tells. */
export interface RetornoAnterior {
  /**
   * A class total that is missing counts as 0 in `repartir`, as if that return took nothing from
   * the class.
   */
  totalGravada?: number;
  totalExenta?: number;
  totalNoSuj?: number;
  subTotalVentas?: number;
  montoTotalOperacion?: number;
  tributos?: { codigo: string; valor: number }[] | null;
}

type MontosDelRetorno = { ok: true; montos: MontoDevuelto[] } | { ok: false; error: string };

/** The amounts of a request, in cents; those of 0 are left out. */
export function montosPedidos(items: unknown): MontosDelRetorno {
  const falla = (error: string): MontosDelRetorno => ({ ok: false, error });
  // Anything but an array reads as no items and ends in the last refusal. A line number that is
  // missing, 0 or unreadable becomes null, and an absent amount becomes 0.
  const pedidos = (Array.isArray(items) ? items : []).map((item) => ({
    numItem: Number(item?.numItem) || null,
    dolares: Number(item?.compra ?? 0),
  }));
  // NaN is not below 0, so the sign check alone would let an unreadable amount through. One bad
  // amount refuses the whole request.
  if (pedidos.some(({ dolares }) => !Number.isFinite(dolares) || dolares < 0))
    return falla('El monto a devolver no puede ser negativo.');
  const montos = pedidos
    .map(({ numItem, dolares }) => ({ numItem, monto: aCentavos(dolares) }))
    .filter(({ monto }) => monto > 0);
  // Success always carries at least one amount, so the event built from it has a line.
  return montos.length ? { ok: true, montos } : falla('Escribe cuánto se devuelve.');
}

/**
 * Pairs the field of a line with the total of the same class. The order matters: it is the one in
 * which an amount looks for room once its own line's classes are used up.
 */
const CLASES = [
  ['ventaGravada', 'totalGravada'],
  ['ventaExenta', 'totalExenta'],
  ['ventaNoSuj', 'totalNoSuj'],
] as const;

/**
 * One share of a returned amount under a single class. An amount that spans two classes makes two
 * parts, and each becomes a line of the event.
 */
interface Parte {
  clase: (typeof CLASES)[number][0] | 'compra';
  monto: Centavos;
  /** The line that it is a part of. */
  linea: Registro;
}

/**
 * Each amount goes to what its line was sold as, taxed or exempt, as far as earlier returns leave some of
 * it, and then to the rest. Older phones name no line: theirs go first to what bore VAT.
 */
function repartir(
  montos: readonly MontoDevuelto[],
  { identificacion: { tipoDte }, cuerpoDocumento, resumen }: DocumentoGuardado,
  anteriores: RetornoAnterior[],
): Parte[] {
  const lineas = lista(cuerpoDocumento);
  // An amount without a line number matches no line and still goes on: with no class of its own,
  // it follows the order of `CLASES`.
  const conLinea = montos.map(({ numItem, monto }) => ({
    monto,
    linea: registro(lineas.find((linea) => linea.numItem === numItem)),
  }));
  // These two types keep each amount whole under one class, without measuring it against earlier
  // returns.
  if (tipoDte === '14') return conLinea.map((parte) => ({ ...parte, clase: 'compra' }));
  if (tipoDte === '11') return conLinea.map((parte) => ({ ...parte, clase: 'ventaGravada' }));
  // What each class has left, in cents: a total of 100.00 with earlier returns of 30.00 and 20.00
  // leaves 5000. All amounts of the request draw on these same objects, so two of them can't take
  // the same cents.
  const quedan = CLASES.map(([clase, total]) => ({
    clase,
    monto: anteriores.reduce(
      (resto, anterior) => resto - aCentavos(anterior[total] ?? 0),
      aCentavos(resumen?.[total] ?? 0),
    ),
  }));
  return conLinea.flatMap(({ monto, linea }) => {
    const partes: Parte[] = [];
    let falta = monto;
    const suya = quedan.filter(({ clase }) => cifra(linea[clase]) > 0);
    // The Set keeps the first place of each class, so the line's own come first and none is
    // visited twice. With 80.00 taxed and 30.00 exempt left, 50.00 on an exempt line becomes 30.00
    // exempt and 20.00 taxed.
    for (const bolsa of new Set([...suya, ...quedan])) {
      // A class may stand below 0, because leftovers booked as `ventaNoSuj` further down count
      // against that class in the next return. Without the floor of 0, a negative part would raise
      // `falta`.
      const parte = Math.min(falta, Math.max(0, bolsa.monto));
      if (parte > 0) partes.push({ clase: bolsa.clase, monto: parte, linea });
      bolsa.monto -= parte;
      falta -= parte;
    }
    // Specific taxes stand in the total and in no line.
    return falta > 0 ? [...partes, { clase: 'ventaNoSuj' as const, monto: falta, linea }] : partes;
  });
}

export interface Retorno {
  documento: DocumentoGuardado;
  /** As `montosPedidos` read them, within what is left to return. */
  montos: readonly MontoDevuelto[];
  /**
   * The accepted returns of this same document. One left out would make its amount look available
   * again.
   */
  anteriores: RetornoAnterior[];
  /**
   * Written as the description of every line of the event.
   */
  causa: string;
}

/** Part of the amount of an accepted factura went back. */
export function eventoDeRetorno(
  { documento, montos, anteriores, causa }: Retorno,
  codigoGeneracion: string,
  ahora: Date,
) {
  const { identificacion, emisor, receptor, ventaTercero, compraTercero } = documento;
  const { tipoDte, ambiente, fecEmi } = identificacion;
  const reloj = relojSV(ahora)!.toISOString();
  // Worked out once for the whole return: its codes choose the `tributos` of each line, and its
  // amounts go on top of the subtotal.
  const impuestos = impuestosDelRetorno(documento, montos, anteriores);
  const partes = repartir(montos, documento, anteriores).map(({ clase, monto, linea }) => ({
    clase,
    monto,
    iva: tipoDte === '01' && clase === 'ventaGravada' ? ivaContenidoEnCentavos(monto) : 0,
    codTributo: linea.codTributo ?? null,
    tributos: impuestos.map(({ codigo }) => codigo).filter((codigo) => llevaTributo(linea, codigo)),
  }));
  // Without a class it adds up all parts. The conversion to dollars comes after the sum, so no
  // decimal fractions are added.
  const sumar = (clase?: Parte['clase']) =>
    aDolares(partes.reduce((suma, p) => suma + (!clase || p.clase === clase ? p.monto : 0), 0));
  const subTotal = sumar();
  // Only `impuestos` raise the total: 100.00 with taxes of 13.00 gives 113.00. The `iva` of the
  // parts is contained in their amounts and is stated apart, in `totalIva`.
  const total = aDolares(impuestos.reduce((suma, { monto }) => suma + monto, aCentavos(subTotal)));

  // In each line `[clase]` has to follow the four zeros, since it overwrites the one of its class
  // and leaves the other three. Lines are numbered anew from 1, not by the document's own numbers.
  return {
    identificacion: {
      version: 1,
      ambiente,
      tipoModelo: 1,
      tipoOperacion: 1,
      tipoEvento: '18',
      tipoContingencia: null,
      motivoContin: null,
      codigoGeneracion,
      fecEmi: reloj.slice(0, 10),
      horEmi: reloj.slice(11, 19),
      fusion: null,
      tipoMoneda: 'USD',
    },
    documentoRelacionado: [
      {
        tipoDocumento: tipoDte,
        codigoGeneracion: identificacion.codigoGeneracion,
        fechaEmision: fecEmi,
      },
    ],
    emisor: {
      ...emisorDelEvento(documento),
      recintoFiscal: emisor.recintoFiscal ?? null,
      tipoRegimen: emisor.tipoRegimen ?? null,
      regimen: emisor.regimen ?? null,
      tipoItemExpor: emisor.tipoItemExpor ?? null,
    },
    documento: receptor && {
      ...receptorDelEvento(documento),
      codPais: receptor.codPais ?? null,
      nombrePais: receptor.nombrePais ?? null,
    },
    ventaTercero: ventaTercero ? { codDomiciliado: null, ...ventaTercero } : null,
    compraTercero: compraTercero ?? null,
    cuerpoDocumento: partes.map(({ clase, monto, iva, codTributo, tributos }, i) => ({
      numItem: i + 1,
      tipoItem: codTributo ? OTROS_TRIBUTOS : BIENES,
      codigoGeneracion: identificacion.codigoGeneracion,
      cantidad: 1,
      precioUni: aDolares(monto),
      descripcion: causa,
      codigo: null,
      uniMedida: 99,
      montoDescu: 0,
      codTributo,
      ventaNoSuj: 0,
      ventaExenta: 0,
      ventaGravada: 0,
      compra: 0,
      [clase]: aDolares(monto),
      tributos: tributos.length > 0 ? tributos : null,
      psv: 0,
      ivaItem: aDolares(iva),
      noGravado: 0,
      seguro: 0,
      flete: 0,
      ivaRete: 0,
      reteRenta: 0,
    })),
    resumen: {
      totalNoSuj: sumar('ventaNoSuj'),
      totalExenta: sumar('ventaExenta'),
      totalGravada: sumar('ventaGravada'),
      totalCompraExcluidos: sumar('compra'),
      subTotalVentas: subTotal,
      tributos:
        impuestos.length > 0
          ? impuestos.map(({ monto, ...tributo }) => ({ ...tributo, valor: aDolares(monto) }))
          : null,
      totalSeguro: 0,
      totalFlete: 0,
      montoTotalOperacion: total,
      ivaRete: 0,
      reteRenta: 0,
      totalNoGravado: 0,
      totalPagar: total,
      totalLetras: numeroALetras(total),
      totalNoOnerosas: 0,
      totalIva: aDolares(partes.reduce((suma, { iva }) => suma + iva, 0)),
      saldoFavor: 0,
    },
    apendice: null,
  };
}
