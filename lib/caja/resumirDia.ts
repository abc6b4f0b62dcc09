/*
 * Turns a day's documents, payments and simplified receipts into one summary of its money.
 * `ventasDe` first makes a single list of sales: one for each document, and one for each group of
 * payments that belong to no document. Each sale carries its `cobros`, and `resumirDia` sums these
 * by destination and by form, while people are credited with the sale's own amount. Pending
 * problems and document counts are mostly read from the raw rows, so a document that brings no
 * money can still appear there.
 */
import { type DestinoDelDinero, destinoDe, etiquetaDe } from '../fiscal/catalogos/formasDePago';
import { fichaDte } from '../fiscal/tiposDte';
import { comoNumero } from '../utils/comoNumero';
import { aCentavos, aDolares, proporcion } from '../utils/dinero/centavos';
import { round2 } from '../utils/dinero/round2';
import { sumarMontos } from '../utils/dinero/sumarMontos';
import { contar } from '../utils/texto/contar';
import { esVenta } from '../ventas/estadosDeVenta';
import { agruparMontos, deMayorAMenor } from './agruparMontos';
import { efectivoEsperado } from './cuadre';
import type { DocumentoDelDia, PagoDelDia, ReciboDelDia } from './filasDelDia';
import { porVenta } from './porVenta';

/**
 * Just the id is required of a row, so the code below must cope with any other column being
 * absent.
 */
type ConId<F extends { id: string }> = Pick<F, 'id'> & Partial<F>;
type Documento = ConId<DocumentoDelDia>;
type Pago = ConId<PagoDelDia>;
type Recibo = ConId<ReciboDelDia>;

interface Entrada {
  dtes: readonly Documento[];
  /** Without the drawer's movements. */
  pagos: readonly Pago[];
  fsv?: readonly Recibo[];
  fondoInicial?: number | null;
  retiros?: number | null;
  /** By user id. */
  nombres?: Readonly<Record<string, string>>;
}

interface Cobro {
  /** Of the payment form; empty when nobody stated it. */
  codigo: string;
  monto: number;
  destino: DestinoDelDinero;
  /** The gateway confirmed the money; otherwise somebody only says so. */
  verificado: boolean;
}

interface Venta {
  id: string;
  origen: 'dte' | 'fsv' | 'sin_documento';
  /** 0 when it was voided or brings no money. */
  monto: number;
  /**
   * These may differ from `monto`: a document of 20 whose `pagos` name 15 has 15 here. Sums by
   * form and destination use these, sums by person use `monto`.
   */
  cobros: Cobro[];
  estado: string | null;
  persona: string;
  hora: string | undefined;
}

export type ResumenDelDia = ReturnType<typeof resumirDia>;

const A_CREDITO = 2;
const CODIGO_DEL_CREDITO = '13';
/**
 * Spread into many sales, which then share this one `cobros` array: it must not be changed in
 * place.
 */
const SIN_DINERO = { monto: 0, cobros: [] };

/**
 * A status that is not listed falls under no count. It can still bring money once paid, because
 * `traeDinero` shuts out only the class `anulados` for paid documents.
 */
const CLASES_DE_ESTADO = {
  accepted: 'aceptados',
  pending: 'pendientes',
  signed: 'pendientes',
  rejected: 'rechazados',
  error: 'rechazados',
  transitorio: 'transitorios',
  anulado: 'anulados',
  cancelled: 'anulados',
} as const;
type ClaseDeEstado = (typeof CLASES_DE_ESTADO)[keyof typeof CLASES_DE_ESTADO];

/** Under which count a document stands; a draft stands under none. */
export const claseDeEstado = (status: string | undefined): ClaseDeEstado | undefined =>
  CLASES_DE_ESTADO[status as keyof typeof CLASES_DE_ESTADO];

/** In the order that equal amounts keep. */
const PROBLEMAS = {
  sin_documento: {
    piezas: ['venta cobrada', 'ventas cobradas', ' sin comprobante'],
    queHacer: 'Emitir el comprobante que falta',
  },
  por_devolver: {
    piezas: ['cobro', 'cobros', ' por devolver'],
    queHacer: 'Esa venta ya tiene su documento: devuelve este pago.',
  },
  rechazado: {
    piezas: ['documento rechazado', 'documentos rechazados', ' por el MH'],
    queHacer: 'Ver el motivo y reenviarlo',
  },
  transitorio: {
    piezas: ['documento entregado', 'documentos entregados', ' sin sello de Hacienda'],
    queHacer: 'Se reintenta solo cada 15 minutos — no hay que hacer nada',
  },
  sin_entregar: {
    piezas: ['comprobante', 'comprobantes', ' sin entregar al cliente'],
    queHacer: 'Mandarlo por WhatsApp o correo',
  },
  cobro_desconocido: {
    piezas: ['venta no dice', 'ventas no dicen', ' cómo se cobró'],
    queHacer: 'No se cuentan en el cajón hasta saber cómo entraron',
  },
} as const;

