import { ivaContenidoEnCentavos } from '@/lib/fiscal/precios/iva';
import { aCentavos, aDolares, type Centavos } from '@/lib/utils/dinero/centavos';
import { numeroALetras } from '@/lib/utils/dinero/numeroALetras';
import { relojSV } from '@/lib/utils/fechas/diaSV';
import { type DocumentoGuardado, emisorDelEvento, receptorDelEvento } from './documentoGuardado';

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
  totalGravada?: number;
  totalExenta?: number;
  totalNoSuj?: number;
  montoTotalOperacion?: number;
}

type MontosDelRetorno = { ok: true; montos: Centavos[] } | { ok: false; error: string };

/** The amounts of a request, in cents; those of 0 are left out. */
export function montosPedidos(items: unknown): MontosDelRetorno {
  const falla = (error: string): MontosDelRetorno => ({ ok: false, error });
  const pedidos = (Array.isArray(items) ? items : []).map((item) => Number(item?.compra ?? 0));
  if (pedidos.some((monto) => !Number.isFinite(monto) || monto < 0))
    return falla('El monto a devolver no puede ser negativo.');
  const montos = pedidos.map(aCentavos).filter((monto) => monto > 0);
  return montos.length ? { ok: true, montos } : falla('Escribe cuánto se devuelve.');
}

const CLASES = [
  ['ventaGravada', 'totalGravada'],
  ['ventaExenta', 'totalExenta'],
  ['ventaNoSuj', 'totalNoSuj'],
] as const;

interface Parte {
  clase: (typeof CLASES)[number][0] | 'compra';
  monto: Centavos;
}

/**
 * A return names amounts, not lines. Each goes to what the document sold: first to what bore VAT, as
 * far as earlier returns leave some of it, then to the rest.
 */
function repartir(
  montos: Centavos[],
  { identificacion: { tipoDte }, resumen }: DocumentoGuardado,
  anteriores: RetornoAnterior[],
): Parte[] {
  if (tipoDte === '14') return montos.map((monto) => ({ clase: 'compra', monto }));
  if (tipoDte === '11') return montos.map((monto) => ({ clase: 'ventaGravada', monto }));
  const quedan = CLASES.map(([clase, total]) => ({
    clase,
    monto: anteriores.reduce(
      (resto, anterior) => resto - aCentavos(anterior[total] ?? 0),
      aCentavos(resumen?.[total] ?? 0),
    ),
  }));
  return montos.flatMap((monto) => {
    const partes: Parte[] = [];
    let falta = monto;
    for (const bolsa of quedan) {
      const parte = Math.min(falta, Math.max(0, bolsa.monto));
      if (parte > 0) partes.push({ clase: bolsa.clase, monto: parte });
      bolsa.monto -= parte;
      falta -= parte;
    }
    // Specific taxes stand in the total and in no line.
    return falta > 0 ? [...partes, { clase: 'ventaNoSuj' as const, monto: falta }] : partes;
  });
}

export interface Retorno {
  documento: DocumentoGuardado;
  /** As `montosPedidos` read them, within what is left to return. */
  montos: Centavos[];
  anteriores: RetornoAnterior[];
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
  const partes = repartir(montos, documento, anteriores).map(({ clase, monto }) => ({
    clase,
    monto,
    iva: tipoDte === '01' && clase === 'ventaGravada' ? ivaContenidoEnCentavos(monto) : 0,
  }));
  const sumar = (clase?: Parte['clase']) =>
    aDolares(partes.reduce((suma, p) => suma + (!clase || p.clase === clase ? p.monto : 0), 0));
  const total = sumar();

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
    cuerpoDocumento: partes.map(({ clase, monto, iva }, i) => ({
      numItem: i + 1,
      tipoItem: 1,
      codigoGeneracion: identificacion.codigoGeneracion,
      cantidad: 1,
      precioUni: aDolares(monto),
      descripcion: causa,
      codigo: null,
      uniMedida: 99,
      montoDescu: 0,
      codTributo: null,
      ventaNoSuj: 0,
      ventaExenta: 0,
      ventaGravada: 0,
      compra: 0,
      [clase]: aDolares(monto),
      tributos: null,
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
      subTotalVentas: total,
      tributos: null,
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