/**
 * Built for an empty list too; `resumirDia` drops those with `cuantos` 0 at the end. The first two
 * pieces are singular and plural for the count, the third is a common tail.
 */
function problema(clase: keyof typeof PROBLEMAS, filas: readonly { id: string }[], monto: number) {
  const { piezas, queHacer } = PROBLEMAS[clase];
  const dice = contar(filas.length, piezas[0], piezas[1]) + piezas[2];
  return { clase, cuantos: filas.length, monto, dice, ids: filas.map(({ id }) => id), queHacer };
}

const importe = (valor: unknown): number => round2(comoNumero(valor));

/**
 * Trimming makes ` 01 ` and `01` one form, and a missing form becomes the empty code, which is
 * grouped as unspecified.
 */
function cobro(forma: unknown, monto: number, verificado: boolean): Cobro {
  const codigo = String(forma ?? '').trim();
  return { codigo, monto, destino: destinoDe(codigo), verificado };
}

/** `privado.cobros_del_documento` reads a document in the same way. */
function cobrosDelDte(
  { total, pagos, condicion, acreditado }: Documento,
  verificado: boolean,
): Cobro[] {
  // On credit the whole sale is one unverified charge, less what `acreditado` holds: 100 with 30
  // there leaves 70.
  const monto = importe(total);
  // Its `pagos` name the form in which it will be paid one day, usually cash.
  if (comoNumero(condicion) === A_CREDITO)
    return [cobro(CODIGO_DEL_CREDITO, round2(monto - comoNumero(acreditado)), false)];
  // An entry without a code is dropped along with its amount, and anything that is not a list is
  // read as no entries.
  const cobros = (Array.isArray(pagos) ? pagos : [])
    .map((pago) => cobro(pago?.codigo, importe(pago?.montoPago), verificado))
    .filter(({ codigo }) => codigo);
  // With no form named, the full total goes under the empty code. It is unverified even if the
  // gateway confirmed a payment, since the form is what remains unknown.
  if (cobros.length === 0) return [cobro('', monto, false)];
  // Amounts that were stated are taken as they are, without being fitted to the total.
  if (sumarMontos(cobros, (uno) => uno.monto) > 0) return cobros;

  // Forms were named but their amounts come to nothing, so the total is shared evenly. The last
  // one takes what is left, so that no cent is lost: of 10.00 in three, two parts of 3.33 leave
  // 3.34.
  const parte = proporcion(aCentavos(monto), 1, cobros.length);
  const resto = aCentavos(monto) - parte * (cobros.length - 1);
  return cobros.map((uno, i) => ({
    ...uno,
    monto: aDolares(i < cobros.length - 1 ? parte : resto),
  }));
}

/** A document that is not out is money only once somebody has paid it: `documentos_de_caja` says so too. */
const traeDinero = ({ status, document_type }: Documento, pagado: boolean): boolean =>
  (pagado ? claseDeEstado(status) !== 'anulados' : esVenta(status)) &&
  (!document_type || !!fichaDte(document_type)?.cobra);

/**
 * Either of the two ids is enough, and an empty one counts as absent.
 */
const esDeLaPasarela = (pago: Pago): boolean =>
  !!(pago.wompi_transaction_id || pago.wompi_authorization_code);

function ventasDe({ dtes, pagos, fsv = [], nombres }: Entrada): Venta[] {
  // Users without a name here all become `Dueño`, and so share one line in `porPersona` with the
  // sales that bear no user.
  const nombreDe = (id: string | null | undefined) => (id && nombres?.[id]) || 'Dueño';
  const pagados = new Set(pagos.map(({ dte_id }) => dte_id));
  const verificados = new Set(pagos.filter(esDeLaPasarela).map(({ dte_id }) => dte_id));
  // A receipt is known to be voided only if it is in `fsv`; a payment that names one outside that
  // list keeps its money.
  const anulados = new Set(fsv.filter(({ anulado_at }) => anulado_at).map(({ id }) => id));

  // The amounts come from the document. A payment linked to it just tells that it was paid and
  // whether the gateway confirmed it; adding its `amount` as well would count the sale twice.
  const conDocumento = dtes.map(
    (dte): Venta => ({
      id: dte.id,
      origen: 'dte',
      ...(traeDinero(dte, pagados.has(dte.id))
        ? { monto: importe(dte.total), cobros: cobrosDelDte(dte, verificados.has(dte.id)) }
        : SIN_DINERO),
      estado: dte.status ?? null,
      persona: nombreDe(dte.created_by_user_id),
      hora: dte.created_at,
    }),
  );
  // Payments to be returned are left out, as they are no sale of their own; they show up among the
  // pending problems. Parts of one sale are joined here, so 3 and 1 in cash make one sale of 4.
  const sueltas = porVenta(
    pagos.filter(({ dte_id, por_devolver }) => !dte_id && !por_devolver),
  ).map((partes): Venta => {
    // The first part gives the sale its id, person and hour; the others add only their charges. A
    // group must therefore hold at least one payment.
    const { id, fsv_documento_id, created_by, created_at } = partes[0]!;
    const cobros = partes.map((pago) =>
      cobro(pago.payment_method, importe(pago.amount), esDeLaPasarela(pago)),
    );
    // A sale whose receipt was voided stays in the list with no money, and is still counted under
    // `simplificadas`.
    return {
      id,
      origen: fsv_documento_id ? 'fsv' : 'sin_documento',
      ...(anulados.has(fsv_documento_id ?? '')
        ? SIN_DINERO
        : { monto: sumarMontos(cobros, ({ monto }) => monto), cobros }),
      estado: null,
      persona: nombreDe(created_by),
      hora: created_at,
    };
  });
  return [...conDocumento, ...sueltas];
}

/** Where one day's money went, what the drawer should hold, and what is still to be put right. */
export function resumirDia(entrada: Entrada) {
  const ventas = ventasDe(entrada);
  const cobros = ventas.flatMap((venta) => venta.cobros);
  const en = (destino: DestinoDelDinero) =>
    sumarMontos(cobros, (uno) => (uno.destino === destino ? uno.monto : 0));
  const porDestino: Record<DestinoDelDinero, number> = {
    caja: en('caja'),
    banco: en('banco'),
    digital: en('digital'),
    credito: en('credito'),
    desconocido: en('desconocido'),
  };
  const fondoInicial = importe(entrada.fondoInicial);
  const retiros = importe(entrada.retiros);

  // Read from the documents and not from `ventas`, so the totals of rejected ones include those
  // that were never paid.
  const estan = (clase: ClaseDeEstado) =>
    entrada.dtes.filter(({ status }) => claseDeEstado(status) === clase);
  const rechazados = estan('rechazados');
  const transitorios = estan('transitorios');
  const sinDocumento = ventas.filter(({ origen }) => origen === 'sin_documento');
  const porDevolver = entrada.pagos.filter(({ por_devolver }) => por_devolver);
  // Taken from the receipts themselves, so one that no payment names is pending as well.
  const sinEntregar = (entrada.fsv ?? []).filter((uno) => !uno.entregado_at && !uno.anulado_at);
  // A sale appears here once, however many of its charges are unknown. The amount shown beside it
  // is the unknown part alone, not the whole sale.
  const sinDecir = ventas.filter((venta) => venta.cobros.some((c) => c.destino === 'desconocido'));
  const totalDe = (filas: readonly { total?: number }[]) =>
    sumarMontos(filas, ({ total }) => total);
  // The order of this list decides between equal amounts after the sort. The amounts must not be
  // added up, because one sale can stand under two problems, such as a document without its seal
  // that also names no form.
  const pendientes = [
    problema(
      'sin_documento',
      sinDocumento,
      sumarMontos(sinDocumento, ({ monto }) => monto),
    ),
    problema(
      'por_devolver',
      porDevolver,
      sumarMontos(porDevolver, ({ amount }) => amount),
    ),
    problema('rechazado', rechazados, totalDe(rechazados)),
    problema('transitorio', transitorios, totalDe(transitorios)),
    problema('sin_entregar', sinEntregar, totalDe(sinEntregar)),
    problema(
      'cobro_desconocido',
      porDestino.desconocido > 0 ? sinDecir : [],
      porDestino.desconocido,
    ),
  ];

  // `porMetodo` keeps confirmed and unconfirmed money of one form on separate lines, and it
  // includes credit, which `total` leaves out. `porPersona` includes credit too, so its sum need
  // not equal `total`.
  return {
    /** Money that came in: what was sold on credit is not. */
    total: round2(porDestino.caja + porDestino.banco + porDestino.digital + porDestino.desconocido),
    ventas,
    porDestino,
    porMetodo: agruparMontos(
      cobros.filter(({ monto }) => monto > 0),
      ({ codigo, verificado }) => `${codigo} ${verificado}`,
    ).map(({ primera: { codigo, destino, verificado }, monto, cuantas }) => ({
      codigo,
      etiqueta: etiquetaDe(codigo),
      destino,
      monto,
      cuantas,
      verificado,
    })),
    efectivoEsperado: efectivoEsperado({ fondoInicial, efectivo: porDestino.caja, retiros }),
    fondoInicial,
    retiros,
    documentos: {
      aceptados: estan('aceptados').length,
      pendientes: estan('pendientes').length,
      rechazados: rechazados.length,
      transitorios: transitorios.length,
      anulados: estan('anulados').length,
      simplificadas: ventas.filter(({ origen }) => origen === 'fsv').length,
      sinDocumento: sinDocumento.length,
    },
    pendientes: deMayorAMenor(pendientes.filter(({ cuantos }) => cuantos > 0)),
    porPersona: agruparMontos(
      ventas.filter(({ monto }) => monto > 0),
      ({ persona }) => persona,
    ).map(({ primera: { persona }, monto, cuantas }) => ({ persona, monto, ventas: cuantas })),
  };
}
